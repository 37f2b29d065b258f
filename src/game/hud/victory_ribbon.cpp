#include "game/hud/victory_ribbon.h"
#include "base/maths.h"
#include "engine/controls/panel.h"
#include "game/fight/triumph.h"
#include "game/fight/fight.h"
#include "game/fight/spectacle.h"
#include "game/hub/game.h"
#include "game/hud/hud_room.h"
#include "game/look/shout.h"
#include "game/sound/game_audio.h"

namespace {

constexpr const char* RIBBON = "assets/ui/victory_ribbon.png";
constexpr Vec2 SIZE{640, 150}, WORDS{320, 68};       // as content/art/ribbon.js draws it
constexpr hud_room::Two<Vec2> HIGH{{716, 186}, {716, 214}};  // on the canvas, clear of the hero, and of the clock
constexpr Vec2 LOW{716, 482};
constexpr float FAR_LANES = 450;                     // whoever falls there lies below the higher place
constexpr int LETTERS = 54;
constexpr double MUSIC_RESTS = 2.2;
constexpr double UNROLLS_AT = 0.42, UNROLLS = 0.26, GOES = 0.2;   // seconds
constexpr double ROLLED = 0.3, TOO_FAR = 1.7, GROWN = 0.92;

// Past its end, and back.
double sprung(double way) { return 1 + (TOO_FAR + 1) * std::pow(way - 1, 3) + TOO_FAR * std::pow(way - 1, 2); }

}  // namespace

VictoryRibbon::VictoryRibbon(Game& game) : game_(game) {
  name = "VictoryRibbon";
  size = SIZE;
  pivot = SIZE / 2;
  visible = false;
  game.picture(*this, RIBBON, {Vec2(), SIZE});
  shout(*this, game.kind.boss_mode ? Text("VICTORY!") : Text("STAGE CLEAR!"), WORDS, LETTERS);
}

Vec2 VictoryRibbon::free_place() const {
  const Vec2 high = HIGH[game_];
  for (const Fallen& one : game_.fight.spectacle->fallen) {
    const bool below = std::abs(one.at.x - high.x) < (SIZE.x + one.breed->size.x) / 2;
    if (one.boss && below && one.at.y < FAR_LANES) return LOW;
  }
  return high;
}

void VictoryRibbon::come() {
  position = free_place() - SIZE / 2;
  if (!game_.sfx) return;
  game_.sfx->soften_music(MUSIC_RESTS);
  game_.sfx->play("ui_stage_clear");
}

void VictoryRibbon::update(double) {
  const double since = triumph::since(game_), way = std::min(1.0, (since - UNROLLS_AT) / UNROLLS);
  const bool comes = !visible && way > 0;
  visible = way > 0;
  if (comes) come();
  if (!visible) return;
  scale = Vec2(maths::mix(ROLLED, 1.0, sprung(way)), 1) * GROWN;
  tint = WHITE.alpha(std::min({1.0, 3 * way, (triumph::SECONDS - since) / GOES}));
}
