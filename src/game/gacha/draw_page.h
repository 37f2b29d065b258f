// GACHA, where tickets become hero cards: the heroes that a draw can give, the machine, and the two buttons. Opened by others as
// "gacha".
#pragma once
#include "base/task.h"

class Game;

namespace draw_page {

void open(Game& game);

int most(const Game& game);                     // how many cards the tickets pay for at once, 10 at most
// What it brings is saved before anything of it is shown. Signed in, the press that calls it runs again with the answer.
Task draw(Game& game, int count);

}  // namespace draw_page
