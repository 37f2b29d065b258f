// The bright moment of a hit and of a shot.
#pragma once
#include "base/geometry.h"

class Game;

namespace sparks {

void hit(Game& game, Vec2 at, bool critical, bool headshot);
void muzzle(Game& game, Vec2 at, Vec2 direction);
void explosion(Game& game, Vec2 at, double radius);

}  // namespace sparks
