// The player's heroes and cards, in the order that they chose. The two CHARACTER pages share it, with the hero who stands at
// their left; both are remembered until the player leaves the camp.
#pragma once
#include <string>
#include <vector>
#include "game/hub/game.h"

namespace roster {

enum class Order { RARITY, NAME, STR, DEX, INT, CP };
Order order(const Game& game);

struct Card { std::string hero, tier; };
std::vector<std::string> sorted_heroes(const Game& game, Order order);
std::vector<Card> sorted_owned_cards(const Game& game, Order order);

std::string shown_hero(const Game& game, const std::vector<std::string>& heroes);  // the first, unless the player chose another
void show_hero(Game& game, const std::string& hero);

// ---- what both pages begin with ----
inline constexpr Rect SHOWCASE{18, 76, 300, 556}, SHEETS{328, 122, 854, 510};
enum class Tab { HEROES, CARDS };
Panel& open_page(Game& game, Tab tab, const std::string& hero);  // after menu_route(); with the tabs, the order and that hero

}  // namespace roster
