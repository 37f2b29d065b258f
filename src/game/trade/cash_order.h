// An order to the server's shop. Until it is answered nobody knows whether it was paid, so its number is on the disk before it
// is sent: given again, also after the game has ended in the middle of it, it is the same order, and is paid once.
#pragma once
#include <cstdint>
#include <string>

class Game;

class CashOrder {
 public:
  CashOrder(const Game& game, const std::string& offer, int64_t count);
  std::string number;
  void answered() const;                  // the same things are another order from now on
  bool waits() const;                     // nobody has answered it yet

 private:
  std::string file_, what_;
};
