// A circle of light over a mage's head, from which a spell leaves when the hands are busy. It never opens at the same place twice
// in a row.
#pragma once
#include "game/fight/show.h"

struct EffectClip;

namespace magic_circle {

extern const SightKind FIRE, LIGHTNING;
extern const EffectClip FLAMES, BOLTS;              // what they are made of, for the heroes' lists

Vec2 open(Game& game, const SightKind& kind);       // where it stands

}  // namespace magic_circle
