// What the game needs to stand in the tree and build pages. Still to join here, each with its own part of the game:
//   clicks are heard: builders.cpp plays `click_sound`, else button_sound() of the caption; rewards are ("ui_item_get")
//   starting up: content, settings, the chosen profile, the server and the lobby
//   the battlefield with its HUD, the frame loop and the keys
#include "game/hub/game.h"
#include "engine/tree/tree.h"
#include "game/look/aspect_bars.h"
#include "game/look/drag_scroll.h"
#include "game/look/game_cursors.h"
#include "game/look/glass_tooltips.h"
#include "game/look/menu_history.h"
#include "game/look/ui_fonts.h"
#include "game/look/ui_theme.h"
#include "game/rules/player_profile.h"

Game::Game() : profile(make<PlayerProfile>()), menu_history(std::make_shared<MenuHistory>()) {
  name = "Game";
  size = CANVAS;
  ui_theme::refresh(*this);
}
Game::~Game() = default;

void Game::enter() {
  add<DragScroll>();
  add<GameCursors>(*this);
  tree().resized.connect(*this, [this] { fit_display_canvas(); });
  tree().node_entered.connect(*this, [](Node& node) {
    Control* control = node.as_control();
    if (!control) return;
    std::string_view kind = control->kind();
    if (kind == "Label" || kind == "RichLabel") ui_fonts::button_text(*control);
  });
  aspect_bars::ensure(*this);
  fit_display_canvas();
  glass_tooltips::install(*this);
}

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
