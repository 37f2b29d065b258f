// Something happened: those who asked are told, in the order in which they connected.
// An emission reaches the listeners that were connected when it began, leaves out those whose owner is gone meanwhile, and
// survives the death of the sender.
#pragma once
#include <algorithm>
#include <functional>
#include <memory>
#include <vector>
#include "base/object.h"

template <class... A> class Signal {
 public:
  using Listener = std::function<void(A...)>;

  void connect(Listener listener) { add({}, std::move(listener), false); }
  void connect(const Object& owner, Listener listener) { add(AnyHandle(owner), std::move(listener), false); }  // while the owner lives
  void once(Listener listener) { add({}, std::move(listener), true); }

  bool connected() const { return list_ && !list_->slots.empty(); }

  template <class... B> void emit(B&&... args) const {
    if (!list_) return;
    auto held = list_;  // connecting and disconnecting while it runs works on a copy
    for (const auto& slot : held->slots) {
      if (!slot->on || (slot->owner.was_set() && !slot->owner.object())) continue;
      if (slot->once) slot->on = false;
      auto living = slot;
      living->call(args...);
    }
  }

 private:
  struct Slot { AnyHandle owner; Listener call; bool once, on = true; };
  struct List { std::vector<std::shared_ptr<Slot>> slots; };

  void add(AnyHandle owner, Listener listener, bool once) {
    tidy();
    if (!list_) list_ = std::make_shared<List>();
    list_->slots.push_back(std::make_shared<Slot>(Slot{std::move(owner), std::move(listener), once}));
  }
  void tidy() {  // drops the dead, on a list that no emission is walking
    if (!list_) return;
    if (list_.use_count() > 1) list_ = std::make_shared<List>(*list_);
    std::erase_if(list_->slots, [](const auto& slot) { return !slot->on || (slot->owner.was_set() && !slot->owner.object()); });
  }

  std::shared_ptr<List> list_;
};
