#include "game/run/endless_gains.h"
#include <algorithm>
#include <optional>
#include "base/text.h"
#include "game/fight/fight.h"
#include "game/goods/monster_card.h"
#include "game/hub/game.h"
#include "game/look/rarity_ui.h"
#include "game/online/online_client.h"
#include "game/online/transactions.h"
#include "game/rules/monster_cards.h"
#include "game/rules/player_profile.h"
#include "game/rules/tiers.h"
#include "game/run/endless_receipt.h"

namespace endless_gains {
namespace {

constexpr int FASTEST = 2;
constexpr int NOTED_EVERY = 25;                        // kills: no more are lost when the power goes

int pace(const Game& game) { return game.profile->online ? game.run.pace : FASTEST; }

// "Mantis SR", where it has dropped.
void tell(Game& game, const MonsterCard& card, Vec2 at) {
  const size_t tier = size_t(std::max(0, tiers::place(card.tier)));
  const std::string rank = tier < 2 ? std::string(tiers::LETTERS[tier]) : text::upper(card.tier);
  show::words(game, at - Vec2(0, 40), monster_card::short_name(card.monster).shown() + " " + rank, rarity_ui::color(card.tier));
}

// Signed in, it counts when the server has given it. By then another run may be on. Those that have waited come without a word.
void give(Game& game, const endless_loot::Drop& card, std::optional<Vec2> fell_at = {}) {
  auto take = [&game, card, fell_at, run = game.run.run_id] {
    const Value given = monster_cards::grant(*game.profile, card.monster, card.tier);
    if (!given.flag() && given.text().empty()) return;
    endless_loot::arrived(game.purse, card);
    if (!game.run.endless || game.run.run_id != run) return;
    game.run.endless_cards.push_back({card.monster, given.text().empty() ? card.tier : monster_cards::tier_id(given.text())});
    if (fell_at) tell(game, game.run.endless_cards.back(), *fell_at);
    endless_receipt::write(game);
  };
  if (game.profile->online) game.profile->online->perform(take, true);
  else take();
}

void give_all(Game& game, std::optional<Vec2> last_fell_at = {}) {
  const std::vector<endless_loot::Drop> waiting = game.purse.cards;
  for (size_t i = 0; i < waiting.size(); i++) {
    const endless_loot::Drop& card = waiting[i];
    const bool there = monster_cards::count(game.profile->state, card.monster, card.tier) >= card.place;
    if (there) endless_loot::arrived(game.purse, card);  // only the answer was lost
    else give(game, card, i + 1 == waiting.size() ? last_fell_at : std::nullopt);
  }
}

// Those that a full disk has kept back come with the next one.
void drop(Game& game, const Enemy& enemy, const std::string& tier) {
  const endless_loot::Drop card = endless_loot::drop(game.purse, *game.profile, enemy.breed->id, tier);
  if (game.profile->online) give(game, card, aim(enemy));
  else give_all(game, aim(enemy));
}

}  // namespace

void take(Game& game, const Enemy& fallen, const std::string& card) {
  if (!card.empty()) drop(game, fallen, card);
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

}  // namespace endless_gains
