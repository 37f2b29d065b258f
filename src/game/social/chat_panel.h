// The chat in a corner of the camp. Folded it shows the newest lines, open all of them and a field to write in; above them
// stands what waits for the player. During a run there is a box with the same lines (hud/run_chat.h).
#pragma once
#include <functional>

class Control;
class Game;

namespace chat_panel {

inline constexpr const char *NAME = "LobbyChat", *BOX = "RunChatBox";
void add(Game& game, Control& camp);
Control& add_box(Game& game, Control& over, std::function<void()> close);  // `close`: the player is done with it
void ask(Game& game);                            // whether there is anything new, as long as nobody says so by himself

}  // namespace chat_panel
