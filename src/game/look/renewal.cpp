#include "game/look/renewal.h"
#include "engine/controls/field.h"
#include "engine/tree/tree.h"

namespace renewal {
namespace {

class HalfDone : public Behaviour {};

class Waiting : public Behaviour {
 public:
  void ask(Action build) { build_ = std::move(build); }

 protected:
  void update(double) override {
    if (!build_ || in_hand(control())) return;
    at_frame_end(control(), std::exchange(build_, nullptr));
  }

 private:
  Action build_;
};

bool stands_half_done(const Control& one) {
  if (!one.shown()) return false;
  if (one.behaviour<HalfDone>()) return true;
  const auto* field = dynamic_cast<const TextField*>(&one);
  return field && field->editable && (field->focused() || field->written());
}

}  // namespace

void when_free(Control& part, Action build) {
  Waiting* waiting = part.behaviour<Waiting>();
  (waiting ? *waiting : part.attach<Waiting>()).ask(std::move(build));
}

bool in_hand(const Control& part) { return part.in_tree() && (part.tree().touched() || half_done(part)); }

bool half_done(const Control& part) {
  bool found = false;
  part.each([&found](Node& node) { found = found || (node.as_control() && stands_half_done(*node.as_control())); });
  return found;
}

void keep(Control& half_done) { half_done.attach<HalfDone>(); }

}  // namespace renewal
