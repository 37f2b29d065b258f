// Whose work is inside the game: everybody's whose pictures, fonts, sounds or program parts it builds on, as their licences ask. It
// opens as the place "credits".
#pragma once

class Game;

namespace credits_page {

void open(Game& game);

}  // namespace credits_page
