// The hero's own attack: when it comes, and how many bullets it is.
#pragma once
#include "game/fight/bullets.h"

namespace firing {

void advance(Game& game, double seconds);           // fires as often as the weapon allows
void advance_volleys(Game& game, double seconds);

struct Shot {
  bool feedback = true;         // it flashes and sounds
  bool procs = true;            // the hero's passives act on it
  double strength = 1;
  Vec2 offset;
};
void volley(Game& game, Enemy& target);
void pattern(Game& game, Enemy& target, const Shot& shot = {});

// The weapon's blow without a shot. What it is loaded with doesn't count.
void strike(Game& game, Enemy& enemy, double strength, Source source);

}  // namespace firing
