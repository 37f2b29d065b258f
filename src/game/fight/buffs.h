// What works on the hero in a run: food, skills that go on, cards, potions, books and perks; how long each still does, and
// in words what.
#pragma once
#include <cstdint>
#include <string>
#include <vector>
#include "base/locale.h"

class Game;

struct Buff {
  enum Kind : uint8_t { FOOD, SKILL, HASTE, CARDS, POTION, BOOK, PERK };
  Kind kind = FOOD;
  size_t which = 0;             // skill, potion, book or perk
  double seconds = 0, left = 0;  // of one that wears off; else 0
  int shots = 0, count = 0;     // attacks that it still lasts for; how often it works
  bool same_as(const Buff& other) const { return kind == other.kind && which == other.which; }
};

namespace buffs {

void list(const Game& game, std::vector<Buff>& all);  // in the order in which they are shown; none outside a fight
Text title(const Game& game, const Buff& buff);
std::string icon(const Game& game, const Buff& buff);
std::string description(const Game& game, const Buff& buff);  // in the player's language, a line for each effect

}  // namespace buffs
