#include "game/run/run_choices.h"
#include <algorithm>
#include <cmath>
#include "game/hub/game.h"
#include "game/rules/combat_power.h"
#include "game/run/run_gains.h"

namespace run_choices {
namespace {

constexpr double TOUGHNESS_COUNTS = 0.35;            // beside what the hero deals
constexpr double HURT = 0.6;                         // share of all health below which a potion is worth it

double worth(const Game& game, const Stats& stats) {
  const double offence = combat_power::offence(stats, game.weapon_definition, game.hero_definition, game.active_loadout["skills"], game.data);
  return std::pow(std::max(1.0, offence), 1 - TOUGHNESS_COUNTS) * std::pow(std::max(1.0, combat_power::toughness(stats, game.data)), TOUGHNESS_COUNTS);
}
double worth_with(const Game& game, const Modifiers& more) {
  StatLedger ledger = game.stat_ledger;
  ledger.set_source("if", more);
  return worth(game, ledger.values());
}

template <class List, class Worth> size_t best(const List& all, Worth worth) {
  size_t found = 0;
  double most = -1;
  for (size_t i = 0; i < all.size(); i++) {
    const double value = worth(all[i]);
    if (value <= most) continue;
    most = value;
    found = i;
  }
  return found;
}

// ---- levels ----

void choose_stat(Game& game, Taste taste, Random& dice) {
  const std::vector<LevelUp::Offer>& offers = game.gains.level_up.offers;
  while (!offers.empty()) {
    const size_t which = taste == Taste::ANY ? size_t(dice.whole(0, int64_t(offers.size()) - 1)) : best(offers, [&](const LevelUp::Offer& offer) {
      StatLedger ledger = game.stat_ledger;
      level_up::add_to(ledger, offer.stat, offer.amount);
      return worth(game, ledger.values());
    });
    if (!level_up::choose(game, which)) return;
  }
}

// ---- the shop and the bag ----

bool wants(const Game& game, const ShopItem& item) {
  if (item.use == ShopItem::BOOK) return worth_with(game, item.modifiers) > worth(game, game.stats) * 1.01;
  return item.xp > 0 || item.use == ShopItem::CHOICE || (item.wood > 0 && game.gains.economy[Currency::SILVER] > 300);
}

void shop(Game& game, Taste taste, Random& dice) {
  run_economy::upgrade(game);
  const auto& offers = game.gains.economy.offers;
  for (size_t i = 0; i < offers.size(); i++)
    if (offers[i].item && !offers[i].sold && (taste == Taste::ANY ? dice.chance(0.1) : wants(game, *offers[i].item))) run_economy::buy_offer(game, i);
  if (run_economy::reroll_cost(game) == 0 && (taste == Taste::GOOD || dice.chance(0.1))) run_economy::reroll(game);
  const bool hurt = game.run.hp < game.stats[Stat::MAX_HP] * HURT;
  for (size_t i = 0; i < game.gains.items.bag.size(); i++) {
    const ShopItem* item = game.gains.items.bag[i].item;
    if (item && (taste == Taste::ANY ? dice.chance(0.1) : item->use != ShopItem::HEAL || hurt)) run_items::use(game, i);
  }
  if (!game.gains.items.swaps.empty()) run_items::choose_swap(game, size_t(dice.whole(0, 2)));
}

// ---- cards ----

// What it adds now, and a little for each of its set that is there already.
double worth_of(const Game& game, size_t one) {
  const FieldCard& card = field_card_data::all().cards[one];
  Modifiers gives;
  double other = 0;
  for (const CardEffect& effect : card.effects) {
    const bool grows = effect.kind == CardEffect::PER_KILL || effect.kind == CardEffect::PER_SECOND;
    if (effect.kind == CardEffect::PLAIN) gives.push_back({effect.stat, effect.operation, effect.value});
    else if (effect.kind == CardEffect::SNAPSHOT) gives.push_back({effect.stat, Modifier::PERCENT, effect.value});
    else if (grows) gives.push_back({effect.stat, Modifier::FLAT, effect.limit / 2});
    else other += 0.03;                              // income
  }
  const double whole = double(field_card_data::all().sets[card.set].cards.size());
  return worth_with(game, gives) / worth(game, game.stats) - 1 + other + 0.12 * field_cards::held_of(game, card.set) / whole;
}

void draw(Game& game, Taste taste, Random& dice) {
  while (field_cards::open_draw(game)) {
    const FieldCards& cards = game.gains.cards;
    const auto of = [&](size_t one) { return worth_of(game, one); };
    const size_t wanted = cards.offers[taste == Taste::ANY ? size_t(dice.whole(0, int64_t(cards.offers.size()) - 1)) : best(cards.offers, of)];
    size_t goes = field_cards::NONE;
    if (field_cards::is_full(game)) {
      goes = cards.slots[taste == Taste::ANY ? size_t(dice.whole(0, int64_t(cards.slots.size()) - 1)) : best(cards.slots, [&](size_t one) { return 10 - of(one); })];
      if (taste == Taste::GOOD && of(goes) >= of(wanted)) return field_cards::hide_draw(game);
    }
    if (!field_cards::choose(game, wanted, goes)) return;
  }
}

void take_perk(Game& game, Taste taste, Random& dice) {
  if (!perks::open(game)) return;
  const std::vector<const Perk*>& offer = game.gains.perks.offer;
  const size_t liked = best(offer, [&](const Perk* perk) {
    if (!perk->reward_modifiers.empty()) return 3.0;
    return perk->effect == Perk::ELITES ? 2.0 : perk->effect == Perk::BUFF ? 1.0 : 0.5;
  });
  if (!perks::choose(game, taste == Taste::GOOD ? liked : size_t(dice.whole(0, int64_t(offer.size()) - 1)))) perks::choose(game, 0);
}

}  // namespace

void make(Game& game, Taste taste, Random& dice) {
  if (taste == Taste::NONE) return;
  if (taste == Taste::LEVELS) return choose_stat(game, Taste::ANY, dice);
  choose_stat(game, taste, dice);
  shop(game, taste, dice);
  draw(game, taste, dice);
  take_perk(game, taste, dice);
}

}  // namespace run_choices
