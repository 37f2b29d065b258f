#include "game/look/by_day.h"
#include <algorithm>
#include "game/look/pages.h"
#include "game/look/ui_theme.h"

namespace {

constexpr float PALE = 0.68f, DEEP = 0.55f;  // how light a fill is at least, and an ink at most, to change by night
constexpr float STRONG = 0.4f;               // how far apart the channels of a strong colour lie
constexpr double OWN_SHADE = 0.3, DEEPER = 0.42;  // of a pale fill's colour, on dark paper: words have to stand out from it

Color by_night(Color ink, double light) {
  constexpr Color GAIN = rgb(0x8fe3a2), LOSS = rgb(0xff9f94);  // the same on glass and on coloured rows: one knows them at a glance
  constexpr float RIPER = 0.3f;
  if (ink == warm_glass::GOOD_INK) return GAIN;
  if (ink == warm_glass::BAD_INK) return LOSS;
  return warm_glass::ripe(ink, RIPER).lighter(light);
}

}  // namespace

Color dyed(Color fill) {
  float apart = std::max({fill.r, fill.g, fill.b}) - std::min({fill.r, fill.g, fill.b});
  if (!warm_glass::DARK || fill.light() < PALE || apart > STRONG) return fill;
  Color paper = warm_glass::PAPER.darker(0.12).alpha(fill.a);
  return fill == WHITE.alpha(fill.a) ? paper : paper.mix(warm_glass::ripe(fill, 1.6f).darker(DEEPER), OWN_SHADE);
}

Color inked(Color ink) { return warm_glass::DARK && ink.light() < DEEP ? by_night(ink, 0.5) : ink; }
Color lit(Color ink) { return warm_glass::DARK ? by_night(ink, 0.76) : ink; }

ByDay::ByDay() : before_(std::exchange(warm_glass::palette, ui_theme::by_day())) {
  // Light glass in a dark theme would show the night behind it, and look grey.
  warm_glass::Palette& day = warm_glass::palette;
  if (before_.DARK) for (Color* glass : {&day.NORMAL, &day.HOVER, &day.SELECTED, &day.PRESSED, &day.DISABLED, &day.PANEL}) glass->a = 1;
  Pages::sync_ui_theme();
}

ByDay::~ByDay() {
  warm_glass::palette = before_;
  Pages::sync_ui_theme();
}
