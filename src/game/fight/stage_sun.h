// The sun in a stage's picture, or its moon. While the world around it darkens it shines on: else a grey disc would stand in the sky.
#pragma once
#include "base/color.h"
#include "base/geometry.h"

class Canvas;
class Image;
class Picture;

struct StageSun {
  Vec2 at;                      // on the canvas of 1280 × 720
  float radius = 0;             // none where there is none

  static StageSun in(const Image& backdrop);
  void draw(Canvas& canvas, const Picture& backdrop, Color tint) const;  // with which the backdrop is darkened now
};
