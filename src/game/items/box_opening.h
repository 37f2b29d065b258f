// Opens card boxes and shows their cards ten at a time. What was not shown yet waits in the player's record, so closing
// the reveal, or the game, loses nothing: opening "pending" goes on where it stopped.
#pragma once
#include <functional>
#include <string>
#include "base/task.h"
#include "base/value.h"

class Game;

namespace box_opening {

Task open(Game& game, std::string box_id, int quantity = 1);

// The two pages that it leads to; they say here how they are opened.
struct Pages {
  std::function<void(Game&, const Value& cards, Action back)> reveal;  // CARDS RECEIVED, with its button "GachaBack"
  std::function<void(Game&)> inventory;                                // the items page on its Inventory tab
};
void set_pages(Pages pages);

}  // namespace box_opening
