#include "game/hub/game.h"
#include "game/lobby/settings_page.h"
#include "game/look/ui_theme.h"
#include "game/rules/player_profile.h"
#include "game/rules/profile_progression.h"
#include "game/rules/profile_slots.h"
#include "game/start/profile_slots_page.h"
#include "game/settings/user_settings.h"
#include "stage/fixture.h"
#include "stage/stage.h"

namespace {

constexpr double START = 4;  // until the loading screen has gone

struct Slots {
  Slots() {
    fixture::pretend_pictures();
    stage.tree().change_scene([]() -> Own<Item> { return make<Game>(); });
    stage.run(START);
  }
  Game& game() { return static_cast<Game&>(*stage.tree().scene()); }
  Stage stage;
};

}  // namespace

TEST(ProfileSlots, a_new_profile_is_played_at_once_and_the_old_one_is_still_there) {
  Slots t;
  t.game().profile->state.set("coins", 77);
  EXPECT_TRUE(t.game().profile->save_profile());
  settings_page::set_ui_theme(t.game(), 1);
  EXPECT_TRUE(ui_theme::is_dark());
  t.stage.run();
  t.stage.press("ModalClose");
  t.stage.key(Key::ESCAPE);
  t.stage.press("MenuProfiles");
  t.stage.press("ProfileName");
  t.stage.type("Farmer");
  t.stage.press("ProfileCreate");
  t.stage.run(START);
  EXPECT_EQ(t.game().profile->state["coins"].whole(), 50'000);
  EXPECT_EQ(t.game().profile_slots->slots[t.game().profile_slots->active].text(), "Farmer");
  EXPECT_FALSE(ui_theme::is_dark()) << "a new profile begins with its own settings";

  profile_slots_page::open(t.game());
  t.stage.run();
  EXPECT_TRUE(t.stage.get<Button>("Switch_" + t.game().profile_slots->active).disabled);
  t.stage.press("Switch_main");
  t.stage.run(START);
  EXPECT_EQ(t.game().profile->state["coins"].whole(), 77);
  EXPECT_TRUE(ui_theme::is_dark());
}

TEST(ProfileSlots, a_run_a_server_or_an_unknown_name_keeps_the_profile) {
  fixture::Server server;
  Stage stage;
  Game& game = stage.add<Game>();
  game.profile_slots->slots.set("test_1", "Late game");
  EXPECT_FALSE(profile_slots_page::switch_to(game, "test_2"));
  game.profile->loadout_locked = true;
  EXPECT_FALSE(profile_slots_page::switch_to(game, "test_1"));
  game.profile->loadout_locked = false;
  game.profile->online = &server;
  EXPECT_FALSE(profile_slots_page::switch_to(game, "test_1"));
  EXPECT_EQ(game.profile_slots->active, "main");
}

TEST(ProfileSlots, what_the_last_run_gave_is_saved_before_another_profile_is_played) {
  Stage stage;
  Game& game = stage.add<Game>();
  game.profile_slots->slots.set("test_1", "Late game");
  game.kind = {"stage_01", 1, false, true};
  game.run.run_id = "run";
  game.phase = Phase::WON;
  const auto player = game.profile;
  EXPECT_TRUE(profile_slots_page::switch_to(game, "test_1"));
  EXPECT_TRUE(profile_progression::settled(player->state, "run"));
}
