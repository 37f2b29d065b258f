// A node that can be seen: it has a place, a turn and a size in its parent's units, a tint, and draws itself.
//
// draw() fills a list of commands in the item's own units. The list is kept and replayed until redraw() asks for a
// new one; moving, turning, tinting and hiding need no redraw. An item draws beneath its children.
#pragma once
#include <functional>
#include "base/color.h"
#include "base/geometry.h"
#include "engine/canvas/box_style.h"
#include "engine/canvas/material.h"
#include "engine/tree/node.h"

class Canvas;
struct DrawList;

class Item : public Node {
 public:
  Item();
  ~Item() override;
  Item* as_item() override { return this; }

  Vec2 position;
  double rotation = 0;
  Vec2 scale{1, 1};
  Vec2 pivot;            // turns and grows about this point, in its own units
  Vec2 shift;            // for motion: seen so far from its place, which pages and containers go on setting
  bool visible = true;
  Color tint = WHITE;      // multiplies it and everything below; channels above 1 brighten
  Color own_tint = WHITE;  // multiplies only what it draws itself

  int z = 0;                   // added to the parent's; higher is drawn later, equal ones in tree order
  bool z_absolute = false;     // not added to the parent's
  bool behind_parent = false;  // beneath its parent's own drawing
  bool sort_children = false;  // children lower on the screen are drawn later

  bool clips = false;      // children are cut off at its bounds
  float clip_radius = 0;   // and at their rounded corners
  Sides clip_fade;         // and so far before each side they begin to fade
  Blend blend = Blend::NORMAL;  // of what it draws itself
  Material material;            // shades what it draws itself; empty: none

  void redraw();
  Signal<Canvas&> drawn;   // others add to its drawing: they draw over it, in its units

  Transform local() const;
  Transform global() const;                                // to the root's units: pixels of the rendered picture
  Vec2 to_global(Vec2 own) const { return global() * own; }
  Vec2 to_own(Vec2 global_point) const { return global().inverse() * global_point; }
  bool shown() const;                                      // it and all its parents are visible, and it is in the tree
  virtual int layer_number() const { return 0; }           // above 0: a Layer
  virtual Rect bounds() const { return {}; }               // in its own units; what clips and is hit

 protected:
  virtual void draw(Canvas&) {}

 private:
  friend class Renderer;
  friend class Tree;
  // All that belongs to its own drawing: its commands, then what others add.
  virtual void paint(Canvas& canvas);
  std::shared_ptr<DrawList> list_;  // the renderer's
  bool needs_redraw_ = true;
};

// An item that draws with a function: add<Drawing>([=](Canvas& canvas) { … })
class Drawing : public Item {
 public:
  explicit Drawing(std::function<void(Canvas&)> paint) : paint_(std::move(paint)) {}

 protected:
  void draw(Canvas& canvas) override { paint_(canvas); }

 private:
  std::function<void(Canvas&)> paint_;
};

// A field that its item shows: writing another value asks for a redraw, and tells the layout when it may need more room.
// Reads like the value itself; `*field` and `field->` reach into it.
template <class T> class Shown {
 public:
  Shown(Item& item, T value = {}) : item_(item), value_(std::move(value)) {}
  Shown(const Shown&) = delete;
  Shown& operator=(const Shown& other) { return *this = other.value_; }
  Shown& operator=(T value) {
    if (value_ == value) return *this;
    value_ = std::move(value);
    changed();
    return *this;
  }
  operator const T&() const { return value_; }
  const T& operator*() const { return value_; }
  const T* operator->() const { return &value_; }

 private:
  void changed();
  Item& item_;
  T value_;
};

// Tells the item that something it shows has changed (what Shown does by itself).
void shown_changed(Item& item);
template <class T> void Shown<T>::changed() { shown_changed(item_); }
