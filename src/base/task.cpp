#include "base/task.h"

void TaskBase::begin(Object& object) {
  owner = &object;
  older = std::exchange(object.last_task_, this);
  if (older) older->younger = this;
}

void TaskBase::leave() {
  if (!owner) return;
  (younger ? younger->older : owner->last_task_) = older;
  if (older) older->younger = younger;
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

void TaskLine::Place::join(TaskLine& line, TaskBase* task) {
  leave();
  task_ = task;
  behind_ = &line.ends_;
  before_ = std::exchange(line.ends_.before_, this);
  before_->behind_ = this;
}

void TaskLine::Place::leave() {
  before_->behind_ = behind_;
  behind_->before_ = before_;
  before_ = behind_ = this;
}

void TaskLine::resume_all() {
  TaskLine now;
  if (ends_.behind_ == &ends_) return;
  now.ends_.behind_ = std::exchange(ends_.behind_, &ends_);
  now.ends_.before_ = std::exchange(ends_.before_, &ends_);
  now.ends_.behind_->before_ = now.ends_.before_->behind_ = &now.ends_;
  while (now.ends_.behind_ != &now.ends_) {  // resuming one may end others, which leave the line
    Place& first = *now.ends_.behind_;
    first.leave();
    first.task_->resume();
  }
}

void TaskLine::forget_all() { while (ends_.behind_ != &ends_) ends_.behind_->leave(); }

TaskLine& TaskLine::operator=(TaskLine&& other) {
  forget_all();
  other.forget_all();
  return *this;
}
