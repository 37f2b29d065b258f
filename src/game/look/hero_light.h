// Heroes in the camp stand in the light of the hour. After dusk the fire and the lanterns on their right draw a warm rim.
#pragma once
#include <string_view>
#include "engine/controls/panel.h"

void light_hero(PictureArea& hero, std::string_view phase);  // of day_cycle
