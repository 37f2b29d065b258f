// How a mission runs: waves of monsters, each with a boss at its end, and stronger from minute to minute. And how a hunt does:
// one boss, and a clock.
#pragma once
#include "game/fight/enemies.h"

namespace waves {

void begin(Game& game);                             // the wave of game.run.wave_index, or the hunt
void advance_clock(Game& game, double seconds);     // when its time is over, the boss comes
void grow(Game& game, double seconds);              // after each full minute
void advance_hunt(Game& game, double seconds);      // when its time is over, the boss has won
void go_on(Game& game, double seconds);             // the boss has fallen: the next wave, or the end

// What is asked for beyond an ordinary monster.
struct Request {
  bool boss = false;
  Summoner summoner = Summoner::NOBODY;
  int wood_level = 0;
  bool of_crowd = false;        // one of those that keep coming: some of them spit
};
Enemy& spawn(Game& game, const Request& request = {});

}  // namespace waves
