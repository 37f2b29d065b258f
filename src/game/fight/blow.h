// What a hit brings with it: the hero's strength at the moment of the shot or the cast. It is copied into whatever flies, burns
// or stands on the field, so later changes of the stats don't reach it. hits::deal() turns it into damage.
#pragma once
#include <cstdint>

// Under which name the damage meter files it. The skills' own names stand in the loadout.
enum class Source : uint8_t { NORMAL, SKILL_1, SKILL_2, SKILL_3, GRAVITY, OTHER };
constexpr size_t SOURCES = 6;

struct Blow {
  double raw = 0;               // before the enemy's defence
  double bonus = 1, boss_bonus = 0;
  double ignored = 0;           // share of the defence that doesn't count
  double crit_chance = 0, crit_multiplier = 1.5;
  bool magical = false;
  bool rolls = true;            // else `critical` is decided already
  bool critical = false;
  bool poison = false;          // its numbers are green and come one after another
  Source source = Source::OTHER;
  uint32_t cast = 0;            // hits of one cast show their sum; 0: they don't
};
