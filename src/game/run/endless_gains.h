// What kills of an endless run give, on its way into the player's record: a card is theirs at once, the rest is claimed by and by.
// What the record does not hold yet waits in game.purse.
#pragma once
#include <string>

class Game;
class Value;
struct Enemy;

namespace endless_gains {

void take(Game& game, const Enemy& fallen, const std::string& card);  // its tier; empty: they gave none
void claim(Game& game);                         // as far as that goes now
void take_up(Game& game, const Value& note);    // what was written down before the game ended
void refused(Game& game, const std::string& monster, const std::string& tier);  // a card that the server will never give

}  // namespace endless_gains
