// Covers what the fitted picture of the game leaves free in the window: above and below, or left and right.
#pragma once

class Pages;

namespace aspect_bars {
inline constexpr const char* NAME = "AspectBars";
void ensure(Pages& game);   // beside the game, once
}
