// What the damage test has come to, on the summary of a run; and who deals the most on this stage.
#pragma once
#include "engine/controls/panel.h"

class Game;

namespace stage_ranking {

bool has_score(const Game& game);
void add_bar(Game& game, Panel& page, Rect at);
void open(Game& game, Panel& page);             // over the page; once

}  // namespace stage_ranking
