// What waits for the player is pinned above the lines of the chat, with a button that leads there.
#pragma once
#include <string>
#include "game/look/pages.h"

class Game;

namespace chat_pin {

struct Pin {
  const char* place = nullptr;                  // none: nothing waits
  const char *sign = nullptr, *go = nullptr;    // the caption whose picture it has; what its button says
  std::string words;
};

Pin what_waits(const Game& game);
void add(Game& game, Node& parent, const Pin& pin, Rect at);

}  // namespace chat_pin
