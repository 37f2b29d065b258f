// What stays on an enemy and hurts it at the end of each second: fires, poisons, thorns. They run by themselves and end with the
// enemy; some then pass to those around it.
#pragma once
#include "game/fight/blow.h"
#include "game/fight/enemies.h"

class Canvas;
struct EffectClip;

struct Affliction : Comer {
  enum Kind : uint8_t { BURN, POISON, THORNS } kind = BURN;
  Ref<Enemy> on;
  Blow blow;
  double seconds = 0, left = 0, clock = 0;
  bool spreads = false;         // to others when they die of anything
};

namespace afflictions {

Affliction& add(Game& game, Enemy& enemy, Affliction::Kind kind, const Blow& blow, double seconds);
void poison(Game& game, Enemy& enemy, const Blow& blow, double seconds);  // a dose more; with as many as a body holds, the oldest gives way
void pass_on(Game& game, Enemy& fallen);            // it is still on the field
void advance(Game& game, double seconds);

extern const EffectClip FLAMES, VINES;              // on whoever burns, and around the feet of whoever stands in thorns
bool shows(const Affliction& one);
void draw(Canvas& canvas, const Affliction& one, double now);

}  // namespace afflictions
