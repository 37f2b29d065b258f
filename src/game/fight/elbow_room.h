// Many monsters come to stand at the same place, and there one face would hide the next. So each gives way to its neighbours, a
// little and slowly. When a boss makes its entrance they go further, so that everybody sees it. That is for the eye alone: where one
// stands and is hit stays where it was.
#pragma once

class Game;
struct Entrance;

namespace elbow_room {

void make(Game& game, const Entrance& entrance, double frame_seconds);

}  // namespace elbow_room
