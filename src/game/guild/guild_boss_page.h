// The boss that a guild fights together for a week: what it has reached and may take, who did how much, and the way into the
// fight. The leader chooses boss and level, once.
#pragma once
#include "game/look/pages.h"

class Game;

namespace guild_boss_page {

void build(Game& game, Panel& sheet, const Value& status);

}  // namespace guild_boss_page
