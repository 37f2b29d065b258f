// A mission that is won can go on: the same field and hero, no more waves, a boss every few seconds. Each kill gives a little
// (rules/endless_loot.h) and now and then a monster's card; run/endless_gains.h sees to it that the player gets them.
#pragma once

class Game;
struct Enemy;

namespace endless_run {

bool offered(const Game& game);                 // after the mission and its damage test
void begin(Game& game);                         // nothing when it isn't
void killed(Game& game, const Enemy& enemy);

}  // namespace endless_run
