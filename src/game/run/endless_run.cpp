#include "game/run/endless_run.h"
#include <algorithm>
#include "game/fight/fight.h"
#include "game/fight/waves.h"
#include "game/hub/game.h"
#include "game/online/online_client.h"
#include "game/online/transactions.h"
#include "game/rules/monster_cards.h"
#include "game/rules/player_profile.h"
#include "game/run/endless_receipt.h"

namespace endless_run {
namespace {

constexpr int FASTEST = 2;
constexpr int NOTED_EVERY = 25;                        // kills: no more are lost when the power goes

int pace(const Game& game) { return game.profile->online ? game.run.pace : FASTEST; }

// Signed in, it counts when the server has given it. By then another run may be on.
void give(Game& game, const endless_loot::Drop& card) {
  auto take = [&game, card, run = game.run.run_id] {
    const Value given = monster_cards::grant(*game.profile, card.monster, card.tier);
    if (!given.flag() && given.text().empty()) return;
    endless_loot::arrived(game.purse, card);
    if (!game.run.endless || game.run.run_id != run) return;
    game.run.endless_cards.push_back({card.monster, given.text().empty() ? card.tier : monster_cards::tier_id(given.text())});
    endless_receipt::write(game);
  };
  if (game.profile->online) game.profile->online->perform(take, true);
  else take();
}

void give_all(Game& game) {
  const std::vector<endless_loot::Drop> waiting = game.purse.cards;
  for (const endless_loot::Drop& card : waiting) {
    const bool there = monster_cards::count(game.profile->state, card.monster, card.tier) >= card.place;
    if (there) endless_loot::arrived(game.purse, card);  // only the answer was lost
    else give(game, card);
  }
}

// Those that a full disk has kept back come with the next one.
void drop(Game& game, const std::string& monster, const std::string& tier) {
  const endless_loot::Drop card = endless_loot::drop(game.purse, *game.profile, monster, tier);
  if (game.profile->online) give(game, card);
  else give_all(game);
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
    if (!tier.empty()) drop(game, enemy.breed->id, tier);
  }
  endless_loot::kill_loot(game.purse, *game.profile, game.run.run_id, pace(game));
  if (game.run.kills % NOTED_EVERY == 0) endless_receipt::write(game);
}

// Cards that are on their way to the server are left to it.
void claim(Game& game) {
  if (!(game.purse.owner == game.profile.get())) return;
  if (!game.profile->online || (game.online_client->transactions().at_rest() && !game.find<Control>("OnlineProblem"))) give_all(game);
  endless_loot::save_loot(game.purse, *game.profile, pace(game));
}

void take_up(Game& game, const Value& note) {
  endless_loot::take_back(game.purse, *game.profile, note);
  claim(game);
}

void refused(Game& game, const std::string& monster, const std::string& tier) {
  std::vector<endless_loot::Drop>& cards = game.purse.cards;
  const auto last = std::find_if(cards.rbegin(), cards.rend(), [&](const endless_loot::Drop& one) { return one.monster == monster && one.tier == tier; });
  if (last != cards.rend()) cards.erase(std::next(last).base());
}

}  // namespace endless_run
