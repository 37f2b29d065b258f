#include "game/hud/victory_ribbon.h"
#include "base/maths.h"
#include "engine/controls/panel.h"
#include "game/fight/triumph.h"
#include "game/hub/game.h"
#include "game/look/shout.h"

namespace {

constexpr const char* RIBBON = "assets/ui/victory_ribbon.png";
constexpr Vec2 SIZE{640, 150}, WORDS{320, 68}, MIDDLE{716, 186};  // as content/art/ribbon.js draws it; on the canvas, clear of the hero
constexpr int LETTERS = 54;
constexpr double UNROLLS_AT = 0.42, UNROLLS = 0.26, GOES = 0.2;   // seconds
constexpr double ROLLED = 0.3, TOO_FAR = 1.7, GROWN = 0.92;

// Past its end, and back.
double sprung(double way) { return 1 + (TOO_FAR + 1) * std::pow(way - 1, 3) + TOO_FAR * std::pow(way - 1, 2); }

}  // namespace

VictoryRibbon::VictoryRibbon(Game& game, Text words) {
  name = "VictoryRibbon";
  pointer = Pointer::PASS;
  place({MIDDLE - SIZE / 2, SIZE});
  pivot = SIZE / 2;
  game.picture(*this, RIBBON, {Vec2(), SIZE});
  shout(*this, std::move(words), WORDS, LETTERS);
  show(-1);
}

void VictoryRibbon::show(double since) {
  const double way = std::min(1.0, (since - UNROLLS_AT) / UNROLLS), left = triumph::SECONDS - since;
  visible = way > 0 && left > 0;
  if (!visible) return;
  scale = Vec2(maths::mix(ROLLED, 1.0, sprung(way)), 1) * GROWN;
  tint = WHITE.alpha(std::min({1.0, 3 * way, left / GOES}));
}
