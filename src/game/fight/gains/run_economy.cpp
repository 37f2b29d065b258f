#include "game/fight/gains/run_economy.h"
#include "base/module_state.h"
#include "base/package.h"
#include "base/format.h"
#include "game/fight/battle.h"
#include "game/fight/fight.h"
#include "game/fight/gains/levels.h"
#include "game/fight/gains/run_gains.h"
#include "game/fight/hero_stats.h"
#include "game/fight/show.h"
#include "game/hub/game.h"

double RunEconomy::at_once(Currency currency) const {
  double all = 0;
  for (Income from : {Income::KILLS, Income::SHOP, Income::CHALLENGE}) all += earned[size_t(from)][size_t(currency)].value_or(0);
  return all;
}

namespace run_economy {
namespace {

constexpr double NEARLY_WHOLE = 1e-6;
constexpr int REROLL_STEP = 100;
constexpr Vec2 OVER_HEAD{-60, -120};
const std::string NAMES[] = {"silver", "blood", "wood"};

// The numbers of data/run_economy.json that a fight asks for in every step.
struct Rules {
  double starting_wood, wood_each_second, blood_each_kill, silver_chance;
  int silver_least, silver_most;
  int upgrade_cost, upgrade_step, most_upgrades;
  Upgrade first_upgrade, upgrade_growth;
};
const Rules& rules() {
  static ReadOnce<Rules> all([] {
    const Value data = package::document("data/run_economy.json"), &up = data["upgrade"];
    return Rules{data["starting_wood"].real(), data["wood_per_second"].real(), data["blood_per_kill"].real(), data["silver_drop_chance"].real(),
                 int(data["silver_min"].whole()), int(data["silver_max"].whole()),
                 int(up["blood_base"].whole()), int(up["blood_step"].whole()), int(up["max_level"].whole()),
                 {up["atk_base"].real(), up["def_base"].real()}, {up["atk_growth"].real(), up["def_growth"].real()}};
  });
  return *all;
}

bool open(const Game& game) { return battle::on(game) && !game.run.endless; }

void roll_shop(Game& game) {
  RunEconomy& economy = game.gains.economy;
  static std::vector<const ShopItem*> goods;  // its room is kept
  goods.clear();
  for (const ShopItem& item : run_shop::items()) if (economy.has_wood || !item.wood) goods.push_back(&item);
  economy.offers = {};
  if (goods.empty()) return;
  game.rng.shuffle(goods);
  const size_t kinds = goods.size();
  while (goods.size() < economy.offers.size()) goods.push_back(goods[size_t(game.rng.whole(0, int64_t(kinds) - 1))]);
  goods.resize(economy.offers.size());
  game.rng.shuffle(goods);                             // what was added lies anywhere among them
  for (size_t i = 0; i < economy.offers.size(); i++) economy.offers[i].item = goods[i];
}

// Pays out whole pieces and keeps the rest.
double whole_part(double& rest, double more, double tolerance = 0) {
  rest += more;
  const double paid = std::floor(rest + tolerance);
  rest -= paid;
  return paid;
}

int wood_in(const RunEconomy& economy, const ShopItem& item) {
  if (item.wood_most <= 0) return item.wood;
  Random dice(uint64_t(std::llround(economy.clock * 1000)) * 31 + uint64_t(economy[Currency::SILVER]) * 7 + uint64_t(economy.rerolls));  // no roll of the fight's
  return int(dice.whole(item.wood_least, std::max(item.wood_least, item.wood_most)));
}

bool has_room(const Game& game, const ShopItem& item) { return !item.in_bag() || run_items::can_add(game, item); }

}  // namespace

const std::string& name_of(Currency currency) { return NAMES[size_t(currency)]; }

void reset(Game& game) {
  RunEconomy& economy = game.gains.economy = {};
  economy.has_wood = !game.kind.boss_mode;
  economy.refreshes_in = REFRESH_SECONDS;
  economy.held[size_t(Currency::WOOD)] = economy.has_wood ? rules().starting_wood : 0;
  if (economy[Currency::WOOD] > 0) note(game, "starting_resources", dict_of("wood", economy[Currency::WOOD]));
  roll_shop(game);
}

void advance(Game& game, double seconds) {
  if (game.run.endless) return;
  RunEconomy& economy = game.gains.economy;
  economy.clock += seconds;
  const double stats[] = {game.stats[Stat::SILVER_RATE], game.stats[Stat::BLOOD_RATE]};
  for (Currency coin : {Currency::SILVER, Currency::BLOOD}) {
    const size_t i = size_t(coin);
    const double paid = whole_part(economy.card_rest[i], seconds * (economy.card_rates[i] + stats[i]), NEARLY_WHOLE);
    if (paid > 0) gain(game, coin, paid, Income::CARDS);
  }
  if (economy.has_wood) {
    gain(game, Currency::WOOD, seconds * rules().wood_each_second * (1 + game.stats[Stat::WOOD_INCOME]), Income::PASSIVE);
    const double from_cards = seconds * economy.card_rates[size_t(Currency::WOOD)];
    if (from_cards > 0) gain(game, Currency::WOOD, from_cards, Income::CARDS);
  }
  economy.refreshes_in -= seconds;
  while (economy.refreshes_in <= 0) {
    economy.refreshes_in += REFRESH_SECONDS;
    economy.rerolls = 0;
    roll_shop(game);
  }
}

void reward_kill(Game& game) {
  RunEconomy& economy = game.gains.economy;
  gain(game, Currency::BLOOD, whole_part(economy.kill_rest[1], rules().blood_each_kill * (1 + game.stats[Stat::BLOOD_INCOME])), Income::KILLS);
  if (!game.rng.chance(rules().silver_chance)) return;
  const double dropped = double(game.rng.whole(rules().silver_least, rules().silver_most)) * (1 + game.stats[Stat::SILVER_INCOME]);
  gain(game, Currency::SILVER, whole_part(economy.kill_rest[0], dropped), Income::KILLS);
}

void gain(Game& game, Currency currency, double amount, Income from) {
  game.gains.economy.held[size_t(currency)] += amount;
  std::optional<double>& sum = game.gains.economy.earned[size_t(from)][size_t(currency)];
  sum = sum.value_or(0) + amount;
}

void note(Game& game, const char* reason, Value change, Value details) {
  RunEconomy& economy = game.gains.economy;
  const Value balance = dict_of("silver", int64_t(economy[Currency::SILVER]), "blood", int64_t(economy[Currency::BLOOD]), "wood", economy[Currency::WOOD]);
  economy.journal.push(dict_of("seconds", economy.clock, "reason", reason, "delta", std::move(change), "details", std::move(details), "balance", balance));
}

// ---- the shop ----

bool can_buy(const Game& game, std::string_view id) {
  const ShopItem* item = run_shop::find(id);
  const RunEconomy& economy = game.gains.economy;
  return item && (economy.has_wood || !item->wood) && economy[Currency::SILVER] >= item->silver;
}

std::optional<Purchase> buy(Game& game, std::string_view id) {
  if (!can_buy(game, id)) return std::nullopt;
  const ShopItem& item = *run_shop::find(id);
  RunEconomy& economy = game.gains.economy;
  economy.held[size_t(Currency::SILVER)] -= item.silver;
  const Purchase bought{item.xp, wood_in(economy, item)};
  if (bought.wood > 0) gain(game, Currency::WOOD, bought.wood, Income::SHOP);
  note(game, "shop_buy", dict_of("silver", -item.silver, "wood", bought.wood), dict_of("item", item.id));
  return bought;
}

bool is_used_up(const Game& game, const ShopItem& item) {
  if (item.use == ShopItem::CANDY) return !run_items::can_buy_candy(game);
  return item.xp && levels::all_reached(game);
}

bool can_buy_offer(const Game& game, size_t offer) {
  const RunEconomy& economy = game.gains.economy;
  if (!open(game) || offer >= economy.offers.size() || !economy.offers[offer].item || economy.offers[offer].sold) return false;
  const ShopItem& item = *economy.offers[offer].item;
  return can_buy(game, item.id) && !is_used_up(game, item) && has_room(game, item);
}

bool buy_offer(Game& game, size_t offer) {
  if (!battle::in_reach(game) || !can_buy_offer(game, offer)) return false;
  RunEconomy& economy = game.gains.economy;
  const ShopItem& item = *economy.offers[offer].item;
  const std::optional<Purchase> bought = buy(game, item.id);
  if (!bought) return false;
  economy.offers[offer].sold = true;
  if (bought->xp) {
    levels::gain_xp(game, bought->xp);
    economy.learned += game.run.last_xp_gain;
    show::words(game, game.fight.hero.muzzle + OVER_HEAD, fill(exact("+%d EXP"), game.run.last_xp_gain).shown(), WHITE);
  }
  if (item.in_bag()) run_items::add(game, item);
  if (item.use == ShopItem::BOOK) run_items::add_book(game, item);
  show::sound(game, "ui_shop_buy");
  return true;
}

int reroll_cost(const Game& game) { return REROLL_STEP * game.gains.economy.rerolls; }
bool can_reroll(const Game& game) { return open(game) && game.gains.economy[Currency::SILVER] >= reroll_cost(game); }

bool reroll(Game& game) {
  if (!battle::in_reach(game) || !can_reroll(game)) return false;
  const int cost = reroll_cost(game);
  game.gains.economy.held[size_t(Currency::SILVER)] -= cost;
  game.gains.economy.rerolls++;
  note(game, "shop_reroll", dict_of("silver", -cost));
  roll_shop(game);
  return true;
}

// ---- blood ----

Upgrade next_upgrade(const Game& game) {
  const int level = game.gains.economy.upgrades;
  return {rules().first_upgrade.attribute + level * rules().upgrade_growth.attribute, rules().first_upgrade.defense + level * rules().upgrade_growth.defense};
}

int upgrade_cost(const Game& game) { return rules().upgrade_cost + game.gains.economy.upgrades * rules().upgrade_step; }
bool is_fully_upgraded(const Game& game) { return game.gains.economy.upgrades >= rules().most_upgrades; }
bool can_upgrade(const Game& game) { return open(game) && !is_fully_upgraded(game) && game.gains.economy[Currency::BLOOD] >= upgrade_cost(game); }

bool upgrade(Game& game) {
  if (!battle::in_reach(game) || !can_upgrade(game)) return false;
  const Upgrade gained = next_upgrade(game);
  const int cost = upgrade_cost(game);
  RunEconomy& economy = game.gains.economy;
  economy.held[size_t(Currency::BLOOD)] -= cost;
  economy.upgrades++;
  note(game, "blood_upgrade", dict_of("blood", -cost), dict_of("level", economy.upgrades));
  for (Stat stat : {Stat::STR, Stat::DEX, Stat::INT}) game.stat_ledger.add_flat("equipment_upgrade", stat, gained.attribute);
  game.stat_ledger.add_flat("equipment_upgrade", Stat::DEF, gained.defense);
  hero_stats::rebuild(game);
  show::sound(game, "ui_gear_upgrade");
  return true;
}

}  // namespace run_economy
