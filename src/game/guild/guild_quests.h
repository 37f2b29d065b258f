// Goals that all members of a guild reach together.
#pragma once
#include "game/look/pages.h"

class Game;

namespace guild_quests {

bool waits(const Value& guild);                                                  // one is reached and not taken
void build(Game& game, Panel& sheet, const Value& status);                       // the page: daily and weekly ones
void add_weekly(Game& game, Panel& sheet, const Value& status, Rect at);         // for the guild's first page

}  // namespace guild_quests
