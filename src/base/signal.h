// Something happened: those who asked are told, in the order in which they connected.
// An emission reaches the listeners that were connected when it began, leaves out those disconnected meanwhile or
// whose owner is gone, and survives the death of the sender.
#pragma once
#include <algorithm>
#include <functional>
#include <memory>
#include <vector>
#include "base/object.h"

template <class... A> class Signal {
 public:
  using Listener = std::function<void(A...)>;

  // Every connect answers a number by which it can be taken back.
  int connect(Listener listener) { return add({}, std::move(listener), false); }
  int connect(const Object& owner, Listener listener) { return add(AnyHandle(owner), std::move(listener), false); }  // while the owner lives
  int once(Listener listener) { return add({}, std::move(listener), true); }

  void disconnect(int number) {
    if (!list_) return;
    for (auto& slot : list_->slots) if (slot->number == number) slot->on = false;
    tidy();
  }
  void disconnect_all() {
    if (!list_) return;
    for (auto& slot : list_->slots) slot->on = false;
    list_.reset();
  }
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
  struct Slot { AnyHandle owner; Listener call; int number; bool once, on = true; };
  struct List { std::vector<std::shared_ptr<Slot>> slots; };

  int add(AnyHandle owner, Listener listener, bool once) {
    tidy();
    if (!list_) list_ = std::make_shared<List>();
    list_->slots.push_back(std::make_shared<Slot>(Slot{std::move(owner), std::move(listener), ++last_, once}));
    return last_;
  }
  void tidy() {  // drops the dead, on a list that no emission is walking
    if (!list_) return;
    if (list_.use_count() > 1) list_ = std::make_shared<List>(*list_);
    std::erase_if(list_->slots, [](const auto& slot) { return !slot->on || (slot->owner.was_set() && !slot->owner.object()); });
  }

  std::shared_ptr<List> list_;
  int last_ = 0;
};
