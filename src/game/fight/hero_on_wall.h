// The hero in the nest: which of their clips shows follows from what they are doing (Pose), the weapon and the clock. Nothing in
// the fight waits for it.
#pragma once
#include <string>
#include "engine/canvas/picture.h"
#include "engine/tree/item.h"

class Game;

class HeroOnWall : public Item {
 public:
  explicit HeroOnWall(Game& game);

 protected:
  void draw(Canvas& canvas) override;
  void update(double seconds) override;

 private:
  void dress();                 // as the hero who is active now
  Picture frame() const;
  Game& game_;
  std::string hero_;
  Picture still_, shown_;
  Vec2 size_, seat_;
};
