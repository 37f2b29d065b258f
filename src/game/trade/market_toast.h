// "+90 Market Cash": something was sold on the market. The server adds the money whenever it likes, so whoever shows Cash asks
// here now and then whether there is more than before.
#pragma once

class Game;

namespace market_toast {

void check(Game& game);                   // the first look at a player says nothing

}  // namespace market_toast
