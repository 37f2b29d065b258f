// What a guild has learned: bonuses for all its members, one of each row at a time. The leader chooses.
#pragma once
#include "game/look/pages.h"

class Game;

namespace guild_skills_page {

void build(Game& game, Panel& sheet, const Value& status);

}  // namespace guild_skills_page
