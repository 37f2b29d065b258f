// What a raid has brought: the damage of this round, what the service says to it (fights left, the race of the whole server, the
// ranking), and the ways on. It opens once the fight's end was seen, and tells the service first.
#pragma once
#include <string>
#include "base/task.h"

class Game;

namespace raid_result_page {

Task open_when_seen(Game& game);
void open(Game& game);

// As it stands with this status reply; `trouble`: why the score could not be saved.
void draw(Game& game, const Value& status, const std::string& trouble = "");

}  // namespace raid_result_page
