#include "game/fight/gains/run_choices.h"
#include <algorithm>
#include <cmath>
#include <vector>
#include "game/fight/casting.h"
#include "game/fight/challenges.h"
#include "game/fight/fight.h"
#include "game/fight/gains/run_gains.h"
#include "game/hub/game.h"
#include "game/rules/combat_power.h"

namespace run_choices {
namespace {

constexpr double TOUGHNESS_COUNTS = 0.35;            // beside what the hero deals
constexpr double HURT = 0.6, SAFE = 0.8;             // shares of all health: below, a potion is worth it; above, one calls for more monsters
constexpr double MINUTE = 60;
constexpr double WHOLE_SET = 1;                      // doubles what one has, in the eyes of who collects it
constexpr double TEMPTED = 0.3;                      // by what a newcomer sees in the shop and the bag, or by a challenge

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

// ---- who chooses well ----

void choose_stats(Game& game) {
  const std::vector<LevelUp::Offer>& offers = game.gains.level_up.offers;
  while (!offers.empty()) {
    const size_t which = best(offers, [&](const LevelUp::Offer& offer) {
      StatLedger ledger = game.stat_ledger;
      level_up::add_to(ledger, offer.stat, offer.amount);
      return worth(game, ledger.values());
    });
    if (!level_up::choose(game, which)) return;
  }
}

bool is_hurt(const Game& game) { return game.run.hp < game.stats[Stat::MAX_HP] * HURT; }

bool wants(const Game& game, const ShopItem& item) {
  if (item.use == ShopItem::BOOK) return worth_with(game, item.modifiers) > worth(game, game.stats) * 1.01;
  if (item.use == ShopItem::HEAL) return is_hurt(game);
  return item.xp > 0 || item.use == ShopItem::CHOICE || (item.wood > 0 && game.gains.economy[Currency::SILVER] > 300);
}

void shop(Game& game, Random& dice) {
  run_economy::upgrade(game);
  const auto& offers = game.gains.economy.offers;
  for (size_t i = 0; i < offers.size(); i++) if (offers[i].item && !offers[i].sold && wants(game, *offers[i].item)) run_economy::buy_offer(game, i);
  if (run_economy::reroll_cost(game) == 0) run_economy::reroll(game);
  for (size_t i = 0; i < game.gains.items.bag.size(); i++) {
    const ShopItem* item = game.gains.items.bag[i].item;
    if (item && (item->use != ShopItem::HEAL || is_hurt(game))) run_items::use(game, i);
  }
  if (!game.gains.items.swaps.empty()) run_items::choose_swap(game, size_t(dice.whole(0, 2)));
}

// What a card adds now, and what its set will: the fewer of its cards are missing, the more that counts.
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
  const int whole = int(field_card_data::all().sets[card.set].cards.size()), held = field_cards::held_of(game, card.set) + !field_cards::holds(game, one);
  return worth_with(game, gives) / worth(game, game.stats) - 1 + other + WHOLE_SET * std::pow(double(held) / whole, 2);
}

void draw(Game& game) {
  while (field_cards::open_draw(game)) {
    const FieldCards& cards = game.gains.cards;
    const auto of = [&](size_t one) { return worth_of(game, one); };
    const size_t wanted = cards.offers[best(cards.offers, of)];
    size_t goes = field_cards::NONE;
    if (field_cards::is_full(game)) {
      goes = cards.slots[best(cards.slots, [&](size_t one) { return 10 - of(one); })];
      if (of(goes) >= of(wanted)) {                    // none of them: others, or the next draw brings them
        if (!field_cards::refresh_draw(game)) field_cards::cancel_draw(game);
        continue;
      }
    }
    if (!field_cards::choose(game, wanted, goes)) return;
  }
}

void take_perk(Game& game) {
  if (!perks::open(game)) return;
  const size_t liked = best(game.gains.perks.offer, [&](const Perk* perk) {
    if (!perk->reward_modifiers.empty()) return 3.0;
    return perk->effect == Perk::ELITES ? 2.0 : perk->effect == Perk::BUFF ? 1.0 : 0.5;
  });
  if (!perks::choose(game, liked)) perks::choose(game, 0);
}

// Each level of wood is harder than the one before, so nobody who is sane takes more than one a minute.
bool call(Game& game, const Challenge& challenge, double wood_every = MINUTE) {
  const bool dares = challenge.charges > 0 && (challenge.id != "wood" || game.fight.challenges.wood_level <= game.run.elapsed / wood_every);
  return dares && game.run.hp > game.stats[Stat::MAX_HP] * SAFE && challenges::summon(game, challenge.id);
}

// ---- who takes anything: what a press can do ----

template <class List> size_t any_of(const List& all, Random& dice) { return size_t(dice.whole(0, int64_t(all.size()) - 1)); }

bool any_stat(Game& game, Random& dice) {
  const auto& offers = game.gains.level_up.offers;
  return !offers.empty() && level_up::choose(game, any_of(offers, dice));
}

bool any_upgrade(Game& game, Random&) { return run_economy::upgrade(game); }

template <size_t SKILL> bool any_skill(Game& game, Random&) { return casting::use(game, SKILL); }

bool any_offer(Game& game, Random& dice) { return dice.chance(TEMPTED) && run_economy::buy_offer(game, any_of(game.gains.economy.offers, dice)); }

bool any_item(Game& game, Random& dice) {
  if (!game.gains.items.swaps.empty()) return run_items::choose_swap(game, any_of(game.gains.items.swaps, dice));
  return dice.chance(TEMPTED) && run_items::use(game, any_of(game.gains.items.bag, dice));
}

bool any_card(Game& game, Random& dice) {
  if (!field_cards::open_draw(game)) return false;
  const FieldCards& cards = game.gains.cards;
  const size_t wanted = dice.pick(cards.offers);
  return field_cards::choose(game, wanted, field_cards::is_full(game) ? dice.pick(cards.slots) : field_cards::NONE);
}

bool any_perk(Game& game, Random& dice) {
  return perks::open(game) && (perks::choose(game, any_of(game.gains.perks.offer, dice)) || perks::choose(game, 0));
}

bool any_challenge(Game& game, Random& dice) {
  return dice.chance(TEMPTED) && call(game, dice.pick(game.fight.challenges.all));
}

using Press = bool (*)(Game& game, Random& dice);
constexpr Press PRESSES[] = {any_stat, any_upgrade, any_skill<0>, any_skill<1>, any_skill<2>, any_offer, any_item, any_card, any_perk, any_challenge};

}  // namespace

bool press(Game& game, Random& dice) {
  std::vector<Press> order(std::begin(PRESSES), std::end(PRESSES));
  dice.shuffle(order);
  return std::any_of(order.begin(), order.end(), [&](Press one) { return one(game, dice); });
}

void dare(Game& game, double wood_every) {
  for (const Challenge& challenge : game.fight.challenges.all) call(game, challenge, wood_every);
}

void make(Game& game, Taste taste, Random& dice) {
  if (taste == Taste::LEVELS) while (any_stat(game, dice) || any_upgrade(game, dice)) {}
  if (taste == Taste::ANY) while (press(game, dice)) {}
  if (taste != Taste::GOOD) return;
  choose_stats(game);
  shop(game, dice);
  draw(game);
  take_perk(game);
  dare(game, MINUTE);
}

}  // namespace run_choices
