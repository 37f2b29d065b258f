#include "game/hud/hud_room.h"
#include "base/maths.h"
#include "engine/tree/tree.h"
#include "game/fight/battlefield.h"
#include "game/look/window_side.h"

namespace hud_room {
namespace {

constexpr double LEAST = 0.52;                         // points for each unit of the HUD, and no fewer: 77 of them are a fingertip

}  // namespace

HudRoom of(const Game& game) {
  HudRoom room;
  if (!game.in_tree()) return room;
  const Vec2 window = game.tree().size();
  const double free = window.x / game_canvas::unit(game.tree()) - 2 * WindowSide::hidden(game.tree());  // in units of the canvas
  const float wide = maths::clamp(float(free), Game::CANVAS.x, Game::CANVAS.x + 2 * Battlefield::BESIDE);
  room.small = game.is_small();
  if (room.small) room.scale = maths::clamp(LEAST / game_canvas::print(game.tree()), 1.0, double(wide / Game::CANVAS.x));
  room.place = {(Game::CANVAS.x - wide) / 2, 0};
  room.size = Vec2(wide, Game::CANVAS.y) / room.scale;
  return room;
}

Vec2 along_the_top(const Game& game, float side) { return {(game.hud.room.size.x - Game::CANVAS.x) * side, 0}; }
Vec2 along_the_foot(const Game& game, float side) { return (game.hud.room.size - Game::CANVAS) * Vec2(side, 1); }

}  // namespace hud_room
