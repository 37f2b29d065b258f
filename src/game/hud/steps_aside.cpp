#include "game/hud/steps_aside.h"
#include "game/fight/fight.h"
#include "game/fight/spectacle.h"
#include "game/hub/game.h"

bool StepsAside::now(const Game& game, bool open) {
  constexpr double LASTS = 2;                          // seconds: its stride, and the height of its gesture
  const Spectacle* seen = game.fight.spectacle;
  const bool strides = seen && seen->entrance.on() && seen->entrance.age < LASTS;
  if (strides && !std::exchange(strode_, strides)) aside_ = open;
  strode_ = strides;
  return aside_ = aside_ && strides;
}
