// Who shall defend the wall? The page before every run: the player's heroes on a wheel, what the card in the middle can do, and
// "Next". The same choice is made by dragging a card onto the "+" on the wall.
#pragma once
#include <string>

class Game;

namespace defender_page {

void open(Game& game);                                 // opened as "defenders"; nothing while a run is on
void choose(Game& game, const std::string& hero);      // one of the player's own is ready to defend the wall
void confirm(Game& game);                              // whoever was chosen looks over what is worn, and goes there

}  // namespace defender_page
