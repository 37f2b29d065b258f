// CARDS RECEIVED: a pack tears open, its cards lie face down, and the player turns them, one by one or all at once. Whoever
// opens it has saved them before, so leaving the game at any moment loses nothing. It takes cards and says where it leads to,
// and knows neither shop, gems nor boxes.
#pragma once
#include <functional>
#include <string>
#include <string_view>
#include "base/task.h"
#include "base/value.h"
#include "engine/canvas/picture.h"

class Game;

namespace reveal_page {

inline constexpr size_t MOST = 10;
inline constexpr const char *BACK = "GachaBack", *OPEN_ALL = "GachaOpenAll";

struct Reveal {
  // Cards: {hero_id, tier_id, receipt_id?}. Gems: {tier_id, display_name, duplicate, fragments}.
  Value rewards;
  Action back;                                  // by "Back", the ways out of the page, and Escape
  std::function<Task(int count)> again = {};    // none: nothing can be drawn from here
  std::string source = "pack";                  // how the news call it
  std::vector<Picture> gems = {};               // their faces: then it is a page of gems
};
void open(Game& game, const Reveal& reveal);

// While the server is asked the pack lies there already, and trembles. The same press then opens the real page over it.
void open_pending(Game& game, int count);
bool preroll(const Game& game);                              // is such a page open?
bool waiting(const Game& game, std::string_view operation);  // does the press that asks for this wait for its answer?

}  // namespace reveal_page
