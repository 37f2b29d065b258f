// The hero's weapon in a run: its magazine and reload, the waiting times of the three skills, and the charges that some skills
// load it with. Numbers only; who fires and casts asks here first.
#pragma once
#include <array>
#include "game/rules/stat_ledger.h"

struct Weapon {
  int ammo = 0, capacity = 30;
  double reload_left = 0, reload_seconds = 2.4;
  bool unlimited = false;       // it never needs a round
  double free_fire_left = 0;    // neither does it for so long
  std::array<double, 3> cooldowns{};

  // ---- charges, in attacks ----
  int sure_headshots = 0, buffed = 0, spread = 0, spread_targets = 0;
  int tracers = 0;              // in shots
  double tracer_damage = 0, tracer_chance = 0;
  double buff_crit = 0, buff_crit_damage = 0, buff_headshot = 0;

  void reset(const Stats& stats, bool infinite);
  void advance(double seconds, double cooldown_seconds);
  void fit(const Stats& stats);                      // new stats: another magazine, a faster reload
  bool reload();
  bool take_round();                                 // the last one starts the reload
  void attack_done();
};
