// Who belongs to a guild, drawn as a tree below its leader, and who waits to be let in.
#pragma once
#include "game/look/pages.h"

class Game;

namespace guild_members {

void build(Game& game, Panel& sheet, const Value& status);
void build_requests(Game& game, Panel& sheet, const Value& status);
Text ago(double seconds);                        // "12 min ago"

}  // namespace guild_members
