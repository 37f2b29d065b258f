// The hover card of a piece of gear: what it adds, what its set gives and, held against the piece worn in its place, what
// would change. What it says is what happens: it asks the rules by which gear is worn.
#pragma once
#include <string>
#include "game/hub/game.h"

struct GearCard {          // what the piece's record does not know
  std::string uid = {};    // the player's own piece: it is compared with what is worn
  bool traded = false;     // on the market, now or once: such a piece is compared as well
  int64_t price = -1;      // that it is offered for there, in Cash
  double ends = 0;         // when that offer ends, in Unix seconds
};

namespace gear_card {

// Shown when the pointer rests on the tile; the wheel scrolls what has no room. `piece`: its record, as in the player's "gear".
void attach(Game& game, Control& tile, const Value& piece, const GearCard& about = {});

// The player's own gear as it is worn: the record of the piece in that slot, empty when nothing is there.
Value worn_in(const Game& game, const std::string& slot);

// What stands on the card below its head, for pages that show one piece: stats, potential and set, held against `worn` when
// that is given. Answers how high it has become.
float add_facts(Game& game, Node& parent, float width, const Value& piece, const Value& worn = {});

// What a set gives, by how many of its pieces are worn. Answers how high it has become.
float add_set(Game& game, Node& parent, float width, const std::string& set, int worn);

// Combat power of the player's hero, now and with this piece worn; -1 where there is none: no hero, or it is worn already.
// Without a uid the piece is somebody else's.
struct Power { int64_t now = -1, then = -1; };
Power power(Game& game, const Value& piece, const std::string& uid);
// A row that tells it: "CP if equipped 48,215 → 49,450 ▲ 1,235", or "CP now". The labels are "PowerBefore", "Power" and "PowerChange".
Panel& add_power(Game& game, Node& parent, Rect at, Power power);

}  // namespace gear_card
