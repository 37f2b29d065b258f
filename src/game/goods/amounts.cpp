#include "game/goods/amounts.h"
#include "game/goods/item_names.h"
#include "game/look/icon_visual.h"
#include "game/look/thai_wrap.h"
#include "game/look/ui_fonts.h"
#include "game/look/warm_glass.h"

Button& amount_chip(Pages& game, Node& parent, Rect at, const std::string& id, int64_t amount, Action pressed) {
  const float side = at.height - 10, left = side + 14;
  Button& chip = game.button(parent, Text(), at, std::move(pressed));
  chip.tip = item_names::name(id);
  icon_visual::shadow(game.picture(chip, item_names::icon(id), {9, 5, side, side}));
  const int size = int(at.height * 0.45f);
  Label& label = game.label(chip, exact(format::grouped(amount)), {left, 0, at.width - left - 12, at.height}, size).aligned(Across::RIGHT);
  label.set_font(ui_fonts::bold());
  thai_wrap::fit(label, size, 10, 1);
  return chip;
}

Button& price_button(Pages& game, Node& parent, Rect at, const std::string& id, int64_t price, int64_t owned, Action buy, int size) {
  constexpr float BESIDE = 8;
  Button& button = game.button(parent, exact(format::grouped(price)), at, std::move(buy), size);
  button.tip = item_names::name(id);
  button.icon = pictures::load(item_names::icon(id));
  button.icon_width = float(size) * 1.4f;
  button.icon_gap = BESIDE;
  button.icon_shadow = icon_visual::SHADOW;
  button.disabled = owned < price;
  if (button.disabled) button.set_ink(Look::DISABLED, warm_glass::DARK ? rgb(0xff9a94) : rgb(0xc63b3b));
  return button;
}
