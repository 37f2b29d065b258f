#include "balance/rehearsal.h"
#include <algorithm>
#include <deque>
#include "game/fight/aiming.h"
#include "game/fight/battle.h"
#include "game/fight/battle_setup.h"
#include "game/fight/endless_run.h"
#include "game/fight/fight.h"
#include "game/fight/gains/run_gains.h"
#include "game/fight/hero_stats.h"
#include "game/fight/waves.h"
#include "game/hub/game.h"
#include "game/rules/expedition_rules.h"
#include "game/rules/farm_rules.h"
#include "game/rules/player_profile.h"
#include "game/rules/progression_rules.h"
#include "game/rules/run_report.h"
#include "game/run/endless_gains.h"
#include "game/run/run_life.h"

namespace rehearsal {
namespace {

constexpr double CHOOSES_EVERY = 2;  // seconds

void prepare(Game& game, const Run& run) {
  game.phase = Phase::SELECT;
  game.kind = {run.stage, run.floor, run.hunt, run.earns};
  game.hero_id = run.hero;
  game.rng.seed(run.seed);
  game.art_rng.seed(run.seed);
  battle_setup::prepare(game, run.earns ? farm_rules::consume(*game.profile)["foods"] : Value::list());
  if (run.earns) game.run.run_id = "rehearsal_" + std::to_string(run.seed);
  game.stat_ledger.set_source("rehearsal", run.more);
  hero_stats::rebuild(game);
  game.run.hp = game.stats[Stat::MAX_HP];
  game.fight.growth.hp_scale *= run.monster_hp;
  game.fight.casts_itself.fill(run.casts_itself);
}

// Nobody comes for a challenge without a charge, for wood without a level, or for a perk that is never ready.
void call_nobody(Game& game) {
  Challenges& challenges = game.fight.challenges;
  challenges.most_charges = challenges.wood_levels = 0;
  for (Challenge& one : challenges.all) one.charges = 0;
  game.gains.perks.kills = 0;
}

bool boss_has_shot(const Game& game) {
  const auto& shot = game.fight.monsters->boss.shot;
  for (const HostileShot& one : game.fight.hostile_shots) if (shot && one.style == &*shot) return true;
  return false;
}

// How the wall fares, from one step to the next. What the phase before did is no danger of this one.
struct Watch {
  Phase phase = Phase::SELECT;
  double highest = 0, last = 1;  // shares of health
  bool of_boss = false;          // the next blow
};

void feel(const Game& game, size_t wave, double health, Watch& watch, Outcome& outcome) {
  if (!battle::on(game)) return;
  const bool boss = game.phase == Phase::BOSS;
  watch.highest = std::max(game.phase == watch.phase ? watch.highest : 0, health);
  double& fell = (boss ? outcome.fell_to_boss : outcome.fell)[wave];
  fell = std::max(fell, watch.highest - health);
  if (!boss) outcome.met[wave] = health;
  if (!watch.of_boss) outcome.blow = std::max(outcome.blow, watch.last - health);
  watch.phase = game.phase;
  watch.last = health;
  watch.of_boss = boss_has_shot(game);
}

// Blows that follow each other so quickly that nothing heals between them.
struct Blows {
  double before = 0;
  std::deque<std::pair<double, double>> last;  // when, and what share
};

void count(const Game& game, size_t wave, Blows& blows, Outcome& outcome) {
  const double lost = (game.run.damage_taken - blows.before) / game.stats[Stat::MAX_HP];
  blows.before = game.run.damage_taken;
  if (lost > 0 && game.phase == Phase::WAVE) blows.last.push_back({game.run.elapsed, lost});
  while (!blows.last.empty() && blows.last.front().first < game.run.elapsed - RUSH) blows.last.pop_front();
  double sum = 0;
  for (const auto& [when, share] : blows.last) sum += share;
  outcome.rush[wave] = std::max(outcome.rush[wave], sum);
}

// Pauses in which one can look around.
void listen(Game& game, size_t wave, double step, std::array<double, WAVES>& heard, Outcome& outcome) {
  if (game.phase != Phase::WAVE) return;
  heard[wave] += step;
  const double silent = outcome.quiet[wave] * (heard[wave] - step) + (aiming::next_target(game) ? 0 : step);
  outcome.quiet[wave] = silent / heard[wave];
}

// The damage test stands between the mission and what comes after it.
void go_on(Game& game, double seconds, double step) {
  while (battle::on(game)) battle::step(game, step);
  endless_run::begin(game);
  for (double until = game.run.elapsed + seconds; battle::on(game) && game.run.elapsed < until;) battle::step(game, step);
  run_life::finish(game, true);
  endless_gains::claim(game);
}

run_choices::Taste taste_of(const std::string& word) {
  using run_choices::Taste;
  if (word == "none" || word == "nothing") return Taste::NONE;
  if (word == "levels") return Taste::LEVELS;
  return word == "any" ? Taste::ANY : Taste::GOOD;
}

}  // namespace

void read_hands(Run& run, const Value& line) {
  const std::string& choices = line["choices"].text();
  if (!choices.empty()) run.taste = taste_of(choices);
  run.press_every = line["press_every"].real();
  run.casts_itself = line["cast_themselves"].flag(run.press_every == 0 && choices != "nothing");
  run.wood_every = line["wood_every"].real();
  run.calls = line["calls"].flag(true);
}

Outcome play(Game& game, const Run& run, double step) {
  prepare(game, run);
  waves::begin(game);
  Outcome outcome;
  Random dice(run.seed);
  Watch watch;
  Blows blows;
  std::array<double, WAVES> heard{};
  for (double next = 0; battle::on(game) && !game.run.mission_cleared && game.run.elapsed < TOO_LONG;) {
    if (!run.calls) call_nobody(game);
    battle::step(game, step);
    const size_t wave = size_t(game.run.wave_index);
    const bool watches = int(wave) >= run.active_waves;
    if (watches) game.fight.casts_itself.fill(false);
    if (game.run.elapsed >= next && !watches) {
      next = game.run.elapsed + (run.press_every > 0 ? run.press_every : CHOOSES_EVERY);
      if (run.press_every > 0) run_choices::press(game, dice);
      else run_choices::make(game, run.taste, dice);
      if (run.wood_every > 0) run_choices::dare(game, run.wood_every);
    }
    const double health = game.run.hp / game.stats[Stat::MAX_HP];
    outcome.least_health = std::min(outcome.least_health, health);
    outcome.least_of_wave[wave] = std::min(outcome.least_of_wave[wave], health);
    feel(game, wave, health, watch, outcome);
    listen(game, wave, step, heard, outcome);
    count(game, wave, blows, outcome);
    if (game.run.damage_taken > 0) outcome.struck_after = std::min(outcome.struck_after, game.run.elapsed);
    if (game.run.level == game.fight.max_level) outcome.grown_after = std::min(outcome.grown_after, game.run.elapsed);
  }
  const RunState& end = game.run;
  outcome.won = game.phase == Phase::WON || end.mission_cleared;
  if (!outcome.won) std::fill(outcome.least_of_wave.begin() + end.wave_index, outcome.least_of_wave.end(), 0.0);
  outcome.wave = end.wave_index + 1;
  outcome.seconds = end.elapsed;
  outcome.level = end.level;
  outcome.upgrades = game.gains.economy.upgrades;
  outcome.kills = end.kills;
  outcome.boss_times = end.boss_times;
  if (outcome.won && !run.hunt) outcome.iron = run_report::usual_iron(end.kills, int64_t(end.boss_times.size())) * progression_rules::resource_multiplier(run.stage, run.floor);
  if (run.hunt) outcome.hunted = expedition_rules::hunt_share(run.stage, end.hunt_damage, outcome.won);
  if (outcome.won && run.endless > 0) go_on(game, run.endless, step);
  if (run.earns && battle::on(game)) run_life::finish(game, outcome.won);
  return outcome;
}

}  // namespace rehearsal
