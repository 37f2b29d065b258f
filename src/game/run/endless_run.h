// A mission that is won can go on: the same field and hero, no more waves, a boss every few seconds. Each kill gives a little
// (rules/endless_loot.h) and now and then a monster's card, which is the player's at once.
#pragma once
#include <string>

class Game;
class Value;
struct Enemy;

namespace endless_run {

bool offered(const Game& game);                 // after the mission and its damage test
void begin(Game& game);                         // nothing when it isn't
void killed(Game& game, const Enemy& enemy);

// ---- what it gave and the player's record does not hold yet ----
void claim(Game& game);                         // as far as that goes now
void take_up(Game& game, const Value& note);    // what was written down before the game ended
void refused(Game& game, const std::string& monster, const std::string& tier);  // a card that the server will never give

}  // namespace endless_run
