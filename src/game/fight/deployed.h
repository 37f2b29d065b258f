// What a skill has sent out or left on the field: a grenade in the air, a turret, a fire, a tornado. Also what it gives the hero
// for a while: a heal, a rage, a guard. All are plain records; what they do and how they look stands in their kind, a
// constant in the hero's file.
#pragma once
#include "base/value.h"
#include "game/fight/crafts.h"
#include "game/fight/show.h"

struct Deployed;
struct DeployedKind {
  void (*advance)(Game& game, Deployed& self, double seconds);  // removes it when it is over
  void (*draw)(Canvas& canvas, const Deployed& self) = nullptr;
  Depth depth = Depth::GROUND;
  bool solid = false;           // also players who do without skill effects see it
  bool after_enemies = false;   // in each step: before the enemies move, or when they have
  void (*modifiers)(const Deployed& self, Modifiers& add) = nullptr;  // to the hero's stats while it lasts
  bool guards = false;          // while it lasts, nothing hurts the bunker
  const char *pose = nullptr, *aura = nullptr;       // clips of the hero while it lasts: how they stand, what surrounds them
  bool aura_behind = false;     // them
  const char* hums = nullptr;   // a sound without end while it is there
};

struct Deployed : Comer {
  Deployed() { struck.reserve(64); }                 // when room is made for it, and not in the middle of a fight

  const DeployedKind* kind = nullptr;
  Blow blow;
  Value effect;                 // the skill's own numbers
  Ref<Enemy> target;
  Vec2 from, to, at;
  double wait = 0;              // until it leaves the hand
  double age = 0;               // since then
  double left = 0, clock = 0;   // once it has arrived: until it is over; since its last hit
  double radius = 0, share = 1; // of its hits: how far, and how much of the blow
  int place = 0;                // among its like
  std::vector<uint32_t> struck; // serials of those it has hit
};

namespace deployed {

Deployed& add(Game& game, const DeployedKind& kind, const Casting& casting, Vec2 from = {}, Vec2 to = {});
Deployed& throw_out(Game& game, const DeployedKind& kind, const Casting& casting);  // from the hand; `to` is where it strikes, `at` the ground beneath
Deployed& renew(Game& game, const DeployedKind& kind, const Casting& casting);  // for what the hero has only once
const Deployed* running(const Game& game, const DeployedKind& kind);

void advance_before_enemies(Game& game, double seconds);
void advance_after_enemies(Game& game, double seconds);
void last(Game& game, Deployed& self, double seconds);  // for kinds that do nothing but end
void draw(Canvas& canvas, const Deployed& one, double over);  // seconds since the fight has ended

// How often a clock strikes in this time: what hurts, heals or shoots every so many seconds does so at the end of each.
int strokes(double& clock, double seconds, double every = 1);

}  // namespace deployed
