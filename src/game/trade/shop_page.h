// The outpost's shop: what Gold buys, and what Cash does.
#pragma once

class Game;

namespace shop_page {

enum class Tab { GOLD, CASH, PACKAGES, EVENT };
void open(Game& game, Tab tab = Tab::GOLD);

}  // namespace shop_page
