// What one run is and how far it has come. A new run starts from a fresh copy of RunState; what is chosen before it (the stage,
// its difficulty, the kind of run) stands in RunKind and stays.
#pragma once
#include <cstdint>
#include <string>
#include <vector>

enum class Phase { SELECT, WAVE, BOSS, WON, LOST };

struct RunKind {
  std::string stage_id = "stage_01";
  int difficulty_floor = 1;
  bool boss_mode = false;               // a boss hunt or a raid
};

struct RunState {
  bool endless = false;

  // ---- clocks, in seconds of battle time ----
  int wave_index = 0;
  double wave_time = 0;                 // left in this wave
  double elapsed = 0;
  double fire_clock = 0;                // until the weapon may fire again

  // ---- the hero behind the wall ----
  double hp = 0, max_hp_peak = 0;
  int level = 1;
  int64_t xp = 0, last_xp_gain = 0;
  double xp_remainder = 0;

  // ---- what was done ----
  int64_t kills = 0, headshot_hits = 0, crit_hits = 0, boss_kills = 0;
  double damage_taken = 0, damage_dealt = 0, hunt_damage = 0;
  std::vector<double> boss_times;       // how long each wave boss lived
};
