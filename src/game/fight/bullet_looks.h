// How the heroes' shots look in the air: streaks of light, and a few things that one recognises by their picture. Each is a
// constant that a hero's file names.
#pragma once
#include "game/fight/crafts.h"
#include "game/fight/show.h"

namespace bullet_looks {

extern const BulletLook PLAIN;                            // whoever has none of their own
extern const BulletLook RIFLE, CARBINE, PELLET, SLUG, BURST, GOLDEN_BURST;
extern const BulletLook LONG_SHOT, TRACER;                // of a rifle that goes through everybody
extern const BulletLook THORN;
extern const BulletLook KUNAI, ARROW, SWIFT_ARROW, SYRINGE, ROCKET, WIND, WATER;

extern const EffectClip WIND_BOLT;                        // what Lyn's shots are made of
extern const EffectClip RETICLE;                          // hangs over whoever has tracers

void draw_arrow(Canvas& canvas, Vec2 tip, Vec2 direction, double opacity = 1);

}  // namespace bullet_looks
