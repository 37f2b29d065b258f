// What a hero on a page says, on a sheet whose tip points at them.
#pragma once
#include "game/look/pages.h"

enum class Speaker { LEFT, RIGHT };

// The tip reaches out of `at`, so far down from its upper edge.
Panel& speech_bubble(Pages& game, Node& parent, Rect at, Speaker speaker, const Text& words, int size = 24, int lines = 1, float tip_down = 46);
