// How something works, in numbered lines on a card over its page. It goes with "Got it"; until then the page waits.
#pragma once
#include <vector>
#include "game/look/pages.h"

void help_card(Pages& game, Panel& page, const char* name, const Text& title, const std::vector<Text>& lines);
