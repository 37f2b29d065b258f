// What is to be seen of a fight beyond those who take part in it. It belongs to the battlefield that draws it; the fight only
// knows whether there is one, and speaks to it through show.h. Only the modules that draw include this.
#pragma once
#include <vector>
#include "base/random.h"
#include "game/fight/show.h"

struct HitNumber {
  char text[24];
  Color color;
  show::Emphasis emphasis;
  bool digits, total;
  Ref<const Enemy> on;          // it follows them while they are there
  uint32_t key, cast;           // whose it is, also later; the cast whose sum it shows
  Vec2 anchor;
  float column, rise, drift;
  float life;
  double amount;                // of a sum
  Vec2 at() const { return anchor + Vec2(column * 46, -rise - drift); }
};

struct Fallen {
  const Breed* breed;
  Vec2 at;
  Move clip;
  float age, scale;
  bool boss;
};

struct Cry {                    // of an attack that has begun
  Ref<const Enemy> of;
  Move clip;
  double wait;
};

struct Spectacle {
  std::vector<Cry> cries;
  double reload_heard = -1;     // how much of the hero's reload
  std::vector<Sight> sights;
  std::vector<HitNumber> numbers;
  std::vector<Fallen> fallen;
  double shake_left = 0, shake_seconds = 0, shake_pixels = 0;
  Random random{1};             // varies looks; never the fight's own

  void advance(double seconds);
};
