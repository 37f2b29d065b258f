// What a new player hears on an evening, written down for whoever listens or measures: `node tools/loudness.js` does both.
//   EVENING_SOUND=/tmp/heard build/test/tests/test_evening --gtest_filter=Recording.*
#include <gtest/gtest.h>
#include <cmath>
#include <cstdlib>
#include "base/clocks.h"
#include "evening/a_year_later.h"
#include "evening/player.h"
#include "evening/recorder.h"
#include "game/fight/bunker.h"
#include "game/fight/fight.h"
#include "game/fight/triumph.h"
#include "game/gacha/draw_page.h"
#include "game/gacha/reveal_page.h"
#include "game/hub/game.h"

namespace {

constexpr double FANFARE = 3;               // seconds after a run's last blow

class Listener {
 public:
  explicit Listener(const std::string& folder) : recorder_(folder) {}

  void sit_down() {
    ASSERT_TRUE(player.sit_down());
    recorder_.listen();
    player.device.stage().frame = [this](double seconds) {
      pass(seconds);
      for (; fanfare_ > 0; pass(seconds)) clocks::advance(seconds);  // nobody looks for anything to press before its last note
    };
  }
  void hear(const std::string& name, double seconds) {
    asked_ = name;
    player.hand.wait(seconds);
    asked_.clear();
  }
  // From the pack, which is torn already, until the last card lies there; then a while of looking at it.
  void draw(const std::string& name, const char* tier, int count, double looks_at_it) {
    Value cards = Value::list();
    for (int i = 0; i < count; i++) cards.push(dict_of("hero_id", "saki", "tier_id", tier));
    reveal_page::open(game(), {.rewards = cards, .back = [this] { draw_page::open(game()); }});
    player.press_sign("RevealSkip", 1);
    player.hand.wait(1);
    asked_ = name;
    ASSERT_TRUE(player.press_sign(reveal_page::OPEN_ALL, 1));
    player.hand.wait_until([this] { return !player.hand.things("CelebrationContinue").empty() || !player.hand.things(reveal_page::BACK).empty(); });
    player.hand.wait(2);
    if (looks_at_it > 0) hear("looking_at_" + name, looks_at_it);
    asked_.clear();
    ASSERT_TRUE(player.go_home());
  }
  Game& game() { return *player.device.game(); }

  Player player{nullptr};
  bool strong = false;                      // they have played for long, and shoot much more
  double holds_for = INFINITY;              // seconds of a fight; then the bunker is struck until it falls, whatever saves it at first

 private:
  void pass(double seconds) {
    recorder_.moment = asked_.empty() ? moment() : asked_;
    player.device.stage().app.frame(seconds);
    if (recorder_.moment == "fight" && (holds_for -= seconds) <= 0) bunker::strike(game(), 1e12, false);
    const bool ended = triumph::since(game()) >= 0 || bunker::fallen(game());
    if (ended) holds_for = INFINITY;
    fanfare_ = ended && !ended_ ? FANFARE : fanfare_ - seconds;
    ended_ = ended;
  }
  std::string moment() {
    const Game& now = game();
    if (fanfare_ > 0) return bunker::fallen(now) ? "defeat" : "victory";
    if (!is_under_way(now.phase) || now.stage_loading || now.fight.test.stage != DamageTest::NONE) return "";
    if (strong) return "strong_fight";
    return now.phase == Phase::BOSS ? "boss" : "fight";
  }

  Recorder recorder_;
  std::string asked_;
  double fanfare_ = 0;                      // what is left of it
  bool ended_ = false;
};

}  // namespace

TEST(Recording, of_an_evening) {
  const char* folder = std::getenv("EVENING_SOUND");
  if (!folder) GTEST_SKIP() << "EVENING_SOUND names a folder for it";
  Listener listener(folder);
  listener.sit_down();
  listener.hear("camp", 90);
  listener.draw("ten_common_cards", "common", 10, 0);
  for (const char* tier : {"sr", "ssr", "ur"}) listener.draw(tier, tier, 1, 6);
  EXPECT_TRUE(listener.player.pursue("a mission"));
  listener.holds_for = 60;
  EXPECT_TRUE(listener.player.pursue("a mission"));

  a_year_later(listener.player);
  listener.sit_down();
  listener.strong = true;
  for (int i = 0; i < 2; i++) EXPECT_TRUE(listener.player.pursue("a mission"));
}
