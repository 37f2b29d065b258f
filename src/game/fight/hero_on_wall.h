// The hero in the nest: which of their clips shows follows from what they are doing (Pose), the weapon and the clock. Nothing in
// the fight waits for it.
#pragma once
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
  Picture frame() const;
  Game& game_;
  Picture still_, shown_;
  Vec2 size_, seat_;
};
