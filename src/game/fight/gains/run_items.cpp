#include "game/fight/gains/run_items.h"
#include <algorithm>
#include <cmath>
#include "game/fight/battle.h"
#include "game/fight/gains/run_gains.h"
#include "game/fight/hero_stats.h"
#include "game/fight/show.h"
#include "game/hub/game.h"

namespace run_items {
namespace {

constexpr size_t SWAPS = 3;
constexpr int MOST_SWEETS = 3;
constexpr double SWAPPED = 0.15;

const ShopItem* candy() { return run_shop::find("tri_candy"); }

// The potion with which skills come back faster.
const ShopItem* hurrying() {
  for (const ShopItem& item : run_shop::items()) {
    if (item.use != ShopItem::TIMED) continue;
    for (const Modifier& one : item.modifiers) if (one.stat == Stat::COOLDOWN_REDUCE) return &item;
  }
  return nullptr;
}

// What all of them add now, or all but one potion.
Modifiers modifiers(const RunItems& items, const ShopItem* without = nullptr) {
  Modifiers all = items.books;
  append(all, items.sweets);
  for (const ShopItem& item : run_shop::items()) if (item.use == ShopItem::TIMED && &item != without && items.works[item.place] > 0) append(all, item.modifiers);
  return all;
}

void refresh(Game& game) {
  const RunItems& items = game.gains.items;
  game.stat_ledger.set_source("run_items", modifiers(items));
  hero_stats::rebuild(game);
}

int held(const RunItems& items, const ShopItem& item) {
  for (const RunItems::Place& place : items.bag) if (place.item == &item) return place.count;
  return 0;
}

bool heal(Game& game, const ShopItem& potion) {
  RunItems& items = game.gains.items;
  const double most = game.stats[Stat::MAX_HP];
  if (items.rests[potion.place] > 0 || game.run.hp >= most) return false;
  game.run.hp = std::min(most, game.run.hp + most * potion.value);
  items.works[potion.place] = potion.seconds;
  items.rests[potion.place] = potion.rest;
  return true;
}

bool open_candy(Game& game) {
  RunItems& items = game.gains.items;
  if (!items.swaps.empty() || items.sweets_eaten >= most_sweets()) return false;
  constexpr Stat STR = Stat::STR, DEX = Stat::DEX, INT = Stat::INT;
  items.swaps = {{STR, DEX}, {STR, INT}, {DEX, STR}, {DEX, INT}, {INT, STR}, {INT, DEX}};
  game.rng.shuffle(items.swaps);
  items.swaps.resize(SWAPS);
  items.sweets_eaten++;
  return true;
}

bool apply(Game& game, const ShopItem& item) {
  switch (item.use) {
    case ShopItem::TIMED: game.gains.items.works[item.place] += item.seconds; return true;
    case ShopItem::HEAL: return heal(game, item);
    case ShopItem::CHOICE: return field_cards::give_free_draw(game);
    case ShopItem::CANDY: return open_candy(game);
    case ShopItem::STORE: return field_cards::store_any(game);
    case ShopItem::AT_ONCE:
    case ShopItem::BOOK: return false;
  }
  return false;
}

}  // namespace

void reset(Game& game) {
  game.gains.items = {};
  game.gains.items.works.assign(run_shop::items().size(), 0);
  game.gains.items.rests.assign(run_shop::items().size(), 0);
}

void advance(Game& game, double seconds) {
  RunItems& items = game.gains.items;
  const double most = game.stats[Stat::MAX_HP];
  bool ended = false;
  for (const ShopItem& item : run_shop::items()) {
    items.rests[item.place] = std::max(0.0, items.rests[item.place] - seconds);
    double& left = items.works[item.place];
    if (left <= 0) continue;
    if (item.later > 0) game.run.hp = std::min(most, game.run.hp + most * item.later / std::max(0.001, item.seconds) * std::min(seconds, left));
    left = std::max(0.0, left - seconds);
    ended |= left <= 0;
  }
  if (ended) refresh(game);
}

bool can_add(const Game& game, const ShopItem& item) {
  const auto& bag = game.gains.items.bag;
  return std::any_of(bag.begin(), bag.end(), [&](const RunItems::Place& place) { return !place.item || place.item == &item; });
}

bool add(Game& game, const ShopItem& item) {
  RunItems::Place* free = nullptr;
  for (RunItems::Place& place : game.gains.items.bag) {
    if (place.item == &item) {
      place.count++;
      return true;
    }
    if (!place.item && !free) free = &place;
  }
  if (free) *free = {&item, 1};
  return free;
}

// Books for the same stat add up to one bonus.
void add_book(Game& game, const ShopItem& book) {
  RunItems& items = game.gains.items;
  auto known = std::find_if(items.read.begin(), items.read.end(), [&](const RunItems::Read& one) { return one.book == &book; });
  if (known == items.read.end()) items.read.push_back({&book, 1});
  else known->count++;
  for (const Modifier& modifier : book.modifiers) {
    auto same = std::find_if(items.books.begin(), items.books.end(), [&](const Modifier& one) { return one.stat == modifier.stat && one.operation == modifier.operation; });
    if (same == items.books.end()) items.books.push_back(modifier);
    else same->value += modifier.value;
  }
  refresh(game);
}

bool use(Game& game, size_t place) {
  RunItems& items = game.gains.items;
  if (!battle::in_reach(game) || !battle::on(game) || place >= items.bag.size() || !items.bag[place].item) return false;
  const ShopItem& item = *items.bag[place].item;
  if (!apply(game, item)) return false;
  if (--items.bag[place].count <= 0) items.bag[place] = {};
  refresh(game);
  return true;
}

bool move(Game& game, size_t from, size_t to) {
  auto& bag = game.gains.items.bag;
  if (!battle::on(game) || from == to || from >= bag.size() || to >= bag.size() || !bag[from].item) return false;
  std::swap(bag[from], bag[to]);
  show::sound(game, "equip");
  return true;
}

double works(const Game& game, const ShopItem& item) { return game.gains.items.works[item.place]; }
double rests(const Game& game, const ShopItem& item) { return game.gains.items.rests[item.place]; }

// Skills come back the faster, the less waiting is left to them. When the potion runs out on the way, each part of the time
// counts as it was.
double waited(const Game& game, double seconds) {
  const auto pace = [](const Stats& stats) { return 1 / std::max(0.001, 1 - stats[Stat::COOLDOWN_REDUCE]); };
  const ShopItem* potion = hurrying();
  const double hurried = potion ? works(game, *potion) : 0;
  if (hurried <= 0 || hurried >= seconds) return seconds * pace(game.stats);
  StatLedger without = game.stat_ledger;
  without.set_source("run_items", modifiers(game.gains.items, potion));
  return hurried * pace(game.stats) + (seconds - hurried) * pace(without.values());
}

int most_sweets() { return candy() && candy()->most_uses ? candy()->most_uses : MOST_SWEETS; }
bool can_buy_candy(const Game& game) { return candy() && game.gains.items.sweets_eaten + held(game.gains.items, *candy()) < most_sweets(); }

int64_t points(const Game& game, const RunItems::Swap& swap) {
  const double share = candy() && candy()->value > 0 ? candy()->value : SWAPPED;
  return std::max<int64_t>(0, std::llround(game.stat_ledger.attribute_parts(swap.from).base * share));
}

bool choose_swap(Game& game, size_t which) {
  RunItems& items = game.gains.items;
  if (which >= items.swaps.size()) return false;
  const RunItems::Swap swap = items.swaps[which];
  const double moved = double(points(game, swap));
  items.sweets.push_back({swap.from, Modifier::FLAT, -moved});
  items.sweets.push_back({swap.to, Modifier::FLAT, moved});
  items.swaps.clear();
  refresh(game);
  return true;
}

}  // namespace run_items
