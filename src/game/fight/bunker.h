// The bunker that is defended: what a blow takes from the hero behind its wall, and what comes back with time.
#pragma once

#include <string_view>
#include "base/color.h"

class Game;

namespace bunker {

void recover(Game& game, double seconds);
void strike(Game& game, double attack, bool magical, std::string_view monster = {});  // who has struck; the last blow ends the run
bool fallen(const Game& game);                         // the run has ended with it, also an endless one, which counts as won
void say(Game& game, std::string_view words, Color color, bool loud = false);  // beside the hero, never over their face

}  // namespace bunker
