// The events that the server tells of, each a page with its picture, or with a calendar (login_calendar.h). As a place they are
// called "events"; with the id of one it opens there.
#pragma once
#include <string>

class Control;
class Game;

namespace server_events {

void open(Game& game, const std::string& event = {});  // none: the one looked at last
void watch(Game& game, Control& camp);                 // while the player is there, calendars are kept up to date

}  // namespace server_events
