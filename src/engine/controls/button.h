// Things to press. A press counts when the pointer is let go over the button; the keyboard's accept key presses the
// focused one. Listeners run in the order they were connected: the button's action first, then its sound, then those
// who watch for rewards.
#pragma once
#include <array>
#include "engine/canvas/canvas.h"
#include "engine/controls/control.h"
#include "engine/text/text_block.h"

enum class Look { NORMAL, HOVER, PRESSED, HOVER_PRESSED, DISABLED, FOCUS };
constexpr int LOOKS = 6;
constexpr std::array<Look, LOOKS> ALL_LOOKS = {Look::NORMAL, Look::HOVER, Look::PRESSED, Look::HOVER_PRESSED, Look::DISABLED, Look::FOCUS};

class Button : public Control {
 public:
  explicit Button(Text text = {}, int size = 20);
  ~Button() override;

  Shown<Text> text{*this};
  Shown<int> text_size{*this, 20};
  Shown<Across> align{*this, Across::CENTRE};
  Shown<bool> ellipsis{*this, false};       // too long a caption ends with "…" instead of asking for room
  Shown<bool> shrinks{*this, false};        // or is written smaller, or in two lines, until it has room
  Shown<bool> disabled{*this, false};       // still shows its tooltip
  Shown<bool> touched{*this, false};        // looks held: a finger lies on it, and may still scroll the list it stands in
  Shown<Picture> icon{*this};
  Shown<float> icon_width{*this, 0.0f};     // at most; 0: the picture's own
  Shown<float> icon_gap{*this, 4.0f};
  Shown<Color> icon_shadow{*this, CLEAR};
  enum Side { LEFT, ABOVE, MIDDLE, RIGHT };
  Shown<Side> icon_side{*this, LEFT};
  Shown<float> outline_width{*this, 0.0f};
  Shown<Color> outline{*this, BLACK};
  Shown<bool> asks_for_room{*this, true};   // false: it may be smaller than its text

  Signal<> went_down, pressed;
  void press();                             // by code: the same listeners, nothing when disabled
  bool held() const { return held_; }
  bool repeats = false;                     // held down it goes on being pressed, as a step up or down does: see Pointing
  bool rests = false;                       // but not now: its last press has yet to take effect

  // A switch: on or off by turns.
  Shown<bool> switches{*this, false};
  bool on() const { return on_; }
  void set_on(bool on);                     // tells nobody
  Signal<bool> toggled;

  Look look() const;                        // what it shows now
  void set_style(Look look, BoxStyle style);
  BoxStyle style(Look look) const;          // in force: its own or the theme's
  void set_ink(Look look, Color ink);
  Color ink(Look look) const;
  void set_icon_tint(Look look, Color tint);
  Color icon_tint(Look look) const;
  std::string_view kind() const override { return "Button"; }

 protected:
  void draw(Canvas& canvas) override;
  bool input(const InputEvent& event) override;
  Vec2 content_size() const override;
  void press_begins() override;
  void press_cancelled() override;
  void draw_caption(Canvas& canvas, Rect inside, Look look);  // icon and text

  bool held_ = false, on_ = false;
  bool tried_ = false;                      // it was disabled when the press began

 private:
  struct Dress;  // what it has of its own; none while it only inherits
  Dress& dress();
  Vec2 icon_size() const;
  TextBlockPtr caption(Vec2 room) const;    // as it is set in so much room
  TextBlockPtr fitted_caption(Vec2 room) const;
  void act();
  std::unique_ptr<Dress> dress_;
};

Button* button_of(Control* part);             // that this one is, or stands on; none for none

// A switch with a tick before its text. The theme's number "mark" says how wide the tick is shown.
class CheckBox : public Button {
 public:
  explicit CheckBox(Text text = {}, bool on = false);
  std::string_view kind() const override { return "CheckBox"; }

 protected:
  void draw(Canvas& canvas) override;
  Vec2 content_size() const override;
  virtual bool mark_behind() const { return false; }

 private:
  Picture mark() const;
  Vec2 mark_size() const;
};

// A switch with a lever at its right end.
class Toggle : public CheckBox {
 public:
  using CheckBox::CheckBox;
  std::string_view kind() const override { return "Toggle"; }

 protected:
  bool mark_behind() const override { return true; }
};

// One of several entries, from a list that opens below.
class DropDown : public Button {
 public:
  struct Entry { Text caption; Value value; };
  explicit DropDown(std::vector<Entry> entries = {}, int chosen = 0);
  const std::vector<Entry>& entries() const { return entries_; }
  int chosen() const { return chosen_; }
  const Value& value() const;
  void choose(int place);                   // tells nobody
  Signal<int> changed;                      // by the player
  int list_text_size = 16;
  std::string_view kind() const override { return "DropDown"; }

 protected:
  void draw(Canvas& canvas) override;
  bool input(const InputEvent& event) override;

 private:
  void open_list();
  Handle<Control> list_;
  std::vector<Entry> entries_;
  int chosen_ = 0;
};
