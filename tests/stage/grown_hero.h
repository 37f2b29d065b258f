// Whoever comes to a later stage has become stronger on the way.
#pragma once
#include <cmath>
#include "game/fight/hero_stats.h"
#include "game/hub/game.h"
#include "game/rules/progression_rules.h"

inline void grow_for_stage(Game& game) {
  const double grown = std::pow(4, progression_rules::sector_number(game.kind.stage_id) - 1) - 1;
  game.stat_ledger.set_source("grown", {{Stat::ATK, Modifier::PERCENT, grown}, {Stat::MAX_HP, Modifier::PERCENT, grown}});
  hero_stats::rebuild(game);
}
