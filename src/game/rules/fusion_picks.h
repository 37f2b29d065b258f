// Which things the Combine page puts into a fusion: what a press on a tile, "−", "+", "Max" and "Auto Pick" do to the
// selection, and how the altar shows it.
//
// Pools and selections are lists with one entry for each copy: hero ids, monster ids or uids of gear. Each four of a
// selection are one fuse. Nothing here changes the record; fusion_rules does, and looks at everything again.
#pragma once
#include <array>
#include <string>
#include "base/random.h"
#include "base/value.h"

namespace fusion_picks {

constexpr size_t SAME_CARD_CAP = 10;  // copies of one entry that an automatic pick takes before it takes more of any

// What the automatic controls may take of all that is available: one card of every monster stays for the book, unless
// too few are left that way.
Value auto_pool(const std::string& mode, const Value& available);
// The same without upgraded gear: that is used up only by hand.
Value pick_pool(const Value& state, const std::string& mode, const Value& available);

// The selection, made longer from the pool in its order: to `target` entries at most, and to whole fuses.
Value fill(const Value& selected, const Value& pool, size_t target);
// A new selection of at most `target` entries, mixed, and laid out so that each stack of the altar shows mostly one entry.
Value spread(const Value& pool, size_t target, Random& random);

// ---- the page's controls: each answers the new selection ----
Value press(const Value& selected, const Value& available, const std::string& mode, const std::string& id);  // a tile
Value take_back(const Value& selected, const std::string& id);                                               // a tile, right button
Value less(const Value& selected);
Value more(const Value& selected, const Value& pool, const std::string& mode);
Value most(const Value& selected, const Value& pool, const std::string& mode, Random& random);
Value pick_anew(const Value& pool, const std::string& mode, Random& random);

struct Stack { std::string id; size_t count = 0; };  // no id: an empty place
std::array<Stack, 4> altar(const Value& selected);

}  // namespace fusion_picks
