// Three dishes for the next run: each is eaten when it begins, and helps until it ends.
#pragma once
#include "game/look/pages.h"

class Game;

namespace food_slots {

inline constexpr float HEIGHT = 196;
void add(Game& game, Node& page, Rect at);      // on the last page before a run

}  // namespace food_slots
