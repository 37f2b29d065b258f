// What a player has open over the field when a boss comes into the picture stands aside while it strides in, and is back by itself:
// nothing is chosen, lost or paid meanwhile. Whatever they open after that has their attention already, and stays.
#pragma once

class Game;

class StepsAside {
 public:
  bool now(const Game& game, bool open);               // asked in each frame

 private:
  bool aside_ = false, strode_ = false;
};
