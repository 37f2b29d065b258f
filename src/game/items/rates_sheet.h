// How likely each rarity is: DRAW RATES, for the draw of cards and for digging gems. It opens as a page; "Back" leads to the
// one before.
#pragma once
#include "base/value.h"

class Game;

namespace rates_sheet {

void open_cards(Game& game, const Value& gacha);   // data/gacha.json
void open_gems(Game& game);

}  // namespace rates_sheet
