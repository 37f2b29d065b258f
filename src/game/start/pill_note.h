// A few words in a pill at the edge of the window, over everything that is shown: no page has to make room for them.
#pragma once
#include "engine/controls/label.h"
#include "engine/controls/panel.h"
#include "game/start/window_sheet.h"

class PillNote : public WindowSheet {
 public:
  struct Colors { Color fill, ink, edge; };
  // The size of the words, the height of a line, what stands above and below all of them, and where: a point of the window, and how
  // far below it the pill begins.
  struct Print { int words; float line, margin; Vec2 anchor; float top; };

  PillNote(int layer, const char* name, const Colors& colors);

 protected:
  void say(const Text& words, const Print& print);  // as many lines as they have
  void hide() { box_.visible = false; }
  bool shows() const { return box_.visible; }

 private:
  Panel& box_;
  Label& label_;
};
