// A window onto something larger, which fades where it goes on. Offsets are whole pixels. The wheel scrolls it, and so do its bars; dragging the page
// is the game's own work on top of offset(). The bars are its children "ScrollBar".
#pragma once
#include "engine/controls/control.h"

class Scroll : public Control {
 public:
  enum Bar { WHEN_NEEDED, ALWAYS, NEVER };
  explicit Scroll(bool down = true, bool across = false);

  Shown<bool> down{*this, true}, across{*this, false};  // the directions in which it scrolls
  Shown<Bar> bar{*this, WHEN_NEEDED};
  Shown<float> bar_width{*this, 8.0f};
  float wheel_step = 40;

  // Pages add to this. It is as large as a row, column or grid in it needs; else its size is set by hand.
  Control& content() const { return *content_; }
  Vec2 offset() const { return offset_; }
  void set_offset(Vec2 offset);      // held within the content; one set before the layout is done holds once it is
  void show(const Control& child);   // until it can be seen
  Vec2 range() const;                // how far it can scroll; zero when all is in view
  float width_beside_bar() const;    // of what it shows: a bar never lies on it
  bool scrolls() const { return range().x > 0 || range().y > 0; }
  Signal<> scrolled;
  std::string_view kind() const override { return "Scroll"; }

 protected:
  void enter() override;
  bool input(const InputEvent& event) override;
  Vec2 content_size() const override;
  void lay_out_children() override;

 private:
  class Content;
  class Track;
  void move_to_wanted();

  Control* content_;
  Track *track_down_ = nullptr, *track_across_ = nullptr;
  Vec2 offset_, wanted_, last_range_;
};
