// How the numbers of hits are written: plain ones in cream, those that matter larger, golden and on a burst.
#pragma once
#include <span>
#include "game/fight/spectacle.h"

class Canvas;

namespace hit_numbers {

void draw(Canvas& canvas, std::span<const HitNumber> numbers);

}  // namespace hit_numbers
