// What the player can pay with, on a sheet of its own.
#pragma once

class Game;

namespace currency_view {

void open(Game& game);           // all currencies, from the camp
void show_currency(Game& game);  // the four that matter in a run; a fight goes on beneath

}  // namespace currency_view
