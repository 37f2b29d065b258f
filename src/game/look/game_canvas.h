// The canvas that everything of the game is laid out on: 1280 × 720 units that always fit into the window, in its middle.
// The game, the layers above it and whatever must stand where they stand ask here.
#pragma once
#include "engine/tree/tree.h"

namespace game_canvas {

inline constexpr Vec2 SIZE{1280, 720};

Rect in_window(const Tree& tree);           // what it covers of the window, in pixels
float unit(const Tree& tree);               // how many pixels one of its units is
float print(const Tree& tree);              // and how many points: what is written on it is read that large
bool is_small(const Tree& tree);            // as on a phone: what is written for a desktop can hardly be read
void fit(Item& canvas, const Tree& tree);   // now; for a child of the root or of a layer
void keep_fitted(Item& canvas, Tree& tree); // and whenever the window changes

}  // namespace game_canvas
