// The light in which a rare card stands: a halo in its colour and small stars from SR on, more of both for the highest tier.
// Common cards have none, so it keeps its meaning.
#pragma once
#include <string_view>
#include "engine/canvas/canvas.h"

bool card_shines(std::string_view tier);
Color card_glow(std::string_view tier);  // its colour; none where no light is
void card_light(Canvas& canvas, Rect card, std::string_view tier, double strength = 1);  // to be drawn beneath the card
