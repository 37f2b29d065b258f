// Every crop has a bag and a colour of its own, wherever its seeds lie: in the shop, and in the storage.
#pragma once
#include <string>
#include "game/look/pages.h"

class Game;

namespace seed_card {

inline constexpr float HIGH = 220;
inline constexpr int IN_ROW = 5;
Rect place_of(int place, float high = HIGH);                    // on a shelf as wide as the page

Color tone(const std::string& crop);
BoxStyle paper(Color tone, bool shut = false);                  // a sheet of the crop's colour
void add_title(Game& game, Control& card, const Text& name, Color tone, bool shut = false);  // and light where the goods stand
void add_bag(Game& game, Control& card, const std::string& crop, bool shut = false);
Color ink(Color tone);                                          // of small words on it
void add_note(Game& game, Control& card, const Text& words, Color ink);
Button& add_price(Game& game, Control& card, const char* pays, int64_t amount, bool shut, Action pressed);

}  // namespace seed_card
