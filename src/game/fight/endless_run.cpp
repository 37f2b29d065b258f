#include "game/fight/endless_run.h"
#include "game/fight/fight.h"
#include "game/fight/waves.h"
#include "game/hub/game.h"
#include "game/rules/monster_cards.h"
#include "game/rules/player_profile.h"

namespace endless_run {

bool offered(const Game& game) { return game.phase == Phase::WON && !game.run.endless && game.fight.test.completed; }

void begin(Game& game) {
  if (!offered(game)) return;
  game.run.endless = true;
  game.profile->loadout_locked = true;
  waves::begin(game);
}

void killed(Game& game, const Enemy& enemy) {
  if (!game.run.endless) return;
  const bool may_give = enemy.summoner == Summoner::NOBODY && endless_loot::left_today(*game.profile, game.purse) > 0;
  const std::string card = may_give ? monster_cards::roll_drop(enemy.boss, game.rng, enemy.breed->id) : "";
  game.fight.tidings.looted.emit(enemy, card);
}

}  // namespace endless_run
