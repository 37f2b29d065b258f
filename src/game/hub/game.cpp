#include "game/hub/game.h"
#include "base/edition.h"
#include "base/package.h"
#include "engine/tree/tree.h"
#include "game/fight/active_hero.h"
#include "game/fight/fight.h"
#include "game/fight/gains/run_gains.h"
#include "game/fight/maps/battle_map.h"
#include "game/goods/reward_popup.h"
#include "game/hub/start_up.h"
#include "game/look/hero_assets.h"
#include "game/look/ui_theme.h"
#include "game/rules/combat_rules.h"
#include "game/rules/game_data.h"
#include "game/rules/player_profile.h"
#include "game/rules/profile_slots.h"
#include "game/run/pace.h"
#include "game/run/run_life.h"
#include "game/settings/user_settings.h"

Game::Game()
    : profile(make<PlayerProfile>()), settings(make<UserSettings>()), profile_slots(make<ProfileSlots>()),
      data(combat_rules::read_data()), content(game_data::read_all()), art_data(package::document("data/scene_art.json")),
      hero_id(content["active_hero_id"].text()), hero_assets(std::make_shared<HeroAssets>()), fight_(std::make_unique<Fight>()), fight(*fight_), gains_(std::make_unique<RunGains>()), gains(*gains_),
      maps(battle_map::catalog(art_data["map_profiles"], battle_map::PUBLISHED)), map_id(art_data["active_map_profile"].text()) {
  name = "Game";
  size = CANVAS;
  ui_theme::refresh(*this);
  run_life::follow(*this);
}
Game::~Game() = default;

void Game::enter() {
  start_up::furnish(*this);
  if (tree().scene() == this) start_up::begin(*this);  // else it is only there for the pages of a test
}

void Game::update(double seconds) {
  active_hero::follow_record(*this);
  pace::advance(*this, seconds);
}

bool Game::dev_tools_enabled() const { return !profile->online && edition().developer && !edition().has("--release-test"); }

void Game::perform(Action action, bool in_a_row) {
  if (!profile->online) action();
  else if (in_a_row) profile->online->perform_in_a_row(std::move(action));
  else profile->online->perform(std::move(action));
}

// A press that brought something in is answered with a small card; it compares what the action has changed.
void Game::button_made(Button& button) { reward_popup::watch(*this, button); }
