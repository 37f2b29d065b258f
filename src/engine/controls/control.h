// The base of everything on a page: a rectangle in its parent, a way with the pointer, the keyboard, tooltips and drags.
//
// Pages place controls by rectangle and build them anew on every press, so a control is cheap to make, and its minimum
// size is known as soon as it is built. Behaviours can be attached to any finished control.
#pragma once
#include <functional>
#include <optional>
#include "base/locale.h"
#include "engine/controls/theme.h"
#include "engine/system/input.h"
#include "engine/tree/item.h"

enum class Pointer {
  IGNORE,  // goes through to what lies beneath; the default of all that is only looked at
  PASS,    // takes it and lets the parent have it too
  STOP,    // takes it
};

class Behaviour;

class Control : public Item {
 public:
  Control();
  ~Control() override;
  Control* as_control() override { return this; }
  void end_tasks() override;                    // and those of its behaviours

  // ---- place ----
  Vec2 size;
  Rect rect() const { return {position, size}; }
  void place(Rect rect) { position = rect.place(), size = rect.size(); }
  Rect bounds() const override { return {Vec2(), size}; }
  Rect on_screen() const;                       // its rectangle in the root's units

  Shown<Vec2> least{*this};                     // no smaller than this, whatever it shows
  Vec2 minimum() const;                         // what it needs: its own least, its content, its children in containers
  void shrink() { size = minimum(); }           // to exactly that
  virtual bool holds_children() const { return false; }  // a container: places its children, and needs room for them

  // Held to lines of the parent, given as fractions of its size; the rectangle then counts from them and follows.
  struct Hold { float left = 0, top = 0, right = 0, bottom = 0; bool operator==(const Hold&) const = default; };
  void hold(Hold lines, Sides distance = {});   // {0, 0, 1, 1} with no distance covers the parent
  void cover_parent() { hold({0, 0, 1, 1}); }
  void hold_point(Vec2 fraction, Rect rect);    // a fixed size whose origin is a point of the parent: {1, 0} its upper right corner
  bool expands = false;                         // in a row or column: takes the room that is left

  // ---- pointer, keyboard ----
  Pointer pointer = Pointer::IGNORE;
  Cursor cursor = Cursor::ARROW;
  bool focusable = false;
  void take_focus();
  void give_up_focus();
  bool focused() const;
  bool hovered() const;                         // the pointer is over it or something in it

  using Handler = std::function<bool(const InputEvent&)>;
  void on_input(Handler handler);               // before its own handling; true takes the event: no press follows
  Signal<> pointer_entered, pointer_left;       // always in pairs, also when it goes away under the pointer
  Signal<> resized, hidden;
  Signal<bool> focus_changed;

  // ---- tooltips: a text, or a card of its own ----
  Text tip;
  bool tip_names = false;                       // what it says is only the name of a button: a finger that rests there reads it, and has still pressed
  void titled(Text name) { tip = std::move(name), tip_names = true; }
  virtual std::string tip_text(Vec2 at) const;  // empty: none
  virtual Own<Control> build_tip();             // none: the text is shown plainly
  Control* with_tip(Vec2 point);                // it, or the nearest around it, that has one for this point of the screen

  // ---- drag and drop; data is any value ----
  virtual Value drag_data(Vec2 at);             // none: cannot be dragged from there. A drag cancels the press.
  virtual Own<Control> drag_preview();
  virtual bool accepts(const Value& data, Vec2 at);
  virtual void drop(const Value& data, Vec2 at);

  // ---- look ----
  ThemePtr theme;                               // for it and everything below
  const Font& font() const;                     // in force: its own, or the theme's
  void set_font(const Font& font);
  bool has_font() const { return font_; }       // one of its own
  const Font& themed_font(std::string_view kind) const;
  BoxStyle themed_style(std::string_view part) const;
  Color themed_color(std::string_view part, Color otherwise) const;
  Picture themed_picture(std::string_view part) const;
  double themed_number(std::string_view part, double otherwise) const;
  virtual std::string_view kind() const { return "Control"; }  // under which themes know it

  // ---- behaviours ----
  template <class B, class... A> B& attach(A&&... args) {
    auto made = make<B>(std::forward<A>(args)...);
    B& behaviour = *made;
    add_behaviour(std::move(made));
    return behaviour;
  }
  template <class B> B* behaviour() const {
    for (const auto& b : behaviours_) if (B* found = dynamic_cast<B*>(b.get())) return found;
    return nullptr;
  }

 protected:
  friend class Pointing;
  friend class Tree;
  virtual bool input(const InputEvent&) { return false; }  // true: taken
  virtual Vec2 content_size() const { return {}; }         // the least room for what it shows
  virtual void lay_out_children() {}                       // containers place theirs, with every layout
  virtual bool keeps_minimum() const { return true; }      // grows until its minimum fits; labels keep the box they were given
  virtual void press_begins() {}                           // before the keyboard leaves a field, which may change what can be pressed
  virtual void press_cancelled() {}                        // a drag began, or the window lost the pointer

 private:
  friend void shown_changed(Item& item);
  struct Held { Hold lines; Sides distance; Vec2 point_offset, point_size; bool on = false, by_point = false; };
  void step(double seconds) override;
  void paint(Canvas& canvas) override;
  bool take(const InputEvent& event);                      // handlers, behaviours, then its own input()
  void lay_out(Vec2 parent_size);
  void follow_theme();
  void note_shown(bool shown) { if (std::exchange(shown_, shown) && !shown) hidden.emit(); }
  void add_behaviour(Own<Behaviour> behaviour);

  Held held_;
  Vec2 laid_size_{-1, -1};
  uint32_t laid_version_ = 0;
  ThemePtr laid_theme_;
  bool shown_ = false;
  mutable Vec2 content_;                                   // what content_size() said last
  mutable float content_width_ = -1;                       // at which width (wrapped texts grow down)
  mutable uint32_t content_version_ = 0;                   // and when; 0: ask again
  mutable uint32_t content_layout_ = 0;
  const Font* font_ = nullptr;
  std::vector<Handler> handlers_;
  std::vector<Own<Behaviour>> behaviours_;
};

namespace controls {
// A font, the language or a theme changed: everything is measured and drawn again.
void restyle();
uint32_t version();
// While one lives a layout is being made: containers ask for the size of what they hold once.
class Layout {
 public:
  Layout();
  ~Layout();

 private:
  uint32_t before_;
};
}  // namespace controls

// Something that a finished control can do besides: glow, carry a card as its tooltip, be dragged.
class Behaviour : public Object {
 public:
  Control& control() const { return *control_; }

 protected:
  friend class Control;
  friend class Tree;
  virtual void attached() {}
  virtual void entered() {}                                // the control is in the tree
  virtual void left() {}
  virtual void update(double) {}
  virtual void draw(Canvas&) {}                            // over the control's own drawing
  virtual bool input(const InputEvent&) { return false; }
  virtual std::optional<std::string> tip_text(Vec2) const { return std::nullopt; }
  virtual Own<Control> build_tip() { return nullptr; }
  virtual Value drag_data(Vec2) { return {}; }
  virtual Own<Control> drag_preview() { return nullptr; }
  virtual bool accepts(const Value&, Vec2) { return false; }
  virtual void drop(const Value&, Vec2) {}

 private:
  Control* control_ = nullptr;
};
