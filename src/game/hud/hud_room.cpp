#include "game/hud/hud_room.h"
#include "base/maths.h"
#include "base/module_state.h"
#include "engine/system/page.h"
#include "engine/tree/tree.h"
#include "game/fight/battlefield.h"

namespace hud_room {
namespace {

constexpr double SMALL = 0.7;                          // points for each unit of the canvas: below that it is a small window
constexpr double LEAST = 0.52;                         // and no fewer for those of the HUD: 77 of them are a fingertip

// How wide a strip a phone's camera hides at the sides of a page that fills its screen, in points. Held the other way round the phone
// keeps as much free on both.
constexpr const char* HIDDEN = R"((() => {
  const strip = document.body.appendChild(document.createElement('i'));
  strip.style.cssText = 'position: fixed; padding: 0 env(safe-area-inset-right) 0 env(safe-area-inset-left)';
  const { paddingLeft, paddingRight } = getComputedStyle(strip);
  strip.remove();
  return Math.max(parseFloat(paddingLeft), parseFloat(paddingRight));
})())";

struct Asked { Vec2 window; double hidden = 0; };
ModuleState<Asked> asked;

double hidden_at_each_side(Vec2 window) {
  if (std::exchange(asked->window, window) != window) asked->hidden = Page::current() ? Page::current()->run(HIDDEN).real() : 0;
  return asked->hidden;
}

}  // namespace

HudRoom of(const Game& game) {
  HudRoom room;
  if (!game.in_tree() || game_canvas::print(game.tree()) >= SMALL) return room;
  const Vec2 window = game.tree().size();
  const double hidden = hidden_at_each_side(window) / game_canvas::print(game.tree());
  const double free = window.x / game_canvas::unit(game.tree()) - 2 * hidden;  // in units of the canvas
  const float wide = maths::clamp(float(free), Game::CANVAS.x, Game::CANVAS.x + 2 * Battlefield::BESIDE);
  room.small = true;
  room.scale = maths::clamp(LEAST / game_canvas::print(game.tree()), 1.0, double(wide / Game::CANVAS.x));
  room.place = {(Game::CANVAS.x - wide) / 2, 0};
  room.size = Vec2(wide, Game::CANVAS.y) / room.scale;
  return room;
}

Vec2 along_the_top(const Game& game, float side) { return {(game.hud.room.size.x - Game::CANVAS.x) * side, 0}; }
Vec2 along_the_foot(const Game& game, float side) { return (game.hud.room.size - Game::CANVAS) * Vec2(side, 1); }

}  // namespace hud_room
