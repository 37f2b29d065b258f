// What is to be seen of a fight beyond those who take part in it. It belongs to the battlefield that draws it; the fight only
// knows whether there is one, and speaks to it through show.h. Only the modules that draw include this.
#pragma once
#include <vector>
#include "base/random.h"
#include "game/fight/entrance.h"
#include "game/fight/plight.h"
#include "game/fight/show.h"

struct HitNumber {
  char text[80];                // also a Thai name
  Color color;
  show::Emphasis emphasis;
  bool digits, total, loud;     // the last one: words of which everybody takes notice
  Ref<const Enemy> on;          // it follows them while they are there
  uint32_t key, cast;           // whose it is, also later; the cast whose sum it shows
  Vec2 anchor;
  float column, rise, drift;
  float life;
  static constexpr float COLUMN = 46;
  Vec2 at() const { return anchor + Vec2(column * COLUMN, -rise - drift); }
};
struct CastSum { uint32_t key, cast; int hits; double amount; };  // what one cast did to one enemy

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

struct LateSound { const char* cue; double wait; };
struct Swing { const char* clip; double seconds, heard; };  // of the hero's hands; the share of it that was heard

struct Gleam {                  // a light that falls on the ground and on whoever stands there
  Vec2 at;
  Color color;
  float radius, age, seconds;
  bool of_skill = false;
  float strength() const { return age < 0 ? 0 : (1 - age / seconds) * (1 - age / seconds); }
};

// The whole picture jolts. After one has run out, only a stronger one comes soon.
struct Shake {
  double left = 0, seconds = 0, pixels = 0, rest = 0, age = 0;
  void begin(double for_seconds, double by_pixels);
  Vec2 advance(double frame_seconds);                // how far it is off its place now
};

struct Spectacle {
  Spectacle() {                 // the loudest moment asks for no memory either
    sights.reserve(600);
    gleams.reserve(128);
    numbers.reserve(240);
    poisons.reserve(180);
    sums.reserve(256);
    fallen.reserve(64);
  }

  double since_end = 0;         // seconds; 0 while the fight goes on
  double since_won = -1;        // since the blow that won it, as long as everybody rejoices; a mission's damage test follows it
  Plight plight;                // how the wall stands
  std::vector<Cry> cries;
  std::vector<LateSound> late_sounds;
  double reload_heard = -1;     // how much of the hero's reload
  Swing swing{nullptr, 1, 1};
  std::vector<Sight> sights;
  std::vector<Gleam> gleams;
  std::vector<HitNumber> numbers, poisons;  // those of poisons wait for their turn
  double next_poison = 0;
  std::vector<CastSum> sums;    // the latest casts
  std::vector<Fallen> fallen;
  Shake shake;
  Entrance entrance;
  double dim = 0;               // seconds for which the ground stays darker
  float side = 1;               // of a boss on which the next number stands
  Random random{1};             // varies looks; never the fight's own

  void advance(double seconds);
  void end_skills();                                 // soon, and not at their own time
  void fade(double seconds);                         // all but the numbers, which are still to be read
};
