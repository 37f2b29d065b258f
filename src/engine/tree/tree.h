// The whole picture: a root for the scene and for what outlives it, layers above the main canvas, and the frame that
// runs them in one fixed order. Without a display everything works but the drawing.
#pragma once
#include <functional>
#include "engine/system/input.h"
#include "engine/tree/item.h"

class Button;
class Control;
class Renderer;

// Drawn whole above the main canvas, in the order of their numbers: 100 hover cards, 101 tooltips, 120 the logo,
// 128 loading screens. It has a place of its own: its units are the root's, wherever it is added.
class Layer : public Item {
 public:
  explicit Layer(int number) : number(number) {}
  const int number;
  int layer_number() const override { return number; }
};

class Tree {
 public:
  explicit Tree(Vec2 size = {1280, 720});
  ~Tree();

  Item& root() { return *root_; }
  Item* scene() const;                       // the current scene, a child of the root
  void change_scene(Own<Item> scene);        // at the end of the frame; the old one goes first
  void change_scene(std::function<Own<Item>()> build);  // built only when the old one has gone

  Vec2 size() const { return size_; }        // of the root, in pixels of the rendered picture
  float point() const { return point_; }     // how many of them lie in a point of the screen: what hands do and eyes read counts in points
  void resize(Vec2 size, float point = 1);
  Signal<> resized;
  Signal<Node&> node_entered;                // any node, anywhere
  Signal<Control*> focus_changed;            // the control that takes the keyboard, or none
  Signal<Button&> button_pressed;            // any of them, before it acts; one that is disabled too

  // One frame: timers and tasks, tweens, updates, end-of-frame queue, removals, layout. Drawing follows apart.
  void advance(double seconds);
  void lay_out();                            // now: sizes and places are right when it returns

  // Input is handled before the call returns. Real events and made-up ones take the same way:
  // watchers in the order they came, the control under the pointer and its parents, unhandled-key listeners.
  void send(const InputEvent& event);
  using Watcher = std::function<bool(const InputEvent&)>;  // true: swallowed
  void watch_input(const Object& owner, Watcher watcher);  // sees everything before the controls do
  void watch_keys(const Object& owner, Watcher watcher);   // sees keys that no control used; the latest first

  Vec2 pointer() const;                      // in the root's units
  bool held(PointerButton button) const;
  bool holds(HeldKey key) const;             // is it held now?
  bool touched() const;                      // a button or a finger is down, anywhere
  bool holds_step() const;                   // on a button that repeats: built anew, it is still held
  Control* under(Vec2 point) const;          // the topmost control that does not ignore the pointer
  Control* hovered() const;
  // A finger can rest where a mouse hovers or presses its right button. It does the latter where a control takes that. Where
  // none does and there is a tip, it reads the tip until it is lifted or moves on. What lies there is not pressed then, unless the
  // tip is only its name.
  bool finger_reads() const;
  Cursor cursor() const;                     // the shape that what lies under the pointer asks for
  Control* focus() const;
  void set_focus(Control* control);

  // A control being dragged, if any: what it carries, and who is told when it ends, wherever that is.
  const Value& dragged() const;
  Signal<> drag_ended;

  // What has just been built is seen when its pictures have been read: until then, for a moment at most, the window keeps what it shows.
  void show_whole();

  double frame_rate() const;
  uint64_t redraws() const;                  // draw lists rebuilt so far; a page at rest adds none

 private:
  friend class Node;
  friend class Renderer;
  friend class Control;
  friend class Fingers;
  struct Inside;
  bool shows_whole() const;
  bool seen(const InputEvent& event);     // by those who watch; true: one of them has swallowed it
  void forget_control(Control& control);  // it leaves: pointer and keyboard let go of it
  void count_redraw();

  std::unique_ptr<Inside> inside_;
  Own<Item> root_;
  Vec2 size_;
  float point_ = 1;
};
