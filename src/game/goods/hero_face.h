// A hero's face in a round frame, on the hero's own colour, so that people are told apart before their names are read:
// sign-in, rankings, friends, guild, player cards.
#pragma once
#include <string>
#include <string_view>
#include "game/look/pages.h"

// `player`: whose first letter stands in the frame when their hero is not known here.
Control& hero_face(Pages& game, Node& parent, Vec2 middle, float radius, const std::string& hero, Color ring = WHITE, const std::string& player = {});
Color hero_colour(std::string_view hero);      // light, for what stands behind a hero
Text hero_in_capitals(const Value& heroes, const std::string& hero);  // as the hero is called, which may be another word than the id

// Is that player in the game now?
namespace presence {
inline constexpr Color HERE = rgb(0x55c071), AWAY = rgb(0xb3babe);
Text words(bool here);
}
void mark_presence(Control& face, bool here);  // a dot at its foot
