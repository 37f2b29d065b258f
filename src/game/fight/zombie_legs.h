// Plain zombies walk on legs of their own, so that no foot slides: a foot stands still on the ground while the body moves on over
// it, then swings forward. Where the legs are follows from how far the zombie has come, and nothing else.
//
// They are drawn from one sheet with a body, a near leg and a far leg for each of three zombies. Units are those of a zombie 94
// high, counted from the ground beneath it; it walks to the left.
#pragma once
#include <array>
#include <string_view>
#include "base/color.h"
#include "base/geometry.h"

class Canvas;

namespace zombie_legs {

constexpr int NONE = -1;
int kind_of(std::string_view sheet);           // "…/zombie_b.webp": 1; NONE: it has no legs to walk on

struct Leg { Vec2 hip, knee, ankle, sole; };   // the sole is 0 high while it stands
using Legs = std::array<Leg, 2>;               // the near one, the far one
Legs after(double way);                        // in units
Vec2 knee(Vec2 hip, Vec2 ankle);               // it bends to where the zombie walks

float scale(float zombie_height);              // pixels for one unit
void draw(Canvas& canvas, int kind, const Legs& legs, float scale, Color tint);  // about its feet

}  // namespace zombie_legs
