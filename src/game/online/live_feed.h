// What the server tells everybody, signed in or not: banners, event pages, notices of the staff. One request serves all who
// show some of it: each says how old the news may be for them, and is told when an answer has come.
//
//   live_feed::look(game, 60);                          // from update() or a timer, as often as one likes
//   live_feed::heard().connect(*this, [this] { show(live_feed::newest()["banners"]); });
#pragma once
#include "base/signal.h"
#include "base/value.h"

class Game;

namespace live_feed {

void look(Game& game, double most_age);  // in seconds; without a server nothing is asked
Value newest();                          // {banners, banner_seconds, event_pages, gm_broadcast, shutdown}; empty before the first answer
bool awaited(const Game& game);          // there is a server, and it has not answered yet
Signal<>& heard();                       // after every request, also when no answer came

}  // namespace live_feed
