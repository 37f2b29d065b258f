// The hover card of an offer in the run's shop: what it brings, for how long, and whether it can be paid.
#pragma once
#include "game/hub/game.h"

struct ShopItem;

namespace shop_offer_card {

void attach(Game& game, Control& offer, size_t place);
Text run_limit(const ShopItem& item);                  // why no more of it is sold

}  // namespace shop_offer_card
