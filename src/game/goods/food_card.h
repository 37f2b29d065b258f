// The hover card of a dish: what it gives as a large figure, how many there are, how it is used, and what the camp says about it.
#pragma once
#include <cstdint>
#include <string>
#include "game/look/pages.h"

namespace food_card {

void attach(Pages& game, Control& tile, const std::string& food, int64_t owned);

}  // namespace food_card
