// Reads what a draw is going to show while the player is in the camp: the pack and the heroes' cards. It begins when the camp
// has been up for a moment, and takes one picture after the other. The clips of light are large: a page that leads to a draw
// asks for them (flipbook.h), and they go when none has done so for a while.
#pragma once

class Game;

namespace warm_up {

void ensure(Game& game);   // once; it looks for the camp by itself

}  // namespace warm_up
