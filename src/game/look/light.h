// Light on pages and pictures: rays of sun behind what is celebrated, soft spots under and behind things, small stars.
#pragma once
#include "engine/controls/panel.h"

struct Sunlight {
  float count = 18, reach = 400, width = 0.5f;  // how many rays, how far, and how wide as a share of the gap between them
  float prism = 0;                              // 0: in the given ink, 1: in all hues
  float turn = 0.12f;                           // how fast, negative the other way round
  bool in_motion = false;                       // what they shine on is drawn with every frame anyway
};
// Rays from `heart`, a point of the area, soft at every size and slowly turning.
ColorArea& sunlight(Node& parent, Rect at, Vec2 heart, Color ink, const Sunlight& look = {}, Blend blend = Blend::ADD);

// For drawings. A spot of light or shade runs out toward its edge, `reach` away from its middle.
void soft_spot(Canvas& canvas, Vec2 middle, Vec2 reach, Color color);
// The same from a picture: for drawings that have hundreds of them and change with every frame.
void soft_dot(Canvas& canvas, Vec2 middle, Vec2 reach, Color color);
void star(Canvas& canvas, Vec2 middle, double size, Color ink = WHITE);
