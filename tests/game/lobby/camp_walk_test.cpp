// Somebody who cannot sit still is let loose in the camp: presses whatever can be pressed, twice, too fast and in any order, hits
// Enter and Escape, and sometimes the line to the server breaks or the clock jumps. Everything given is given once.
// A failing walk prints its seed; CAMP_SEED=… walks it again, CAMP_STEPS=… walks further.
#include <gtest/gtest.h>
#include <cstdlib>
#include <deque>
#include <map>
#include "base/clocks.h"
#include "base/package.h"
#include "base/text.h"
#include "engine/controls/button.h"
#include "engine/controls/field.h"
#include "game/lobby/camp.h"
#include "game/rules/player_profile.h"
#include "server/records.h"
#include "server/sample_mails.h"
#include "stage/town.h"
#include "stage/scratch.h"

namespace {

class CampWalk {
 public:
  explicit CampWalk(uint64_t seed) : random_(seed) {
    Service& service = town_.server.service;
    service.random.seed(seed);
    service.news = package::home("src/server/news.json");
    service.carried_out = [this](const Value& envelope, const Value& result) {
      if (envelope["op"].text() == "mail_rules.claim" && result.flag()) EXPECT_EQ(++claims_[envelope["args"][0].text()], 1) << "a mail was paid twice";
    };
    town_.client->address.found = true;
    town_.client->patience = 0.1;                        // real seconds, so that silence does not last
    camp::open(game());
  }

  void go(int steps) {
    for (int i = 0; i < steps && !testing::Test::HasFailure(); i++) {
      if (i % 60 == 0) gifts(i);
      if (random_.chance(0.05)) trouble();
      if (random_.chance(0.02)) clocks::advance(random_.real(0, 30 * 3600));
      if (!random_.chance(0.25)) press();
      else if (random_.chance(0.5)) town_.stage.key(random_.pick(std::vector<Key>{Key::ENTER, Key::ESCAPE, Key::ESCAPE, Key::TAB}));
      else if (dynamic_cast<TextField*>(town_.stage.tree().focus())) town_.stage.type(random_.pick(std::vector<std::string>{"a", "สวัสดี", "[b]", "12"}));
      if (random_.chance(0.3)) town_.stage.run(random_.real(0, 1.5));
      if (!game().base_menu) camp::open(game());
    }
    town_.server.heal();
    const bool ended = town_.settled() || town_.settled();  // a page may wait for fifteen seconds of the game's
    EXPECT_TRUE(ended) << "a press never ends: " << town_.client->transactions().asked();
  }

  int pressed = 0;
  std::map<std::string, int> names;
  std::deque<std::string> last;

 private:
  Game& game() { return town_.game; }

  void gifts(int number) {
    const Value samples = sample_mails(town_.server.service.random, int64_t(clocks::unix_time()));
    for (Value mail : samples.items()) {
      mail.set("id", mail["id"].text() + std::to_string(number));
      records::deliver(town_.server.service, town_.player(), mail);
    }
  }

  void trouble() {
    const std::vector<const char*> paths = {"/transaction", "/mail/list", "/mail/read", "/live", "/login-events", "/login-events/claim", "/code/redeem", "/picture"};
    town_.server.fault({.path = random_.pick(paths), .kind = Fault::Kind(random_.whole(0, Fault::NO_TIME)), .seconds = 0.1, .status = 500});
  }

  // Leads out of the camp, or out of the game.
  static bool stays(const Button& button) {
    for (const char* way : {"GameGuide", "Quit", "Deploy", "Prepare", "SignOut", "Logout", "Abandon", "Privacy", "Terms", "Delete", "Discord", "Facebook"})
      if (text::contains(button.name + button.text->words(), way)) return false;
    return true;
  }

  void press() {
    std::vector<Button*> all;
    Tree& tree = town_.stage.tree();
    tree.root().each([&](Node& node) {
      auto* button = dynamic_cast<Button*>(&node);
      if (button && button->shown() && !button->disabled && stays(*button) && tree.under(button->on_screen().middle()) == button) all.push_back(button);
    });
    if (all.empty()) return;
    Button& chosen = *random_.pick(all);
    last.push_back(chosen.name + " \"" + chosen.text->words() + "\"");
    if (last.size() > 12) last.pop_front();
    names[chosen.name]++;
    pressed++;
    const Vec2 at = chosen.on_screen().middle();
    town_.stage.press(at);
    if (random_.chance(0.3)) town_.stage.press(at, {.twice = true});
  }

  Town town_;
  Random random_;
  std::map<std::string, int> claims_;
};

}  // namespace

TEST(CampWalk, nothing_pressed_in_the_camp_breaks_it_or_is_given_twice) {
  const uint64_t seed = scratch::asked_for("CAMP_SEED", 7);
  SCOPED_TRACE("CAMP_SEED=" + std::to_string(seed));
  CampWalk walk(seed);
  walk.go(int(scratch::asked_for("CAMP_STEPS", 400)));
  std::string story;
  for (const std::string& one : walk.last) story += "\n  " + one;
  if (HasFailure()) std::printf("%s\n", story.c_str());
  EXPECT_GT(walk.pressed, 50) << story;
  if (std::getenv("CAMP_NAMES")) for (auto& [name, count] : walk.names) std::printf("%4d %s\n", count, name.c_str());
}
