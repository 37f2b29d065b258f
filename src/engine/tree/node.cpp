#include "engine/tree/node.h"
#include <algorithm>
#include "base/must.h"
#include "engine/tree/item.h"
#include "engine/tree/tree.h"

namespace {

// Nodes marked for removal, and those taken out at once: a node may be in the middle of its own code, so all are freed
// at the end of the frame.
struct Graveyard {
  std::vector<Node*> leaving;         // none: it was freed by somebody else meanwhile
  std::vector<Own<Node>> taken_out;
};
Graveyard graveyard;

}  // namespace

Node::Node() = default;

Node::~Node() {
  if (grave_) graveyard.leaving[grave_ - 1] = nullptr;
}

Node& Node::adopt(Own<Node> child, int place) {
  Node& node = *child;
  node.parent_ = this;
  auto at = place < 0 || size_t(place) >= children_.size() ? children_.end() : children_.begin() + place;
  children_.insert(at, std::move(child));
  if (tree_) node.enter_branch(*tree_);
  return node;
}

Own<Node> Node::taken_from_parent() {
  if (!must(parent_, "a node that is moved has a parent")) return nullptr;
  auto& brothers = parent_->children_;
  auto it = std::find_if(brothers.begin(), brothers.end(), [&](const Own<Node>& n) { return n.get() == this; });
  Own<Node> self = std::move(*it);
  brothers.erase(it);
  parent_ = nullptr;
  return self;
}

Own<Node> Node::release() {
  if (tree_) leave_branch();
  return taken_from_parent();
}

void Node::move_to(Node& parent) {
  bool same_tree = tree_ && tree_ == parent.tree_;
  if (tree_ && !same_tree) leave_branch();
  Own<Node> self = taken_from_parent();
  if (!self) return;
  self->parent_ = &parent;
  parent.children_.push_back(std::move(self));
  if (parent.tree_ && !same_tree) enter_branch(*parent.tree_);
}

void Node::put_at(int place) {
  Node* parent = parent_;
  Own<Node> self = taken_from_parent();
  if (!self) return;
  self->parent_ = parent;
  auto& brothers = parent->children_;
  brothers.insert(brothers.begin() + std::clamp<std::ptrdiff_t>(place, 0, std::ptrdiff_t(brothers.size())), std::move(self));
}

void Node::put_after(const Node& brother) {
  if (!must(brother.parent_ == parent_ && &brother != this, "a node is put after a brother of its own")) return;
  int to = brother.place();
  put_at(place() < to ? to : to + 1);
}

int Node::place() const {
  if (!parent_) return 0;
  const auto& brothers = parent_->children_;
  return int(std::find_if(brothers.begin(), brothers.end(), [&](const Own<Node>& n) { return n.get() == this; }) - brothers.begin());
}

bool Node::is_below(const Node& other) const {
  for (const Node* n = parent_; n; n = n->parent_) if (n == &other) return true;
  return false;
}

Tree& Node::tree() const {
  must(tree_, "the tree is asked for only by nodes in it");
  return *tree_;
}

void Node::enter_branch(Tree& tree) {
  if (tree_) return;
  tree_ = &tree;
  enter();
  entered.emit();
  tree.node_entered.emit(*this);
  for (size_t i = 0; i < children_.size(); i++) children_[i]->enter_branch(tree);
}

void Node::end_tasks() {
  Object::end_tasks();
  for (size_t i = 0; i < children_.size(); i++) children_[i]->end_tasks();
}

void Node::leave_branch() {
  if (!tree_) return;
  for (size_t i = 0; i < children_.size(); i++) children_[i]->leave_branch();
  if (Control* control = as_control()) tree_->forget_control(*control);
  leave();
  left.emit();
  tree_ = nullptr;
}

void Node::forget_branch() {
  forget();
  for (size_t i = 0; i < children_.size(); i++) children_[i]->forget_branch();
}

void Node::remove() {
  if (grave_) return;
  if (Item* item = as_item()) item->visible = false;
  forget_branch();
  graveyard.leaving.push_back(this);
  grave_ = graveyard.leaving.size();
}

void Node::leave_for_good() {
  if (Item* item = as_item()) item->visible = false;
  forget_branch();
  end_tasks();
  leave_branch();
  has_left_ = true;
}

void Node::remove_now() {
  leave_for_good();
  if (parent_) graveyard.taken_out.push_back(taken_from_parent());
}

void Node::remove_children() {
  for (size_t i = 0; i < children_.size(); i++) children_[i]->remove();
}

void nodes::bury() {
  auto& [leaving, taken_out] = graveyard;
  while (!leaving.empty() || !taken_out.empty()) {
    for (size_t i = 0; i < leaving.size(); i++) if (leaving[i]) leaving[i]->leave_for_good();  // leaving may remove more: those go in the same breath
    // Each parent lets go of all at once, since a list of thousands may go.
    for (Node* node : leaving) {
      if (!node || !node->parent_) continue;
      auto& brothers = node->parent_->children_;
      size_t stay = 0;
      for (Own<Node>& brother : brothers) {
        if (!brother->has_left_) {
          brothers[stay++] = std::move(brother);
          continue;
        }
        brother->parent_ = nullptr;
        taken_out.push_back(std::move(brother));
      }
      brothers.resize(stay);
    }
    for (Node* node : leaving) if (node) node->grave_ = 0;
    leaving.clear();
    auto gone = std::exchange(taken_out, {});
  }
}
