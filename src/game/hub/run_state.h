// What one run is and how far it has come. A new run starts from a fresh copy of these records; only what is prepared
// before it (the stage, its difficulty, the kind of run) stands in RunKind and stays.
#pragma once
#include <array>
#include <cstdint>
#include <string>
#include <vector>
#include "base/value.h"

enum class Phase { SELECT, WAVE, BOSS, WON, LOST };

struct RunKind {
  std::string stage_id = "stage_01";
  int difficulty_floor = 1;
  bool boss_mode = false;        // a boss hunt or a raid
  bool reward_eligible = false;  // started from a stage: its result is claimed
};

struct RunState {
  // ---- identity ----
  std::string run_id;            // empty when no run is on
  bool endless = false;
  bool mission_cleared = false;  // the last wave was beaten; from then on the run counts as won
  Value reward_result;           // the settled result, or its `error`
  Value run_foods;               // eaten for this run
  Value pending_progress;        // rewards of the run that wait to be claimed

  // ---- clocks, in seconds of battle time ----
  int wave_index = 0;
  double wave_time = 0;          // left in this wave
  double elapsed = 0;
  double fire_clock = 0;         // until the weapon may fire again
  double shop_refresh_left = 60;
  double hunt_time_left = 0;
  double endless_boss_clock = 0;
  double run_speed_peak = 1;     // the highest play speed that was chosen

  // ---- the hero behind the wall ----
  double hp = 0, max_hp_peak = 0, starting_hp = 1;
  int level = 1;
  int64_t xp = 0, last_xp_gain = 0;
  double xp_remainder = 0;
  std::vector<std::string> stat_offer;  // the level-up choice on show, with what each would give
  std::vector<double> stat_offer_amounts;
  Value stat_offer_rarities;
  std::vector<int> pending_stat_levels;
  int offer_level = 0;

  // ---- what was done ----
  int64_t kills = 0, headshot_hits = 0, crit_hits = 0, boss_kills = 0;
  double damage_taken = 0, damage_dealt = 0, hunt_damage = 0;
  std::vector<double> boss_times;       // how long each wave boss lived
  int64_t run_iron = 0, run_crystals = 0;

};
