// Seeds for Gold, each crop a bag in its own colour; the sprinkler that waters for good; and what the produce is worth.
#pragma once
#include <cstdint>
#include <string>

class Game;

namespace seed_shop {

void open(Game& game, bool sells = false);
void open_purchase(Game& game, const std::string& crop);  // how many of these? It leads back to the shop
int64_t most(const Game& game, const std::string& crop);  // that can be paid and kept

}  // namespace seed_shop
