// Reads what a draw is going to show while the player is in the camp: the clips of light, the pack and the heroes' cards.
// It begins when the camp has been up for a moment, takes one picture after the other, and lets go of the light when the
// player leaves for a run.
#pragma once

class Game;

namespace warm_up {

void ensure(Game& game);   // once; it looks for the camp by itself

}  // namespace warm_up
