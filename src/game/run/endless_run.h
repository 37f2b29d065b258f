// A mission that is won can go on: the same field and hero, no more waves, a boss every few seconds. Each kill gives a little
// (rules/endless_loot.h) and now and then a monster's card, which is the player's at once.
#pragma once
#include <string>

class Game;
struct Enemy;

namespace endless_run {

bool offered(const Game& game);                 // after the mission and its damage test
void begin(Game& game);                         // nothing when it isn't
void killed(Game& game, const Enemy& enemy);
void claim(Game& game);                         // what its kills gave, as far as that goes now

}  // namespace endless_run
