// After a mission that is won the player may stay: the same fight goes on without end, or they go home.
#pragma once

class Game;

namespace run_modes_page {

void open(Game& game);

}  // namespace run_modes_page
