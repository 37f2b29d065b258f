#include "base/task.h"

void TaskBase::leave() {
  if (owner) std::erase(owner->tasks_, this);
  owner = nullptr;
}

void TaskBase::settle() {
  if (--running) return;
  if (shared->done) finish();
  else if (shared->cut) end();
}

void TaskBase::finish() {
  TaskShared* held = shared;
  TaskBase* next = std::exchange(held->waiter, nullptr);
  leave();
  frame.destroy();
  held->release();
  if (next) next->resume();
}

void TaskBase::end() {
  TaskShared* held = shared;
  held->cut = true;
  leave();
  if (running) return;  // in the middle of its own code: it ends at its next wait
  held->over = true;
  TaskBase* next = std::exchange(held->waiter, nullptr);
  frame.destroy();
  held->release();
  if (next) next->end();
}
