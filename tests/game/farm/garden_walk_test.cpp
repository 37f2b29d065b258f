// Somebody presses whatever there is in the garden and its pages, in any order, twice, with keys in between and clocks that jump.
#include <gtest/gtest.h>
#include <cstdlib>
#include "base/clocks.h"
#include "engine/controls/button.h"
#include "engine/controls/field.h"
#include "game/hub/game.h"
#include "game/hub/places.h"
#include "game/lobby/camp.h"
#include "game/rules/farm_rules.h"
#include "game/rules/player_profile.h"
#include "stage/stage.h"

namespace {

class GardenWalk {
 public:
  explicit GardenWalk(uint64_t seed) : random_(seed) {
    Value& state = game_.profile->state;
    farm_rules::initialize(state);
    state.set("coins", 60'000);
    state.set("diamonds", 400);
    state.set("farm", "xp", 400);
    state.set("farm", "produce", dict_of("carrot", 40, "lettuce", 12, "tomato", 9));
    camp::open(game_);
  }

  void go(int steps) {
    for (int i = 0; i < steps && !testing::Test::HasFailure(); i++) {
      if (!in_garden()) places::open(game_, "garden");
      if (elsewhere()) game_.close_modal();
      step();
      EXPECT_TRUE(PlayerProfile::valid(game_.profile->state)) << last_;
    }
    for (int i = 0; i < 12 && game_.modal; i++) stage_.key(Key::ESCAPE);
    stage_.run(2);
    if (!in_garden()) places::open(game_, "garden");
    stage_.run(0.1);
    EXPECT_TRUE(stage_.has("Plot_0") && !game_.modal) << "there is a way back from " << last_;
    stage_.press("GardenAction_home");
    EXPECT_TRUE(stage_.has("Dock_Play"));
  }

  int planted = 0;

 private:
  bool in_garden() const { return game_.base_menu && game_.base_menu->child("Garden"); }
  bool elsewhere() const { return game_.modal && (game_.modal->find<Control>("SettingsModal") || game_.modal->find<Control>("Market")); }

  bool writes() const {
    bool any = false;
    stage_.tree().root().each([&any](Node& node) { any |= dynamic_cast<TextField*>(&node) && node.as_control()->focused(); });
    return any;
  }

  void step() {
    constexpr Key KEYS[] = {Key::ESCAPE, Key::ENTER, Key::SPACE, Key::TAB, Key::UP, Key::RIGHT};
    const int64_t what = random_.whole(0, 19);
    if (what == 0) clocks::advance(random_.real(0, 900));
    else if (what == 1) clocks::advance(-random_.real(0, 900));
    else if (what < 4) stage_.key(KEYS[random_.whole(0, std::size(KEYS) - 1)]);
    else if (what == 4 && writes()) stage_.type(random_.pick(std::vector<std::string>{"7", "0", "-3", "9999", "x"}));
    else press();
    if (random_.chance(0.3)) stage_.run(random_.real(0, 1.2));
    planted += game_.profile->state["farm"]["plots"][0].size() > 0;
  }

  void press() {
    std::vector<Control*> all;
    stage_.tree().root().each([&](Node& node) {
      Control* control = node.as_control();
      if (!control || !control->shown()) return;
      const auto* button = dynamic_cast<Button*>(control);
      if ((button && !button->disabled) || dynamic_cast<TextField*>(control)) all.push_back(control);
    });
    if (all.empty()) return;
    const Control& chosen = *random_.pick(all);
    last_ = chosen.name;
    const Vec2 at = chosen.on_screen().middle();
    for (int64_t times = random_.whole(1, 2); times > 0; times--) stage_.press(at);
  }

  Random random_;
  mutable Stage stage_;
  Game& game_ = stage_.add<Game>();
  std::string last_;
};

}  // namespace

TEST(Garden, stands_whatever_is_pressed_in_it) {
  const char* asked = std::getenv("WALK_SEED");
  const uint64_t first = asked ? std::strtoull(asked, nullptr, 10) : 1;
  int planted = 0;
  for (uint64_t seed = first; seed < first + (asked ? 1 : 4); seed++) {
    SCOPED_TRACE("WALK_SEED=" + std::to_string(seed));
    GardenWalk walk(seed);
    walk.go(std::getenv("WALK_STEPS") ? std::atoi(std::getenv("WALK_STEPS")) : 300);
    planted += walk.planted;
  }
  EXPECT_GT(planted, 0) << "a walk that plants nothing proves nothing";
}
