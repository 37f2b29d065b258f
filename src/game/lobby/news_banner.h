// The news at the upper right of the camp: the server's pictures one after the other, each with a page behind it. Without news
// there is nothing to be seen.
#pragma once

class Control;
class Game;

namespace news_banner {

void add(Game& game, Control& camp);

}  // namespace news_banner
