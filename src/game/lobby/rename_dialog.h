// Another name costs Cash. It opens as the place "rename".
#pragma once

class Game;

namespace rename_dialog {

void open(Game& game);

}  // namespace rename_dialog
