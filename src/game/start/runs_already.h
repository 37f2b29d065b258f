// Two games over one save would each write only what happened in their own. So one of them plays, and the other shows this until
// the first has ended; then it begins. It is drawn by the game itself: message boxes of some systems have no Thai letters.
#pragma once
#include "game/start/window_sheet.h"

class RunsAlready : public WindowSheet {
 public:
  RunsAlready();
  static bool elsewhere();          // does another game play with this save? If not, it is this one's from now on
  // The folder may have been out of reach at the start, and a second game may have begun since: one of them gives way.
  static void watch(Node& game);

 protected:
  void enter() override;
};
