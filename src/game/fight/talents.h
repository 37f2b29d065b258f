// What the account's talents do in a fight beyond plain stats. How strong each is was read when the run began; 0 without the talent.
#pragma once
#include <array>
#include "game/fight/enemies.h"

struct Talents {
  // ---- learned ----
  double steady_aim = 0;        // more damage with each further hit on the same enemy
  double crushing_blow = 0;     // of every tenth hit
  double vengeance = 0;         // more damage after a wound
  double second_wind = 0;       // share of all health, once a wave
  double quick_hands = 0;       // seconds off the skills' waiting time with each kill
  double spell_shield = 0;      // share of all health, with each cast
  double strength = 1;          // of all damage
  double recovery = 0;          // share of all health in a second
  double waiting = 1;           // share of the skills' waiting time
  double encore = 0;            // chance that a skill is cast once more

  // ---- in this run ----
  uint32_t target = 0;          // whom the last shot has hit
  int stacks = 0, hits = 0;
  int revived_in = -1;          // the wave
  double wounded_until = -1, shield = 0;
};

namespace talents {

Talents read(const Value& state);

double damage(const Game& game);                     // factor of all that the hero deals
double hit(Game& game, const Enemy& enemy);          // factor of this shot; counts it
double absorb(Game& game, double blow);              // what the shield lets through
void wounded(Game& game);
void killed(Game& game);
void cast(Game& game);

}  // namespace talents
