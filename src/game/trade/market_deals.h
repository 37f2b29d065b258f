// Where something is traded on the market: the form in which a player offers what they have, and the question before they buy.
// Both only keep the player from sending what the server would refuse; it checks everything again.
#pragma once
#include "game/trade/market_page.h"

namespace market_deals {

// What the player could offer, and the form for the chosen one beside it.
void add_sale(Game& game, Panel& hall, Rect at, const market_page::View& view);
// `offer`: as market_rules::list names it. Both answers lead back to that category.
void purchase(Game& game, const Value& offer, const std::string& category);

}  // namespace market_deals
