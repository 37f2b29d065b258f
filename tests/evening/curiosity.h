// Somebody who wants to know what everything does. They press what they have pressed least, go back when bored, read hover cards,
// press twice, and never sit still; so in a few minutes they have been everywhere.
#pragma once
#include <map>
#include <string>
#include "evening/player.h"

class Curiosity {
 public:
  explicit Curiosity(Player& player) : player_(player), hand_(player.hand) {}

  void explore(int steps);
  struct Presses { int times = 0; bool changed = false; };
  std::map<std::string, Presses> pressed;   // by page and kind of thing

 private:
  void step();
  void press_something(const std::vector<Hand::Thing>& things);
  std::string page() const;
  std::string all_there_is() const;

  Player& player_;
  Hand& hand_;
};
