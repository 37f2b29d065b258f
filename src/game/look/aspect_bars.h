// Covers what the fitted picture of the game leaves free in the window: above and below, or left and right.
#pragma once

class Game;

namespace aspect_bars {
inline constexpr const char* NAME = "AspectBars";
void ensure(Game& game);   // beside the game, once
}
