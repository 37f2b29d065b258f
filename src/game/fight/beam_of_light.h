// The beam that a staff holds on its target: a bright core, two strands that wind around it, small diamonds that run along, a ring
// where it begins and splinters where it ends. All of that moves with the clock alone.
#pragma once
#include "base/geometry.h"

class Canvas;

namespace beam_of_light {

void draw(Canvas& canvas, Vec2 from, Vec2 to, double clock, double strength = 1);
void draw_thread(Canvas& canvas, Vec2 from, Vec2 to, double strength);  // a thin one, of a moment

}  // namespace beam_of_light
