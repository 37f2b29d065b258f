#include "base/object.h"
#include "base/must.h"
#include "base/task.h"

Object::~Object() {
  must(!last_task_, "an object is freed through its owner (Own), which ends its tasks first");
  forget();
}

uint64_t Object::id() const {
  static uint64_t last = 0;
  if (!id_) id_ = ++last;
  return id_;
}

void Object::forget() {
  gone_ = true;
  if (!life_) return;
  life_->object = nullptr;
  if (--life_->refs == 0) delete life_;
  life_ = nullptr;
}

void Object::end_tasks() {
  while (last_task_) last_task_->end();
}

AnyHandle::AnyHandle(const Object& object) {
  if (object.gone_) {  // a handle made too late is a dead one, never a second life
    life_ = new Object::Life{nullptr, 1};
    return;
  }
  if (!object.life_) object.life_ = new Object::Life{const_cast<Object*>(&object), 1};
  life_ = object.life_;
  life_->refs++;
}
