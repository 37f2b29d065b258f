// Where a banner or an event page leads: its `target` names a page of the game, "event:" and an event page, or "url" with an
// address for the browser. What nobody knows leads nowhere.
#pragma once
#include "base/value.h"

class Game;

namespace go_to {

void open(Game& game, const Value& record);
bool leads(const Value& record);       // does it lead anywhere?

}  // namespace go_to
