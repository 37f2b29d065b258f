// How a thing for sale looks in every tab of the shop: its name, its picture, how many one gets, and what it costs. The cards
// stand on a shelf, four in a row; where there are only a few, and on a phone, they are larger, three in a row.
#pragma once
#include <string>
#include "game/look/pages.h"

namespace shop_card {

inline constexpr Vec2 SIZE{180, 176};
inline constexpr size_t FEW = 3;
inline constexpr const char* PICTURE = "CardPicture";

struct Goods {
  std::string name, key;                  // of its node; of its look
  Text title, about;
  std::string picture, amount, pays;
  int64_t cost = 0;
  Text instead = {};                      // of the price: "MAX", "Owned"
  Text bought = {};                       // how many of all there are
  bool closed = false;
  Action choose = {};
  Text note = {};                         // in place of what is said of its kind
};

Text about(std::string_view key);         // of what Gold and Cash are exchanged for
Text note(std::string_view key, Text otherwise);  // a few words on what it is good for

// `below`: room for a line under each card.
Node& shelf(const Pages& game, Node& parent, Rect at, size_t cards, float below = 0);
Button& add(Pages& game, Node& shelf, size_t place, const Goods& goods, float below = 0);

}  // namespace shop_card
