// The player's heroes: one of them large, with what their card can do, beside all the others. Others open it as "heroes", if
// they like with {"hero": "jane"}.
#pragma once

class Game;

namespace heroes_page { void open(Game& game); }
