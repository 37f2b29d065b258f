#include "game/fight/hero_stats.h"
#include <cmath>
#include "game/fight/battle.h"
#include "game/fight/fight.h"
#include "game/hub/game.h"
#include "game/rules/gem_rules.h"

namespace hero_stats {

void refresh(Game& game, double) {
  static Modifiers now;         // its room is kept
  now.clear();
  const Weapon& weapon = game.fight.weapon;
  if (weapon.buffed > 0) {
    now.push_back({Stat::CRIT, Modifier::FLAT, weapon.buff_crit});
    now.push_back({Stat::CRIT_DAMAGE, Modifier::FLAT, weapon.buff_crit_damage});
    now.push_back({Stat::HEADSHOT, Modifier::FLAT, weapon.buff_headshot});
  }
  if (game.fight.hero.craft->modifiers) game.fight.hero.craft->modifiers(game, now);
  for (const Deployed& one : game.fight.deployed) if (one.kind->modifiers) one.kind->modifiers(one, now);
  const double seconds = std::floor(std::min(game.run.elapsed, double(gem_rules::GROWTH_CAP)));
  for (const Modifier& one : game.fight.hero.grows) now.push_back({one.stat, one.operation, one.value * seconds});
  const std::span<const Modifier> before = game.stat_ledger.source("moment");
  if (std::equal(before.begin(), before.end(), now.begin(), now.end())) return;
  game.stat_ledger.set_source("moment", now);
  rebuild(game);
}

// More health than ever in this run heals by the difference; health that was lost and comes back doesn't.
void rebuild(Game& game) {
  const double before = game.stats[Stat::MAX_HP];
  game.stats = game.stat_ledger.values();
  const double most = game.stats[Stat::MAX_HP];
  RunState& run = game.run;
  if (battle::on(game)) {
    run.max_hp_peak = std::max(run.max_hp_peak, before);
    run.hp = std::min(most, run.hp + std::max(0.0, most - run.max_hp_peak));
    run.max_hp_peak = std::max(run.max_hp_peak, most);
  } else {
    run.max_hp_peak = most;
  }
  game.fight.weapon.fit(game.stats);
}

}  // namespace hero_stats
