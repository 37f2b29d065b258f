// Things that players show each other in the chat: under the pointer, the card of what this game knows by such a name, in the
// reader's language. A message holds nothing but the name, so it tells what a thing is, not how good that player's own one is.
#pragma once

class Game;
class RichLabel;

namespace linked_things {

inline constexpr const char* LINK = "thing:";          // before the name, in [url=…]
void explain(Game& game, RichLabel& words);

}  // namespace linked_things
