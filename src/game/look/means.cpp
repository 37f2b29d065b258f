#include "game/look/means.h"
#include "game/look/claim_glow.h"
#include "game/look/menu_icons.h"

namespace {

struct Manner { const char *sign, *sound; };  // `sign`: by which word menu_icons knows its picture

constexpr Manner MANNERS[] = {
    {"Back", "ui_back"},
    {"Cancel", "ui_back"},
    {"Close", "ui_exit"},
    {"Quit game", "ui_exit"},
    {"Leave guild", "ui_exit"},
    {"Confirm", "click"},
    {"Claim", "click"},
    {"Claimed", "click"},
};
static_assert(std::size(MANNERS) == size_t(Means::CLAIMED) + 1);

}  // namespace

Button& as(Means means, Button& button) {
  menu_icons::apply(button, MANNERS[size_t(means)].sign);
  if (means == Means::CLAIM) claim_glow::attach(button);
  return sounds_as(means, button);
}

Button& sounds_as(Means means, Button& button) {
  button.marks.set("click_sound", MANNERS[size_t(means)].sound);
  return button;
}
