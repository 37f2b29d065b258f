// What one run is and how far it has come. A new run starts from a fresh copy of RunState; what is chosen before it (the stage,
// its difficulty, the kind of run) stands in RunKind and stays.
#pragma once
#include <cstdint>
#include <string>
#include <vector>
#include "base/value.h"
#include "game/rules/run_report.h"

enum class Phase { SELECT, WAVE, BOSS, WON, LOST };
constexpr bool is_under_way(Phase phase) { return phase == Phase::WAVE || phase == Phase::BOSS; }
constexpr bool is_over(Phase phase) { return phase == Phase::WON || phase == Phase::LOST; }

struct RunKind {
  std::string stage_id = "stage_01";
  int difficulty_floor = 1;
  bool boss_mode = false;               // a boss hunt or a raid
  bool reward_eligible = false;         // started from a stage: what it earns is claimed
  bool free_wall = false;               // no stage was chosen: the fight stands on the map that the game began with
};

struct MonsterCard { std::string monster, tier; };

struct RunState {
  std::string run_id;                   // empty when no run is on
  std::string selected_defender_id;     // chosen to defend the wall, before the run
  bool deploying = false;               // on the way to the wall
  bool endless = false;
  std::vector<MonsterCard> endless_cards;  // that have dropped in it, the last one last
  bool mission_cleared = false;         // the last wave was beaten
  int cleared_before = 0;               // difficulties of this stage, as the run began
  Value run_foods = Value::list();      // eaten for this run
  std::vector<run_report::Kill> pending_progress;  // what was earned and is not settled yet
  Value reward_result;                  // what the settled run gave, or its `error`
  Value report;                         // signed in: as it was first sent to the server
  bool reporting = false;               // the server is being asked
  bool reported = false;                // it has answered for good

  // ---- play speed ----
  double speed = 1;                     // 1, 2 or 16
  double speed_peak = 1;                // the highest that the player chose
  int pace = 1;                         // up to which the server allows it

  // ---- clocks, in seconds of battle time ----
  int wave_index = 0;
  double wave_time = 0;                 // left in this wave
  double elapsed = 0;
  double fire_clock = 0;                // until the weapon may fire again

  // ---- the hero behind the wall ----
  double hp = 0, max_hp_peak = 0, starting_hp = 0;
  int level = 1;
  int64_t xp = 0, last_xp_gain = 0;
  double xp_remainder = 0;

  // ---- what was done ----
  int64_t kills = 0, headshot_hits = 0, crit_hits = 0, boss_kills = 0;
  int64_t crystals = 0, iron = 0;       // that its kills have earned
  double damage_taken = 0, damage_dealt = 0, hunt_damage = 0;
  std::vector<double> boss_times;       // how long each wave boss lived
};
