// Plays a whole run without a window, as fast as the machine can: for tests, benchmarks and the balance report. It is the same
// fight that a player sees; the one who plays it lets skills cast by themselves, and chooses within the run by their taste.
#pragma once
#include <array>
#include <cstdint>
#include <string>
#include <vector>
#include "base/value.h"
#include "game/fight/gains/run_choices.h"
#include "game/rules/stat_ledger.h"

class Game;

namespace rehearsal {

constexpr int WAVES = 4;
constexpr double RUSH = 6;      // seconds

struct Run {
  std::string hero = "jane", stage = "stage_01";
  int floor = 1;
  bool hunt = false;
  uint64_t seed = 1;
  Modifiers more;               // to the hero's stats, beside what the player's record gives
  double monster_hp = 1;        // times as much as the stage says
  run_choices::Taste taste = run_choices::Taste::GOOD;
  bool casts_itself = true;     // every skill, as soon as it is ready
  double press_every = 0;       // seconds: instead, a hand that does one thing at a time, whichever comes to mind
  double wood_every = 0;        // seconds: they also call for more monsters, and for the next level of wood once in so many
  int active_waves = WAVES;     // after these they only watch: no skill, no choice
  bool calls = true;            // may call for more monsters, by challenges and perks; if not, the mission sends all danger
  bool earns = false;           // the player's record gets what the run gives, and pays for its food
  double endless = 0;           // seconds of endless play after a mission that was won
};

constexpr double TOO_LONG = 3600;  // who has not won by then, has lost

struct Outcome {
  bool won = false;
  int wave = 0;                 // the last one, from 1
  double seconds = 0;
  int level = 1;
  int64_t kills = 0;
  double iron = 0;              // that these give on average, when the mission was won
  double least_health = 1;      // share of it
  std::array<double, WAVES> least_of_wave{1, 1, 1, 1};  // with its boss; 0 from the wave on in which the wall fell
  std::array<double, WAVES> fell{};  // the largest share that the wall lost before a wave's boss came, from its height until then
  std::array<double, WAVES> fell_to_boss{};  // and while the boss was there
  double blow = 0;              // the largest share that it lost at once, to anybody but a boss who shoots
  std::array<double, WAVES> quiet{};  // share of its time, until its boss came, in which the hero had nobody to shoot at
  std::array<double, WAVES> met{};   // share of health with which the wave's boss was met; 0 for waves that were not seen
  double grown_after = TOO_LONG;  // seconds until the last level
  int upgrades = 0;             // bought for Blood
  std::array<double, WAVES> rush{};  // the largest share that was struck away within RUSH seconds before a wave's boss came
  double struck_after = TOO_LONG;  // seconds until the wall was first hurt
  std::vector<double> boss_times;  // seconds that the boss of each wave lived
  double hunted = 0;            // share of the boss's health
};

// How somebody plays, as the tools say it in a line of JSON:
//    "choices": "good", "any", "levels" or "none"; "nothing" doesn't even cast a skill. "press_every": 6 is a hand that does one
//    thing every six seconds, whichever comes to mind, skills among them unless these "cast_themselves". "wood_every": 90 calls for
//    more monsters whenever that looks safe, and for the next level of wood once in 90 seconds; without "calls", nobody is called.
void read_hands(Run& run, const Value& line);

Outcome play(Game& game, const Run& run, double step = 1.0 / 30);

}  // namespace rehearsal
