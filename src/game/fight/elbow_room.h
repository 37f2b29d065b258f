// Many monsters come to stand at the same place, and there one face would hide the next. So each gives way to its neighbours, a
// little and slowly. That is for the eye alone: where one stands and is hit stays where it was.
#pragma once

class Game;

namespace elbow_room {

void make(Game& game, double frame_seconds);

}  // namespace elbow_room
