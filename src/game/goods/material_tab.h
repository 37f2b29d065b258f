// The Materials tab that the item pages share: eight by eight places with what upgrades are made of.
#pragma once
#include <string>
#include "game/hub/game.h"

namespace material_tab {

void build(Game& game, Node& body, Vec2 origin, float high = 0);  // high: on a small window, where they scroll within that

// The frame behind a boss material's icon, wherever it is shown; other things get none.
void rarity_background(Game& game, Node& parent, Rect at, const std::string& id);

}  // namespace material_tab
