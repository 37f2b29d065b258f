// The pause menu, where most pages' "Cancel" leads, and the way out of the game.
#pragma once
#include "base/task.h"

class Game;

namespace pause_menu {

void menu(Game& game);
void confirm_quit(Game& game);   // asks; also when the window is asked to close
Task save_and_quit(Game& game);
void confirm_restart(Game& game);  // asks, and the player chooses a defender anew on the same stage
void toggle_fullscreen(Game& game);

}  // namespace pause_menu
