// The room that a short list leaves is not left empty: a corner of the camp stands in it, and one line says what will come there and from
// where. `content/art/corners.js` paints them.
#pragma once
#include <string>
#include "game/look/pages.h"

// At the foot of `at`; where that is too low for a picture, only the line is there.
void camp_corner(Pages& game, Node& parent, Rect at, const std::string& which, Text words = {});
