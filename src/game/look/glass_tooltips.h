// All tooltips: a card of glass that follows the pointer after a short rest, in the size that the player chose. Controls
// say what it shows with their tip, or build a card of their own (Control::build_tip).
#pragma once

class Game;

namespace glass_tooltips {

inline constexpr const char* NAME = "CanvasTips";
void install(Game& game);   // the game's styles, and the layer above its pages

}  // namespace glass_tooltips
