// How the player wants the chat to look. It is kept in a small file of its own and chosen on a page that the chat opens; the chat
// of the camp and that of a run share it.
#pragma once
#include <cstdint>

class Game;

struct ChatWishes {
  static constexpr float LEAST_HIGH = 170, MOST_HIGH = 420, USUAL_HIGH = 300;
  double height = USUAL_HIGH, opacity = 0.85;    // of the open chat in the camp; of the glass behind it
  int64_t text_size = 14;
  bool pinned = true, time = false;              // what waits for the player stands above; each line says when it was written
  int changes = 0;                               // so often it was kept
};

namespace chat_wishes {

ChatWishes& now();
void load();
void keep();
void open_page(Game& game);

}  // namespace chat_wishes
