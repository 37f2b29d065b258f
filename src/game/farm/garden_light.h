// Light in the greenhouse: by day beams of sun, by night lanterns and the moon. The house itself takes it in its shader, beds, plants
// and figures as a tint from the same sum.
#pragma once
#include <span>
#include "engine/controls/panel.h"

namespace garden_light {

struct Hour { Color tint; float shadow, length, sun, lamp, edge, moon = 0; };
const Hour& now();

Color at(Vec2 place, const Hour& hour);
void add_house(Node& garden, const Hour& hour, std::span<const Rect> beds);  // beneath the beds, whose shadows it holds
void add_air(Node& garden, const Hour& hour);                               // before them

inline constexpr Color EARTH{0.1f, 0.07f, 0.05f};

}  // namespace garden_light
