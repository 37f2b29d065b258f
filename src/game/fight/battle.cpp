#include "game/fight/battle.h"
#include "game/fight/bunker.h"
#include "game/fight/casting.h"
#include "game/fight/fight.h"
#include "game/fight/firing.h"
#include "game/fight/gains/run_gains.h"
#include "game/fight/gate_crowd.h"
#include "game/fight/hero_stats.h"
#include "game/fight/waves.h"
#include "game/hub/game.h"

namespace battle {
namespace {

void advance_clock(Game& game, double seconds) { game.run.elapsed += seconds; }

void advance_weapon(Game& game, double seconds) {
  if (game.stats[Stat::COOLDOWN_REDUCE] >= 1) game.fight.weapon.cooldowns = {};
  game.fight.weapon.advance(seconds, run_items::waited(game, seconds));
}

// Each takes its turn for the same slice of time and sees what those before it have done. The order is behaviour; when the run
// ends on the way, the rest of the step doesn't happen.
using Turn = void (*)(Game& game, double seconds);
constexpr Turn TURNS[] = {
    advance_clock,
    challenges::advance,
    gate_crowd::advance,
    waves::grow,
    bunker::recover,
    field_cards::advance,
    hero_stats::refresh,
    run_economy::advance,
    advance_weapon,
    deployed::advance_before_enemies,
    afflictions::advance,
    hero_stats::refresh,              // with what the weapon and the skills have just changed
    run_items::advance,
    waves::advance_clock,
    enemies::advance,
    deployed::advance_after_enemies,
    hostile_shots::advance,
    casting::advance,
    firing::advance,
    firing::advance_volleys,
    bullets::advance,
    damage_test::advance,
    perks::advance,
    raid::advance,
    waves::advance_hunt,
    waves::go_on,
};

void tidy(Fight& fight) {
  fight.enemies.tidy();
  fight.bullets.tidy();
  fight.volleys.tidy();
  fight.hostile_shots.tidy();
  fight.deployed.tidy();
  fight.afflictions.tidy();
}

}  // namespace

bool on(const Game& game) { return is_under_way(game.phase); }
bool in_reach(const Game& game) { return !game.modal; }

void step(Game& game, double seconds) {
  if (!on(game) || game.fight.waves.empty()) return;  // without waves nobody has prepared it
  seconds = std::min({seconds, damage_test::longest_step(game), raid::longest_step(game)});
  for (Turn turn : TURNS) if (on(game)) turn(game, seconds);
  show::advance(game, seconds);
  tidy(game.fight);
}

}  // namespace battle
