// The market: what players offer each other for Cash, what one could offer oneself, and what has been traded. Whoever has the
// season pass or a market licence may trade; everybody may look.
//
// The server keeps the offers and sends by mail what a trade brings. The page asks for its lists when it is opened, and
// remembers the last answer for the times when it is only built again.
#pragma once
#include <string>
#include "game/goods/gear_card.h"

class Label;

namespace market_page {

enum class Tab { BUY, SELL, HISTORY };
struct View {
  Tab tab = Tab::BUY;
  std::string category = "all";  // or a kind of market_items
  std::string chosen = {};       // what is to be sold, by its key in market_rules::available
  Text news = {};                // said once, below the list
  bool in_sight = false;         // `chosen` was pressed in the list, which stays where it is
};
void open(Game& game, const View& view = {}, bool ask_server = true);
void open_too_late(Game& game, const std::string& category);  // if it was that: the offer is gone, and here are those that stand

std::string closed(const Game& game);  // why the player cannot trade now, in their language; empty: they can

// ---- for the dialogs as well ----
bool shows(const std::string& category, const Value& item);  // also asks the filter for gear
Text kind_of(const Value& item);                             // a word for its tag: "SSR", "Material"
// Its picture, its name and its tag. Gear has its hover card there when `about` is given.
Control& add_item(Game& game, Node& parent, Rect at, const Value& item, const GearCard* about = nullptr);
void show_time_left(Label& label, double ends);

}  // namespace market_page
