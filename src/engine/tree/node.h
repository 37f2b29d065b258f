// One part of the picture of the game: nodes belong to their parent and live and die with it.
//
// Names are how modules and tests find each other's controls; any text is a name. find() looks through the whole
// branch and skips what is on its way out, so a page that is being replaced never answers for the new one.
// remove() is the normal way out: hidden and forgotten now, freed at the end of the frame. A button may remove the
// page it stands on.
#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <vector>
#include "base/frame.h"
#include "base/object.h"
#include "base/signal.h"

class Control;
class Item;
class Tree;
namespace nodes { void bury(); }

class Node : public Object {
 public:
  Node();
  ~Node() override;

  std::string name;
  bool updating = true;  // false: update() rests, for this node alone

  // ---- family ----
  template <class T, class... A> T& add(A&&... args) { return static_cast<T&>(adopt(make<T>(std::forward<A>(args)...))); }
  Node& adopt(Own<Node> child, int place = -1);  // at a place among its brothers; -1: last, drawn on top
  Own<Node> release();                           // out of its parent, alive; for a new parent
  void move_to(Node& parent);                    // keeps its place in the parent's units
  void put_at(int place);                        // among its brothers: 0 is drawn first
  void put_after(const Node& brother);
  int place() const;

  Node* parent() const { return parent_; }
  const std::vector<Own<Node>>& children() const { return children_; }  // also those on their way out
  bool is_below(const Node& other) const;

  // The first of that name and kind: of its own children, anywhere below, or among its parents.
  template <class T = Node> T* child(std::string_view name) const { return pick<T>([&](const Node& n) { return n.name == name; }, false); }
  template <class T = Node> T* find(std::string_view name) const { return pick<T>([&](const Node& n) { return n.name == name; }, true); }
  template <class T> T* find_kind() const { return pick<T>([](const Node&) { return true; }, true); }
  template <class T> T* above() const {
    for (Node* n = parent_; n; n = n->parent_) if (T* found = dynamic_cast<T*>(n)) return found;
    return nullptr;
  }
  // Every living node below, parents first.
  template <class F> void each(F&& f) const {
    for (size_t i = 0; i < children_.size(); i++) {
      Node* n = children_[i].get();
      if (!n || n->gone()) continue;
      f(*n);
      n->each(f);
    }
  }

  // ---- life ----
  void remove();      // hidden and not found any more from now on; freed at the end of the frame
  void remove_now();  // the rare case: a new node of the same name follows in the same call
  void remove_children();
  virtual Item* as_item() { return nullptr; }        // cheaper than asking for its kind
  virtual Control* as_control() { return nullptr; }
  void end_tasks() override;                         // of the whole branch
  bool in_tree() const { return tree_; }
  Tree& tree() const;  // only while it is in the tree

  Signal<> entered;  // it is in the tree now, its parents before it
  Signal<> left;     // it goes; its tasks have ended, it is still whole

 protected:
  friend class Tree;
  friend void nodes::bury();
  virtual void enter() {}             // set-up that needs the tree
  virtual void update(double) {}      // every frame, with the time since the last one
  virtual void leave() {}
  virtual void step(double seconds) { if (updating) update(seconds); }  // a frame, for it and what is attached to it

 private:
  template <class T, class F> T* pick(const F& fits, bool deep) const {
    for (const auto& n : children_) {
      if (!n || n->gone()) continue;
      if (fits(*n)) if (T* found = dynamic_cast<T*>(n.get())) return found;
      if (deep) if (T* found = n->template pick<T>(fits, true)) return found;
    }
    return nullptr;
  }
  void enter_branch(Tree& tree);
  void leave_branch();
  void forget_branch();
  Own<Node> taken_from_parent();
  void leave_for_good();

  Node* parent_ = nullptr;
  Tree* tree_ = nullptr;
  std::vector<Own<Node>> children_;
  size_t grave_ = 0;          // its place among those that leave, from 1; 0: it stays
  bool has_left_ = false;     // for good: only its parent has to let go of it
  uint64_t updated_ = 0;  // in which frame it was last: brothers may come, go and change places meanwhile
};

namespace nodes {
// The tree's side: what was removed during this frame leaves and is freed.
void bury();
}  // namespace nodes

// named("SettingsModal", game.open_modal("SETTINGS"))
template <class T> T& named(std::string name, T& node) {
  node.name = std::move(name);
  return node;
}
