// A painted picture in a rounded window: heads of pages, stages, halls. It can make room for words, by a darker foot, by
// dusk from the left, or by running out into the paper there.
//
//   painted_window(body, {506, 144, 564, 104}, file, {0.74, 0.92}, {.zoom = 1.2f, .dusk = 0.9f});
#pragma once
#include <string>
#include "engine/controls/panel.h"

struct PaintedLook {
  float radius = 14, rim = 0.9f;        // how white its rim is
  float zoom = 1;                       // how much closer than to fill the window
  float colour = 1, light = 1;          // saturation and brightness of the picture
  float foot = 0, dusk = 0;             // darkness at its lower edge, and from the left, for light words
  float from = 0, to = 0;               // it appears between these shares of its width, out of the paper; 0: it is all there
};

// `focus`: which part of the picture is kept where it is cut, as fractions of what is left over.
PictureArea& painted_window(Node& parent, Rect at, const std::string& file, Vec2 focus = {0.5, 0.5}, const PaintedLook& look = {});
PictureArea& painted_window(Node& parent, Rect at, const Picture& whole, Vec2 focus, const PaintedLook& look);
