// The right leaf of the collection book: the chosen card, what it brings, and how far its hero or its monster's stage has
// come. What putting it in would bring now is golden.
#pragma once
#include "game/collection/book_frame.h"

namespace book_details {

inline constexpr float FOOT = 439;                       // the buttons stand below

void add(Game& game, Panel& leaf, const Value& card, book_frame::Standing standing);

}  // namespace book_details
