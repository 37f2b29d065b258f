// The line on which the server sends new words by itself, so that nobody has to ask for them. It belongs to the game, not to a
// page: it goes on during a run. Whatever happens to it, it comes back; until then the chat asks.
#pragma once

class Game;

namespace chat_push {

void keep(Game& game);  // from now on

}  // namespace chat_push
