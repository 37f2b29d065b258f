// How many, for how much, sure? The question before anything in a shop is paid.
#pragma once
#include <functional>
#include <string>
#include "base/locale.h"

class Game;
class PictureArea;

struct Purchase {
  Text title;
  std::string picture, pays;              // "coins", "diamonds"
  int64_t cost = 0, most = 1;             // of one; how many at once
  std::string link = {};                  // to a page in the browser where it is paid instead
  std::function<bool(int64_t count)> buy;  // true: bought; false: not, or it says itself what came of it
  std::function<void()> back;             // to the shop
};

namespace purchase {

PictureArea& ask(Game& game, Purchase what);  // answers the picture of what is bought
// At the exchange any number may be written: one that cannot be had is told and stays. How many can be had is asked anew each time.
void ask_to_exchange(Game& game, Purchase what, std::function<int64_t()> most);

}  // namespace purchase
