// What a second game shows over the save of a first one. It is drawn by the game itself: message boxes of some systems have no
// Thai letters.
#pragma once
#include "game/start/window_sheet.h"

class RunsAlready : public WindowSheet {
 public:
  RunsAlready();

 protected:
  void enter() override;
};
