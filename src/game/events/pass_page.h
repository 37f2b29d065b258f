// The season pass: fifty levels with a free and a premium reward each, and tickets for every level beyond.
#pragma once

class Game;

namespace pass_page {

void open(Game& game);

}  // namespace pass_page
