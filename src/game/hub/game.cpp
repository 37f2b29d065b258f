// What the game needs to stand in the tree and build pages. How it begins is told in start_up.cpp.
#include "game/hub/game.h"
#include "base/package.h"
#include "engine/tree/tree.h"
#include "game/fight/fight.h"
#include "game/look/hero_assets.h"
#include "game/goods/reward_popup.h"
#include "game/look/ui_theme.h"
#include "game/rules/combat_rules.h"
#include "game/rules/game_data.h"
#include "game/rules/player_profile.h"
#include "game/rules/profile_slots.h"
#include "game/settings/user_settings.h"

Game::Game()
    : profile(make<PlayerProfile>()), settings(make<UserSettings>()), profile_slots(make<ProfileSlots>()),
      hero_assets(std::make_shared<HeroAssets>()),
      data(combat_rules::read_data()), content(game_data::read_all()), art_data(package::document("data/scene_art.json")),
      fight_(std::make_unique<Fight>()), fight(*fight_) {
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
  if (profile->online) profile->online->perform(std::move(action));
  else action();
}

// A press that brought something in is answered with a small card; it compares what the action has changed.
void Game::button_made(Button& button) { reward_popup::watch(*this, button); }

// ---- what a stored layout may move ----

void Game::register_layout(const std::string& id, const std::string& title, Control& node) { hud.layout_targets[id] = {title, &node}; }

Control& Game::group_layout(const std::string& id, const std::string& title, Rect at, const std::vector<Control*>& items) {
  Control& group = add<Control>();
  group.place(at);
  for (Control* item : items) {
    item->move_to(group);
    item->position -= at.place();
  }
  register_layout(id, title, group);
  return group;
}
