// The bag of a run: potions, vouchers and sweets from its shop, in six places; and the books that were read. All of it ends with
// the run.
#pragma once
#include <array>
#include "game/fight/gains/run_shop.h"

class Game;

struct RunItems {
  struct Place { const ShopItem* item = nullptr; int count = 0; };
  struct Read { const ShopItem* book; int count; };
  struct Swap { Stat from, to; };               // a part of one attribute becomes another

  std::array<Place, 6> bag;
  std::vector<double> works, rests;             // seconds left, by the item's place in the shop
  std::vector<Read> read;
  Modifiers books, sweets;
  int sweets_eaten = 0;
  std::vector<Swap> swaps;                      // to choose from, while a sweet waits
};

namespace run_items {

void reset(Game& game);
void advance(Game& game, double seconds);       // potions work and wear off

bool can_add(const Game& game, const ShopItem& item);
bool add(Game& game, const ShopItem& item);    // false: the bag is full
void add_book(Game& game, const ShopItem& book);
bool use(Game& game, size_t place);             // false: it stays in the bag
bool move(Game& game, size_t from, size_t to);  // or the two change places
double works(const Game& game, const ShopItem& item);
double rests(const Game& game, const ShopItem& item);
double waited(const Game& game, double seconds);  // how much of their waiting the hero's skills get done in this time

// ---- sweets: one of three swaps ----
bool can_buy_candy(const Game& game);
int most_sweets();
int64_t points(const Game& game, const RunItems::Swap& swap);
bool choose_swap(Game& game, size_t which);

}  // namespace run_items
