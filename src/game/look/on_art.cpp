#include "game/look/on_art.h"
#include <algorithm>
#include "game/look/paper.h"
#include "game/look/thai_wrap.h"
#include "game/look/ui_fonts.h"
#include "game/look/warm_glass.h"

namespace on_art {
namespace {
constexpr Color DUSK{0.08, 0.05, 0.16}, RIM{0.1, 0.06, 0.16, 0.9};

Color fill_of(Look look) {
  if (look == Look::PRESSED) return DUSK.alpha(0.7);
  return look == Look::NORMAL || look == Look::DISABLED ? DUSK.alpha(0.5) : WHITE.alpha(0.22);
}
}  // namespace

Label& words(Pages& game, Node& parent, Text words, Rect at, int size, Across across) {
  Label& label = game.label(parent, std::move(words), at, size, LIGHT).aligned(across);
  label.set_font(ui_fonts::bold());
  ink(label, 2);
  if (at.width > 0) thai_wrap::fit(label, size, 10, 1);
  return label;
}

void ink(Label& label, float width) {
  constexpr float WIDEST = 3;
  label.outline = RIM;
  label.outline_width = std::min(width, WIDEST);
}

void dark_button(Button& button) {
  for (Look look : ALL_LOOKS) {
    button.set_ink(look, look == Look::DISABLED ? WHITE.alpha(0.5) : LIGHT);
    if (look == Look::FOCUS) continue;
    BoxStyle style = warm_glass::surface(fill_of(look), WHITE.alpha(0.5), 14);
    style.margin = button.style(look).margin;
    style.glass = false;  // it shows the picture, not what lies behind the page
    button.set_style(look, style);
  }
}

void lock(Pages& game, Node& parent, Rect at) {
  slip(parent, at, rgb(0x1d2230, 0.62), at.width / 2, WHITE.alpha(0.3), 1);
  game.picture(parent, "assets/ui/imagegen_v0769/base/lock_grey.png", at.grown(-at.width * 0.2f));
}

}  // namespace on_art
