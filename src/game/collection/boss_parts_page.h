// The collection book's page of boss parts: which parts of the hunted bosses the player holds, and what each set brings. There
// is nothing to press: a part counts as soon as it is there.
#pragma once

class Game;

namespace boss_parts_page { void open(Game& game); }
