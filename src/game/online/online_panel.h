// Who is signed in, for developers: their record fetched anew, the way out, and a run given up that the server still holds open.
// In their build it stands in the pause menu, where "Profiles" leads to the saves on this device for whoever is not signed in.
#pragma once

class Game;

namespace online_panel {

void open(Game& game);

}  // namespace online_panel
