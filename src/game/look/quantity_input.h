// How many? A field for a whole number with minus, plus and Max.
#pragma once
#include <functional>
#include "engine/controls/field.h"
#include "game/look/pages.h"

namespace quantity_input {

// `changed` gets the number whenever it changes, and once now: 0 for anything that is not within 1 and the limit.
TextField& build(Pages& game, Node& parent, Vec2 at, int64_t limit, std::function<void(int64_t)> changed);

}  // namespace quantity_input
