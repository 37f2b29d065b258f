// Boss hunts: one boss for each sector, what beating it gives, and when it is back. Others open it as "bosses", if they like
// with {"stage": "stage_03"}.
#pragma once
#include <string>

class Game;

namespace boss_page { void open(Game& game, const std::string& stage = "stage_01"); }
