// What the guild's damage of this week has earned, step by step, and what of it can be taken.
#pragma once
#include <cstdint>
#include "game/look/pages.h"

class Game;
struct BossWeek;

namespace guild_boss_track {

void add(Game& game, Panel& sheet, const BossWeek& week, int64_t level);  // as it would be at that level

}  // namespace guild_boss_track
