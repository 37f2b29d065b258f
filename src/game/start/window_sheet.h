// A sheet over the whole window, above the game's own canvas: the logo, the patch check, loading screens. What stands on it
// is placed in units of a 1920 × 1080 screen, whatever the window's size; a window of another shape only has more room.
#pragma once
#include <vector>
#include "engine/controls/control.h"
#include "engine/tree/tree.h"

class WindowSheet : public Layer {
 public:
  static constexpr Vec2 UNITS{1920, 1080};
  explicit WindowSheet(int number) : Layer(number), page_(&add<Control>()) {}
  Control& page() const { return *page_; }  // as large as the window

  // For what is read there: a point of the page, named in fractions of it, from which places count. A window that is held upright is
  // narrow; all of it is as large there as in the same window when it lies.
  Control& corner(Vec2 where);

 protected:
  void enter() override;
  float upright() const;        // how much larger than the page a corner is: 1 in a window that lies
  virtual void fitted() {}      // the window has got its size, or another one: phones are turned

 private:
  void fit();
  Control* page_;
  std::vector<Control*> corners_;  // they stay as long as the page
};

// Lets the parts of an item appear one after the other, some in each frame. What a part needs from the graphics
// driver is made when it is first drawn; for a whole scene at once that takes longer than a frame.
Task appear_part_by_part(Node& owner, Item& whole);
