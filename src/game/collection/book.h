// The collection book. Every hero card and monster card that the player ever had can be put in, and makes all heroes
// stronger for good; the card itself stays with its owner. The book's other tabs are pages of their own.
//
// Others open it as "collection", with {"category": "Monsters"}, or {"card": "monster_rat_ssr"} to turn to that card.
#pragma once
#include <string>

class Game;

namespace book {

struct Look {
  std::string category = "Cards", card = {};           // the chosen one: then its own category counts
  bool turn_to = false;                                // the list begins where it can be seen
};
void open(Game& game, const Look& look = {});

}  // namespace book
