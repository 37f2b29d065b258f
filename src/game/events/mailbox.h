// The player's mails: what the game sends, with what it brings, what others write, and a box for what is done with.
#pragma once

class Game;

namespace mailbox {

void open(Game& game);

}  // namespace mailbox
