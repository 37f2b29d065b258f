// Somebody who looks over a player's shoulder, at a real window: how long each frame took, and how much memory the game has.
#pragma once
#include <string>
#include "evening/player.h"

class Watch {
 public:
  explicit Watch(Player& player);           // from now on, until the device is off; `shown()` is false where no window can be opened
  bool shown() const { return shown_; }
  void tell() const;                        // how many frames were drawn, and how many of them took long

  static int megabytes();                   // that the program has now

 private:
  void frame(double seconds);
  void each_minute();
  std::string now() const;                  // on the player's clock, and what they are doing

  Player& player_;
  bool shown_ = false;
  int frames_ = 0, drawn_ = 0, long_ = 0, too_long_ = 0, own_too_long_ = 0, minute_ = 0;
  double longest_ = 0, longest_own_ = 0, began_ = 0;
};
