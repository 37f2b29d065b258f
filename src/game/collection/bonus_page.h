// TOTAL STATS: all that the collection and the gems add to every hero, stat by stat. The gems' own pages ask for theirs alone,
// with what the growing ones gain each second of a run.
#pragma once

class Game;

namespace bonus_page { void open(Game& game, bool gems_only = false); }
