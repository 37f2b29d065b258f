// All final stats of the hero on the wall, as they are at this moment, with what percentages add. The fight goes on behind it.
#pragma once

class Game;

namespace hero_stats_page {

void open(Game& game);

}  // namespace hero_stats_page
