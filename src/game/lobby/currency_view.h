// What the player can pay with, on a sheet of its own.
#pragma once
#include <cstdint>
#include <string_view>

class Game;

namespace currency_view {

int64_t amount_of(const Game& game, std::string_view id);  // "coins"; of "diamonds" all Cash, however it was earned
void open(Game& game);           // all currencies, from the camp
void show_currency(Game& game);  // the four that matter in a run; a fight goes on beneath

}  // namespace currency_view
