// Founding a guild: its name, its sign, and 500 Cash, paid once however often the form is sent.
#pragma once

class Game;

namespace guild_founding {

void open(Game& game);

}  // namespace guild_founding
