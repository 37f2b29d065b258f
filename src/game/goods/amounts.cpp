#include "game/goods/amounts.h"
#include "engine/controls/boxes.h"
#include "game/goods/item_names.h"
#include "game/look/glass_tooltips.h"
#include "game/look/icon_visual.h"
#include "game/look/paper.h"
#include "game/look/thai_wrap.h"
#include "game/look/ui_fonts.h"
#include "game/look/warm_glass.h"

Button& amount_chip(Pages& game, Node& parent, Rect at, const std::string& id, int64_t amount) {
  const float side = at.height - 10, left = side + 14;
  Button& chip = game.button(parent, Text(), at, {});
  chip.tip = item_names::name(id);
  chip.set_style(Look::DISABLED, chip.style(Look::NORMAL));
  chip.disabled = true;                         // there is nothing to press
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
  button.titled(item_names::name(id));
  button.icon = pictures::load(item_names::icon(id));
  button.icon_width = float(size) * 1.4f;
  button.icon_gap = BESIDE;
  button.icon_shadow = icon_visual::SHADOW;
  button.disabled = owned < price;
  if (button.disabled) button.set_ink(Look::DISABLED, warm_glass::DARK ? rgb(0xff9a94) : rgb(0xc63b3b));
  return button;
}

Panel& cost_chip(Pages& game, Node& parent, Rect at, const std::string& id, int64_t owned, int64_t price) {
  constexpr float LEFT = 44, BESIDE = 12;
  Panel& chip = named("UpgradeCost_" + id, slip(parent, at, rgb(0xf5efe2), 12));
  chip.tip = item_names::name(id);
  chip.pointer = Pointer::PASS;
  icon_visual::shadow(game.picture(chip, item_names::icon(id), {8, (at.height - 30) / 2, 30, 30}));
  const Text wanted = exact("/ " + format::grouped(price));
  const float wide = text_width(wanted, chip.font(), 15) + 4;
  game.label(chip, wanted, {at.width - wide - BESIDE, 0, wide, at.height}, 15, Pages::INK_MUTED).aligned(Across::RIGHT);
  Label& have = game.heading(chip, exact(format::grouped(owned)), {LEFT, 0, at.width - LEFT - wide - BESIDE - 6, at.height}, 17,
      lit(owned < price ? rgb(0xc63b3b) : rgb(0x1f7a3d))).aligned(Across::LEFT);
  thai_wrap::fit(have, 17, 10, 1);
  return chip;
}

void count_tip(Control& button, const std::string& id, int64_t owned) {
  glass_tooltips::card(button, item_names::name(id), [id, owned](Column& rows) {
    constexpr float ICON = 36;
    Row& row = rows.add<Row>(8);
    PictureArea& icon = row.add<PictureArea>(pictures::load(item_names::icon(id)));
    icon.least = Vec2(ICON, ICON);
    Label& count = row.add<Label>(exact("×" + format::grouped(owned)), 20, owned > 0 ? rgb(0x1f7a3d) : rgb(0x555a60));
    count.align_down = Down::MIDDLE;
    count.set_font(ui_fonts::bold());
  });
}
