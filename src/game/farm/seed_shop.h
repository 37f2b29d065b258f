// Seeds for Gold, each crop a bag in its own colour; and the sprinkler that waters for good.
#pragma once
#include <cstdint>

class Game;

namespace seed_shop {

void open(Game& game);
int64_t most(const Game& game, const char* crop);      // that can be paid and kept

}  // namespace seed_shop
