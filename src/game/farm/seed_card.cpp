#include "game/farm/seed_card.h"
#include "engine/canvas/canvas.h"
#include "game/goods/item_names.h"
#include "game/hub/game.h"
#include "game/look/icon_visual.h"
#include "game/look/light.h"
#include "game/look/paper.h"
#include "game/look/signs.h"
#include "game/look/thai_wrap.h"
#include "game/look/ui_fonts.h"
#include "game/look/warm_glass.h"
#include "game/rules/farm_rules.h"

namespace seed_card {
namespace {

constexpr float WIDE = 196;

Color name_ink(Color tone, double deep) { return warm_glass::DARK ? tone.lighter(0.55) : tone.darker(deep); }

}  // namespace

Rect place_of(int place, float high) { return {4 + 206 * float(place % IN_ROW), 4 + (high + 12) * float(place / IN_ROW), WIDE, high}; }

Color tone(const std::string& crop) { return Color::from_text(farm_rules::config()["crops"][crop]["color"].text(), rgb(0xcbb98f)); }

BoxStyle paper(Color tone, bool shut) {
  BoxStyle style = BoxStyle::flat(shut ? dyed(rgb(0xe9e2d4)) : dyed(tone.lighter(0.7)), 18);
  style.border = warm_glass::DARK ? tone.alpha(0.4) : WHITE;
  style.border_width = 2;
  style.sheen = warm_glass::DARK ? 0.05f : 0.45f;
  style.shadow = shut ? rgb(0x6b5431, 0.16) : tone.darker(0.45).alpha(0.34);
  style.shadow_size = 8;
  style.shadow_offset = {0, 3};
  return style;
}

void add_title(Game& game, Control& card, const Text& name, Color tone, bool shut) {
  if (!shut) card.add<Drawing>([tone](Canvas& canvas) {
    soft_spot(canvas, {98, 96}, {88, 66}, warm_glass::DARK ? tone.alpha(0.4) : tone.lighter(0.25).alpha(0.85));
    soft_spot(canvas, {98, 146}, {52, 8}, tone.darker(0.55).alpha(0.45));
  });
  Label& title = game.heading(card, name, {8, 10, 180, 24}, 18, shut ? Game::INK_MUTED : name_ink(tone, 0.62)).aligned(Across::CENTRE);
  thai_wrap::fit(title, 18, 11, 1);
}

void add_bag(Game& game, Control& card, const std::string& crop, bool shut) {
  PictureArea& bag = game.picture(card, signs::garden("seed_bag"), {42, 34, 112, 112});
  PictureArea& sign = game.picture(card, farm_rules::config()["crops"][crop]["icon"].text(), {69, 78, 58, 58});
  if (shut) {
    bag.tint = sign.tint = Color(0.94, 0.96, 1, 0.42);
    game.picture(card, "assets/ui/imagegen_v0769/base/lock.png", {116, 108, 34, 34});
  } else {
    icon_visual::shadow(bag);
    icon_visual::shadow(sign);
  }
}

Color ink(Color tone) { return name_ink(tone, 0.55); }

void add_note(Game& game, Control& card, const Text& words, Color ink) { game.heading(card, words, {8, 147, 180, 20}, 14, ink).aligned(Across::CENTRE); }

Button& add_price(Game& game, Control& card, const char* pays, int64_t amount, bool shut, Action pressed) {
  const float high = game.is_small() ? 42 : 38;
  Button& button = game.button(card, Text(), {14, 210 - high, 168, high}, std::move(pressed));
  button.disabled = shut;
  warm_glass::on_paper(button);
  const Text words = exact(format::grouped(amount));
  const float wide = 35 + text_width(words, ui_fonts::bold(), 19), left = (168 - wide) / 2;
  PictureArea& coin = game.picture(button, item_names::icon(pays), {left, high / 2 - 14, 28, 28});
  if (shut) coin.tint = WHITE.alpha(0.5);
  game.heading(button, words, {left + 35, 0, 110, high}, 19, shut ? Game::INK_MUTED : Game::INK).align_down = Down::MIDDLE;
  return button;
}

}  // namespace seed_card
