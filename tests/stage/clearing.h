// The game over the clearing in one of its themes, for pages to look at.
#pragma once
#include <cstdlib>
#include "game/hub/game.h"
#include "game/look/day_cycle.h"
#include "game/look/mirrored_sides.h"
#include "game/look/ui_theme.h"

inline Game& over_clearing(Item& page, std::string_view theme = ui_theme::DEFAULT) {
  page.scale = {1, 1}, page.position = {};  // the game fits itself into the window
  const char* asked = std::getenv("THEME");
  ui_theme::apply(asked ? asked : theme);
  Game& game = page.add<Game>();
  PictureArea& clearing = named(day_cycle::BACKGROUND, game.picture(game, ui_theme::is_dark() ? "assets/art_v0827/night.png" : "assets/art_v0827/noon.png", {0, 0, 1280, 720}, true));
  game.add<MirroredSides>(clearing).put_at(0);
  warm_glass::look_through(game);
  return game;
}
