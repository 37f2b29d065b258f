// The fight as it is seen. It owns nothing of it: every frame it reads the same lists that the step walks, so a fight looks the
// same whether it was watched from its beginning or joined in its middle. While one of these is there, the fight tells it what
// else there is to see and hear (show.h).
//
// From back to front: the map's ground, what lies on it, the hero in the nest, monsters by how near they stand, shots and sparks,
// numbers. Each of these planes is one item with one drawing; there is no node for an enemy or a bullet.
#pragma once
#include <vector>
#include "engine/canvas/animation.h"
#include "game/fight/spectacle.h"

class HeroOnWall;

class Battlefield : public Item {
 public:
  explicit Battlefield(Game& game);

 protected:
  void enter() override;
  void leave() override;
  void update(double seconds) override;

 private:
  // A breed's pictures, found once.
  struct Look {
    const Breed* breed;
    FrameSetPtr frames;
    const FrameClip *clips[MOVES.size()], *shadows[MOVES.size()];
    Vec2 corner;                // of a frame, from the feet
    float scale;
    Rect shadow;                // of its frames, from the feet
  };
  struct Figure {
    Vec2 at;
    const Breed* breed;
    const Enemy* enemy;           // or one who has fallen
    const Fallen* fallen;
    double seen() const;
    const Picture* frame(const FrameClip* const* clips) const;
  };

  void build_ground();
  Item& plane(int z, void (Battlefield::*draw)(Canvas&));
  const Look& look_of(const Breed& breed);

  void draw_ground(Canvas& canvas);
  void draw_figures(Canvas& canvas);
  void draw_near_figures(Canvas& canvas);
  void draw_air(Canvas& canvas);
  void draw_numbers(Canvas& canvas);
  void draw_shadow(Canvas& canvas, const Figure& figure);
  void draw_figure(Canvas& canvas, const Figure& figure);
  void draw_kinds(Canvas& canvas, Depth depth);

  Game& game_;
  Spectacle spectacle_;
  std::vector<Look> looks_;
  std::vector<Figure> figures_;  // sorted by how near they stand
  std::vector<Item*> planes_;
};
