// A level gained in a run lets the player choose one of three stats. Rarer offers give more; a few special ones come seldom, and only
// so often.
#pragma once
#include <array>
#include <string>
#include <vector>
#include "base/color.h"
#include "base/locale.h"
#include "game/rules/stat_ledger.h"

class Game;
class Random;

struct StatRarity { std::string id; double weight; Color color; };

struct LevelUp {
  struct Offer { Stat stat; const StatRarity* rarity; double amount; };
  std::vector<int> waiting;                     // levels whose choice is still to come
  int level = 0;                                // of those that are on offer
  std::vector<Offer> offers;                    // none: nothing is to be chosen
  std::array<int, STAT_COUNT> taken{};          // how often
};

namespace level_up {

void reached(Game& game, int level);
bool choose(Game& game, size_t offer);
Text caption(const LevelUp::Offer& offer);  // "STR : +12", "Critical Chance % : +1.5%"

// ---- any stat, offered or not ----
bool suits_hero(const Game& game, Stat stat);                 // a beam hits no head, and is never loaded again
const StatRarity& roll_rarity(Stat stat, Random& random);     // special ones always have their own
double roll_amount(Stat stat, int level, const StatRarity& rarity, Random& random);  // points, or a fraction: 0.03 is 3%
void add_to(StatLedger& ledger, Stat stat, double amount);    // what taking it adds
void take(Game& game, Stat stat, double amount);              // for the rest of the run

}  // namespace level_up
