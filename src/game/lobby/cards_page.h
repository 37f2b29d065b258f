// Every hero card that the player has, with how many of it. Others open it as "owned_cards".
#pragma once

class Game;

namespace cards_page { void open(Game& game); }
