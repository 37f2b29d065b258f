#include "game/goods/card_light.h"
#include <algorithm>
#include "base/maths.h"
#include "game/look/light.h"
#include "game/look/warm_glass.h"

namespace {

struct Shine { std::string_view tier; Color ink; float reach; int stars; };
constexpr Shine SHINES[] = {{"sr", rgb(0xb77cff), 0.18f, 9}, {"ssr", warm_glass::AMBER, 0.18f, 9}, {"ur", rgb(0xff7ad9), 0.26f, 14}};
constexpr Color PRISM[] = {rgb(0xff8d9f), rgb(0xffbf66), rgb(0xfff08a), rgb(0x8df0ae), rgb(0x7ad2ff), rgb(0xbda0ff), rgb(0xff98d6)};

const Shine* shine_of(std::string_view tier) {
  const Shine* found = std::find_if(std::begin(SHINES), std::end(SHINES), [tier](const Shine& one) { return one.tier == tier; });
  return found == std::end(SHINES) ? nullptr : found;
}

}  // namespace

bool card_shines(std::string_view tier) { return shine_of(tier); }

Color card_glow(std::string_view tier) {
  const Shine* shine = shine_of(tier);
  return shine ? shine->ink : CLEAR;
}

void card_light(Canvas& canvas, Rect card, std::string_view tier, double strength) {
  const Shine* shine = shine_of(tier);
  if (!shine) return;
  BoxStyle halo = BoxStyle::flat(shine->ink.alpha(0.65 * strength), card.width * 0.085f);  // seen between the wings of a rare card's frame
  halo.shadow = shine->ink.alpha(0.85 * strength);
  halo.shadow_size = card.width * shine->reach;
  canvas.box(halo, card);
  for (int i = 0; i < shine->stars; i++) {
    const double turn = maths::TURN * i / shine->stars + 0.3 * maths::sine_hash(i + 3), far = 0.5 + 0.1 * maths::sine_hash(i + 17);
    const Vec2 at = card.middle() + Vec2::at_angle(turn, 1) * Vec2(card.width * far * 1.12, card.height * far * 1.06);
    const Color ink = tier == "ur" ? PRISM[size_t(i) % std::size(PRISM)].lighter(0.4) : shine->ink.lighter(0.65);
    star(canvas, at, card.width * (0.03 + 0.04 * maths::sine_hash(i + 41)), ink.alpha(0.95 * strength));
  }
}
