// Calendars that give something for every day on which the player comes. The server keeps them and says what can be taken; an
// event page that names one shows it (server_events.h).
#pragma once
#include "base/signal.h"
#include "base/task.h"
#include "engine/controls/panel.h"

class Game;
class OnlineClient;

namespace login_calendar {

Task refresh(OnlineClient& client, Game& game);            // at most once a minute, for who is signed in
Signal<>& changed();                                       // something else is to be seen now
bool claimable(const Game& game, const Value& page);       // today's step of the page's calendar
void greet(Game& game, const Value& pages);                // once a day the first one with something to take opens by itself
void draw(Game& game, Panel& page, const Value& entry, Rect at);

}  // namespace login_calendar
