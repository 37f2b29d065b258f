// "My Cash": how much of it was topped up and how much was earned on the market. A small card over whatever is open.
#pragma once

class Game;

namespace wallet {

void open(Game& game);                    // in place of one that is open

}  // namespace wallet
