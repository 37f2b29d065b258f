// A code that somebody was given becomes a mail with gifts. It is typed on a large ticket over the page that is open.
#pragma once

class Game;

namespace gift_code {

void open(Game& game);

}  // namespace gift_code
