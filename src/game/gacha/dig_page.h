// GACHA / GEM, where pickaxes become gems. What was dug is saved at once and waits in the player's record until it was seen:
// whoever opens the page with gems waiting sees them first. Others open it as "gems".
#pragma once

class Game;

namespace dig_page { void open(Game& game); }
