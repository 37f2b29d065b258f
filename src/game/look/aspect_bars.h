// Covers what the fitted picture of the game leaves free in the window: above and below, or left and right.
#pragma once

class Item;
class Pages;

namespace aspect_bars {
inline constexpr const char* NAME = "AspectBars";
void ensure(Pages& game);   // beside the game, once
// As long as this scene is there: it goes on by itself so far to the left and right of the canvas; and `high`, also above and below.
void leave_to(Item& scene, float beside, bool high = false);
}
