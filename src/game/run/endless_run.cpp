#include "game/run/endless_run.h"
#include "game/fight/fight.h"
#include "game/fight/waves.h"
#include "game/hub/game.h"
#include "game/rules/monster_cards.h"
#include "game/rules/player_profile.h"
#include "game/run/endless_receipt.h"

namespace endless_run {
namespace {

constexpr int FASTEST = 2;

int pace(const Game& game) { return game.profile->online ? game.run.pace : FASTEST; }

// Signed in, it counts when the server has given it. By then another run may be on.
void give_card(Game& game, const std::string& monster, const std::string& tier) {
  auto give = [&game, monster, tier, run = game.run.run_id] {
    const Value given = monster_cards::grant(*game.profile, monster, tier);
    if (!given.flag() && given.text().empty()) return;
    if (game.run.run_id != run) return;
    game.run.endless_cards.push_back({monster, given.text().empty() ? tier : monster_cards::tier_id(given.text())});
    endless_receipt::write(game);
  };
  if (game.profile->online) game.profile->online->perform(give, true);
  else give();
}

}  // namespace

bool offered(const Game& game) { return game.phase == Phase::WON && !game.run.endless && game.fight.test.completed; }

void begin(Game& game) {
  if (!offered(game)) return;
  game.close_modal();
  game.run.endless = true;
  game.profile->loadout_locked = true;
  waves::begin(game);
}

void killed(Game& game, const Enemy& enemy) {
  if (!game.run.endless) return;
  if (enemy.summoner == Summoner::NOBODY && endless_loot::left_today(*game.profile, game.purse) > 0) {
    const std::string tier = monster_cards::roll_drop(enemy.boss, game.rng, enemy.breed->id);
    if (!tier.empty()) give_card(game, enemy.breed->id, tier);
  }
  endless_loot::kill_loot(game.purse, *game.profile, game.run.run_id, pace(game));
}

void claim(Game& game) { endless_loot::save_loot(game.purse, *game.profile, pace(game)); }

}  // namespace endless_run
