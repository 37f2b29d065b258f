// The two round marks in the pause menu that lead to the players' chat and to the game's page.
#pragma once
#include "game/hub/game.h"

namespace community_badges {
void add(Game& game, Panel& body, Vec2 at);
}
