#include "game/look/hotkey_badge.h"

Panel& hotkey_badge(Pages& game, Node& parent, const std::string& caption, Vec2 at) {
  constexpr Vec2 SIZE{18, 18};
  constexpr Color KEY = rgb(0xf2f0e7), LETTER = rgb(0x394247);  // in every theme
  Panel& badge = named("Hotkey" + caption, game.panel(parent, {at, SIZE}, KEY));
  badge.style = game.style(KEY, Pages::GLASS_BORDER, 5);
  badge.z = 1;
  game.label(badge, exact(caption), {Vec2(), SIZE}, 10, LETTER).aligned(Across::CENTRE);
  return badge;
}
