// What a question, a reward or a notice stands before steps back: softer, and darker in its own colours. A veil laid over it
// would take its colour away and look like dirt.
#pragma once
#include "engine/controls/panel.h"
#include "game/look/motion.h"

class Pages;

inline constexpr Color EVENING{0.76, 0.67, 0.60}, NIGHTFALL{0.52, 0.44, 0.42};

// `radius`: the corners of the page that it lies on.
ColorArea& lay_dusk(Node& over, Rect at, Color shade = EVENING, float radius = 0);
Panel& card_before_dusk(Node& over, Rect at, float radius = 20);  // nothing shines through it
// On a small window a card in the middle of its room is as large as its words need, as far as it fits. Before it comes.
void enlarge_on_phone(Control& card, Vec2 room);
// For a card over a page that stays open: the page waits behind it, also with what it has to show anew, and Escape closes the card alone.
Control& wait_behind(Panel& page, const char* name, void (*close)(Control& shade) = [](Control& shade) { motion::go(shade); });
// For a card over whatever is open: a press beside it, the wheel or any key closes it. There is one of each name.
Control& wait_beneath(Pages& game, const char* name, int above);
