#include "game/look/nothing_yet.h"
#include "game/look/icon_visual.h"
#include "game/look/thai_wrap.h"

void nothing_yet(Pages& game, Node& parent, Rect at, const std::string& sign, Text words, int size) {
  constexpr float SIDE = 112, GAP = 14;
  Label& label = game.heading(parent, std::move(words), at, size, Pages::INK_MUTED).aligned(Across::CENTRE, Down::TOP);
  thai_wrap::balance(label);
  label.size.y = label.block()->extent.y;
  const float top = at.y + (at.height - SIDE - GAP - label.size.y) / 2;
  label.position.y = top + SIDE + GAP;
  icon_visual::shadow(game.picture(parent, sign, {at.middle().x - SIDE / 2, top, SIDE, SIDE}));
}
