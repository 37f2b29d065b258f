// The hero's stats in words: what the controls below the battlefield and the stats page write.
#pragma once
#include <string>
#include "game/rules/stat_ledger.h"

class Game;

namespace hero_numbers {

std::string value(const Game& game, Stat stat);         // "12.5%", "318"

// What they have by themselves, and what percentages add to it: "1,234" and "+56 ×3". No bonus: an empty one.
struct Parts { std::string value, bonus; };
Parts parts(const Game& game, Stat stat);

}  // namespace hero_numbers
