// What the game needs to stand in the tree and build pages. How it begins is told in start_up.cpp.
#include "game/hub/game.h"
#include "base/package.h"
#include "engine/tree/tree.h"
#include "game/look/hero_assets.h"
#include "game/look/menu_history.h"
#include "game/look/ui_theme.h"
#include "game/rules/combat_rules.h"
#include "game/rules/game_data.h"
#include "game/rules/player_profile.h"
#include "game/rules/profile_slots.h"
#include "game/start/user_settings.h"

Game::Game()
    : profile(make<PlayerProfile>()), settings(make<UserSettings>()), profile_slots(make<ProfileSlots>()), menu_history(std::make_shared<MenuHistory>()),
      hero_assets(std::make_shared<HeroAssets>()),
      data(combat_rules::read_data()), content(game_data::read_all()), art_data(package::document("data/scene_art.json")) {
  name = "Game";
  size = CANVAS;
  ui_theme::refresh(*this);
}
Game::~Game() = default;

void Game::fit_display_canvas() {
  Vec2 window = tree().size();
  float factor = std::min(window.x / CANVAS.x, window.y / CANVAS.y);
  scale = {factor, factor};
  position = (window - CANVAS * factor) / 2;
}

void Game::perform(Action action) {
  if (profile->online) profile->online->perform([action = std::move(action)] { action(); });
  else action();
}

void Game::sync_ui_theme() {
  INK = ui_theme::GAME_INK;
  INK_MUTED = ui_theme::GAME_MUTED;
  GLASS = warm_glass::NORMAL;
  GLASS_SOLID = warm_glass::PANEL;
  GLASS_CLEAR = ui_theme::GLASS_CLEAR;
  GLASS_BORDER = warm_glass::BORDER;
  TRACK = ui_theme::TRACK;
}
