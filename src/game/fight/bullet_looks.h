// How the heroes' shots look in the air: streaks of light, and a few things that one recognises by their picture. Each is a
// constant that a hero's file names.
#pragma once
#include "game/fight/crafts.h"
#include "game/fight/show.h"

namespace bullet_looks {

extern const BulletLook PLAIN;                            // whoever has none of their own
extern const BulletLook RIFLE, CARBINE, PELLET, SLUG, BURST, GOLDEN_BURST;
extern const BulletLook KUNAI, ARROW, SYRINGE, ROCKET, WIND, WATER;
extern const BulletLook BEAM;
extern const SightKind BEAM_OF_LIGHT;                     // from the muzzle to whom it strikes

}  // namespace bullet_looks
