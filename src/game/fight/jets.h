// Two aircraft that cross the sky above the field, from left to right: for those who call them.
#pragma once
#include "game/fight/effect_clip.h"

namespace jets {

constexpr double SECONDS = 0.9;                     // until they are gone, and what they dropped has arrived
extern const EffectClip JET;

void draw(Canvas& canvas, double way);              // from 0 to 1

}  // namespace jets
