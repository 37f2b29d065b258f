#include "game/hub/game.h"
#include "game/rules/player_profile.h"
#include "game/rules/profile_slots.h"
#include "game/start/profile_slots_page.h"
#include "stage/stage.h"

namespace {

struct Slots {
  Slots() {
    stage.tree().change_scene([]() -> Own<Item> { return make<Game>(); });
    stage.run();
    game().profile_slots = std::make_shared<ProfileSlots>();
    game().profile_slots->slots.set("test_1", "Late game");
  }
  Game& game() { return static_cast<Game&>(*stage.tree().scene()); }
  Stage stage;
};

}  // namespace

TEST(ProfileSlots, another_profile_starts_the_game_anew) {
  Slots t;
  uint64_t before = t.game().id();
  auto slots = t.game().profile_slots;
  profile_slots_page::open(t.game());
  t.stage.run();
  EXPECT_TRUE(t.stage.get<Button>("Switch_main").disabled);
  t.stage.press("Switch_test_1");
  t.stage.run();
  EXPECT_EQ(slots->active, "test_1");
  EXPECT_NE(t.game().id(), before);
  EXPECT_FALSE(t.game().modal);
}

TEST(ProfileSlots, a_run_a_server_or_an_unknown_name_keeps_the_profile) {
  struct Server : OnlineLink {
    Value transact(const std::string&, const Value&) override { return {}; }
    void perform(std::function<void()> action, bool) override { action(); }
    double server_now() const override { return 0; }
  } server;
  Slots t;
  EXPECT_FALSE(profile_slots_page::switch_to(t.game(), "test_2"));
  t.game().profile->loadout_locked = true;
  EXPECT_FALSE(profile_slots_page::switch_to(t.game(), "test_1"));
  t.game().profile->loadout_locked = false;
  t.game().profile->online = &server;
  EXPECT_FALSE(profile_slots_page::switch_to(t.game(), "test_1"));
  EXPECT_EQ(t.game().profile_slots->active, "main");
}

TEST(ProfileSlots, a_new_profile_is_played_at_once) {
  Slots t;
  auto slots = t.game().profile_slots;
  profile_slots_page::open(t.game());
  t.stage.run();
  t.stage.press("ProfileName");
  t.stage.type("Farmer");
  t.stage.press("ProfileCreate");
  EXPECT_EQ(slots->slots.size(), 3u);
  EXPECT_EQ(slots->slots[slots->active].text(), "Farmer");
}
