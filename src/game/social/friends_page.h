// Friends, who wants to be one, and who is not heard any more. Everything here is asked of the server.
#pragma once

class Game;

namespace friends_page {

void open(Game& game);

}  // namespace friends_page
