// The hero's stats while they fight. What changes them from moment to moment is gathered here, and folded into game.stats when
// it did change.
#pragma once

class Game;

namespace hero_stats {

void refresh(Game& game, double = 0);               // the moment's own bonuses; a turn of the battle, for which time is the same
void rebuild(Game& game);                           // after any source of game.stat_ledger has changed

}  // namespace hero_stats
