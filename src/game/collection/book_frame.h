// What all pages of the collection book have in common: their tabs, "Total Stats", and two leaves held together by rings,
// with rows of six tiles on the left one and whatever is chosen on the right one.
#pragma once
#include <array>
#include <string_view>
#include "game/hub/game.h"
#include "game/look/seen_rows.h"

namespace book_frame {

inline constexpr std::array<const char*, 6> TABS = {"Cards", "Monsters", "Boss Parts", "GEM", "Produce", "Food"};
inline constexpr Rect PAGE{20, 122, 1100, 514};        // below the tabs, in the answer of open()

Panel& open(Game& game, std::string_view tab, Text title = "COLLECTION");  // after menu_route()

struct Leaves { SeenRows& list; Panel& chosen; };
Leaves add_leaves(Game& game, Panel& body, Text note = {});  // `note`: a line above the list

// ---- tiles ----
enum class Standing { MISSING, KNOWN, READY, IN_BOOK };  // never had; was had, but cannot be added now; can be added; is added
inline constexpr int IN_ROW = 6;
inline constexpr float LEFT = 12, TOP = 10, PITCH = 118;
inline constexpr Vec2 TILE{110, 161};
inline constexpr Rect CARD{4, 4, 102, 153};              // on a tile
Button& add_tile(Game& game, Node& row, int column, Standing standing, bool chosen, Action choose);

// ---- on the right leaf ----
void add_light(Panel& chosen, Rect card, std::string_view tier);  // what stands there is lit in its rarity's colour

}  // namespace book_frame
