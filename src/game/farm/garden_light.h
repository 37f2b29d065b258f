// Light in the greenhouse: by day beams of sun, by night lanterns and the moon. The house itself takes it in its shader, beds, plants
// and figures as a tint from the same sum.
#pragma once
#include <vector>
#include "engine/controls/panel.h"

namespace garden_light {

struct Hour { Color tint; float shadow, length, sun, lamp, edge, moon = 0; };
const Hour& now();

Color at(Vec2 place, const Hour& hour);
void add_house(Node& garden, const Hour& hour);                                // behind the beds
void add_shade(Node& beds, const Hour& hour, std::vector<Rect> places);        // that they cast
void add_air(Node& garden, const Hour& hour);                                  // before them

inline constexpr Color EARTH{0.1f, 0.07f, 0.05f};

}  // namespace garden_light
