// What enemies shoot at the bunker. It never misses; who shot it may fall while it is still being drawn back, and then it
// never leaves.
#pragma once
#include "game/fight/enemies.h"

class Canvas;

struct HostileShot : Comer {
  Vec2 at, to;
  double wait = 0;              // until it leaves its shooter
  double damage = 0, age = 0;
  bool magical = false;
  Ref<Enemy> shooter;
  const Breed* breed = nullptr;      // theirs: they may have fallen by the time it strikes
  const ShotStyle* style = nullptr;  // always one
};

namespace hostile_shots {

void launch(Game& game, Enemy& shooter);
void advance(Game& game, double seconds);
void draw(Canvas& canvas, const HostileShot& shot);

}  // namespace hostile_shots
