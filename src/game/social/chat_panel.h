// The chat in a corner of the camp. Folded it shows the newest lines, open all of them and a field to write in; above them
// stands what waits for the player.
#pragma once

class Control;
class Game;

namespace chat_panel {

inline constexpr const char* NAME = "LobbyChat";
void add(Game& game, Control& camp);

}  // namespace chat_panel
