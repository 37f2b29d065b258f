// What the sketches of cards share: their pictures and the light they stand in.
#pragma once
#include "base/maths.h"
#include "base/text.h"
#include "game/look/card_textures.h"
#include "game/look/rarity_ui.h"
#include "game/look/shout.h"
#include "sketches/art_kit.h"

namespace items {
using namespace art;

inline constexpr std::array<Color, 7> PRISM = {rgb(0xff8d9f), rgb(0xffbf66), rgb(0xfff08a), rgb(0x8df0ae), rgb(0x7ad2ff), rgb(0xbda0ff), rgb(0xff98d6)};

template <class Paint> Drawing& paint(Node& parent, Paint what, Blend blend = Blend::NORMAL) {
  Drawing& drawing = parent.add<Drawing>(std::function<void(Canvas&)>(what));
  drawing.blend = blend;
  return drawing;
}

// ---- cards ----

inline std::string card_file(const std::string& hero, const std::string& tier) { return "assets/cards/soft_glass_v1/" + hero + "_" + tier + ".png"; }

// The light a card of that tier stands in. Nothing below SR has any: it keeps its meaning.
inline void card_light(Canvas& canvas, Rect at, std::string_view tier, double strength = 1) {
  if (tier == "common" || tier == "uncommon" || tier == "rare") return;
  const bool ur = tier == "ur";
  const Color ink = tier == "sr" ? rgb(0xb77cff) : tier == "ssr" ? rgb(0xffb52e) : rgb(0xff7ad9);
  BoxStyle halo = BoxStyle::flat(CLEAR, at.width * 0.085f);
  halo.filled = false, halo.shadow = ink.alpha(0.85 * strength), halo.shadow_size = at.width * (ur ? 0.26f : 0.18f);
  canvas.box(halo, at);
  for (int i = 0; i < (ur ? 14 : 9); i++) {
    const double a = maths::TURN * i / (ur ? 14 : 9) + 0.3 * maths::sine_hash(i + 3), far = 0.5 + 0.1 * maths::sine_hash(i + 17);
    const Vec2 place = at.middle() + Vec2::at_angle(a, 1) * Vec2(at.width * far * 1.12, at.height * far * 1.06);
    star(canvas, place, at.width * (0.03 + 0.04 * maths::sine_hash(i + 41)), (ur ? PRISM[size_t(i) % 7].lighter(0.4) : ink.lighter(0.65)).alpha(0.95));
  }
}

}  // namespace items
