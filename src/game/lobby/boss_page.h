// Boss hunts: one boss for each sector, what beating it gives, and when it is back. Others open it as "bosses", if they like
// with {"stage": "stage_03"}; else it shows the usual one.
#pragma once
#include <string>

class Game;

namespace boss_page {

std::string usual(const Game& game);  // the stage whose boss was beaten last; before that the first
void open(Game& game, const std::string& stage);

}  // namespace boss_page
