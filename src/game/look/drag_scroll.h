// Scrolls any list by pressing and dragging, with the mouse or a finger. A press without movement still clicks what lies
// under it: it is held back and played again when it is let go.
#pragma once
#include "engine/controls/button.h"
#include "engine/controls/scroll.h"

class DragScroll : public Node {  // a child of the game
 public:
  static constexpr double THRESHOLD = 8;  // points of the window before a press becomes a drag: no fingertip holds still for less

 protected:
  void enter() override;

 private:
  bool watch(const InputEvent& event);
  bool mouse(const InputEvent& event);
  bool touch(const InputEvent& event);
  void take(Scroll& list, const InputEvent& event);
  void let_go();
  void move_finger(Vec2 at);
  void scroll_to(Vec2 at);
  void replay(std::initializer_list<InputEvent> events);

  void touch_button(Button* button);

  Handle<Scroll> target_;
  Handle<Button> touched_;    // shows the press until it is known what it means
  Vec2 origin_, initial_;     // where the press began, and how far the list was scrolled then
  InputEvent down_;
  bool dragging_ = false, replaying_ = false;
  bool slides_ = false;       // the finger moves a slider
  int touch_index_ = -1, blocked_finger_ = -1;
  int64_t emulated_block_until_ = 0;
};
