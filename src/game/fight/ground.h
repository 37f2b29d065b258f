// The numbers that a stage, its map and the fight's data give to a fight, read once when it begins.
#pragma once
#include <vector>
#include "base/geometry.h"
#include "base/value.h"
#include "game/fight/by_wave.h"

class Game;

struct Wave {
  double duration, defense, mdef, boss_mdef, speed;
  bool magical;
  int64_t xp;
};

struct Ground {
  Vec2 hit_point;               // where the bunker is struck
  double spawn_x = 0, spawn_from = 0, spawn_to = 0;
  std::vector<Vec2> stop_line;  // from top to bottom: how far monsters come
  double boss_offset = 0, impact_radius = 92;
  Vec2 wall;                    // its upper end; from there it leans so far for each pixel down
  double wall_slope = 0;
  Vec2 gate, gate_radius;       // where the regular ones of a mission enter
  double defense_k = 100;

  double stop_x(double y, bool boss = false) const;
  double wall_x(double y) const { return wall.x + (y - wall.y) * wall_slope; }
};

// Monsters grow with every minute of a mission, from the same start in each of its waves.
struct Growth {
  struct Start { double hp = 0, attack = 0; };
  Start regular, boss;
  double hp = 1, attack = 1;
  int minutes = 0;              // that have been counted
  ByWave hp_rate = 0, attack_rate = 0;
  double boss_factor = 1.5;
  double hp_scale = 1, attack_scale = 1;             // of the stage and its difficulty
  double mission_attack = 1;                         // in a mission, not in what follows it
  double of_hp(bool boss) const { return 1 + (hp - 1) * (boss ? boss_factor : 1); }
  double of_attack(bool boss) const { return 1 + (attack - 1) * (boss ? boss_factor : 1); }
};

struct Population {
  int wanted = 0, for_each_wave = 0;
  ByWave respawn_seconds = 0;
  std::vector<double> returning;                     // seconds until each who fell is replaced
};

// How many of the plain zombies spit: none before `start`, then more with every wave.
struct Spitting { double start = 0, share = 0, for_each_wave = 0, most = 0; };

// The boss of a hunt, who comes alone.
struct Hunt {
  double hp = 0, attack = 0, defense = 0, speed = 0, interval = 2.5;
  double left = 0;              // seconds; a hunt without a limit stands at 0 from its start
};
