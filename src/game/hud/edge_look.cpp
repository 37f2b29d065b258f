#include "game/hud/edge_look.h"
#include "game/look/warm_glass.h"

namespace edge_look {
namespace {

constexpr Tones DAY{rgb(0xffffff, 0.9), WHITE, rgb(0x2e3538), rgb(0x6b7378)};
constexpr Tones NIGHT{rgb(0x2a3239, 0.94), rgb(0x56626c), rgb(0xe4e9eb), rgb(0xa3aeb5)};

}  // namespace

const Tones& tones() { return warm_glass::DARK ? NIGHT : DAY; }

BoxStyle slip(float radius) {
  BoxStyle style = BoxStyle::flat(tones().card, radius);
  style.border = tones().rim;
  style.border_width = 1;
  warm_glass::cast_shadow(style, warm_glass::Height::BUTTON);
  return style;
}

void dress(Button& button, float radius) {
  warm_glass::color_button(button, slip(radius));
  for (Look look : ALL_LOOKS) button.set_ink(look, tones().text);
}

}  // namespace edge_look
