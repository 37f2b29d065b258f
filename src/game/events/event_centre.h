// The frame of what today brings: the groups DAILY, EVENT and MAIL, each a page with its tabs at the left. A tab is a place:
// its module lists it (see hub/places.h), opens the frame at it, and fills what it is given.
//
//   void open(Game& game) {
//     Panel& page = event_centre::frame(game, "pass");
//     …                                             // 830 × 558, its own from HEAD down
//   }
//
// So a tab is grey until its module stands, and has its red dot from it. The way back is kept here, and when a new day
// begins while the tab is open, it opens again.
#pragma once
#include "game/look/pages.h"

class Game;

namespace event_centre {

inline constexpr const char* HEADING = "EventHeading";
constexpr float HEAD = 62;                           // below its heading

// By a tab's English caption: "Weekly Quest". What nobody knows is told as still to come.
void open(Game& game, const std::string& caption);

Panel& frame(Game& game, const std::string& place);  // "mail" stands alone in its group: it has the whole page, 1120 × 654

// A button that leads to "Daily" or "Event": grey while no tab of the group stands, with a red dot while something waits in one.
Button& button(Game& game, Node& parent, const std::string& group, Rect at, int size = 20);

}  // namespace event_centre
