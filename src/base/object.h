// Anything that lives longer than one call: nodes, the player's profile, clients. An object has an owner, a number of
// its own, a small dictionary of marks for facts that travel between modules, and the tasks that wait on its behalf.
//
// What is kept beyond the current call is a Handle: it answers null from the moment the object is on its way out.
#pragma once
#include <cstdint>
#include <memory>
#include <type_traits>
#include <utility>
#include "base/value.h"

struct TaskBase;

class Object {
 public:
  Object() = default;
  Object(const Object&) = delete;
  Object& operator=(const Object&) = delete;
  virtual ~Object();

  uint64_t id() const;               // never 0, never used again
  bool gone() const { return gone_; }

  // From now on every handle to it answers null. Its tasks go on until end_tasks().
  void forget();
  // Stops whatever waits on its behalf; guards in those tasks run now.
  virtual void end_tasks();

  Value marks;

 private:
  friend struct TaskBase;
  friend class AnyHandle;
  struct Life { Object* object; int refs; };
  TaskBase* last_task_ = nullptr;  // the youngest; each knows the one before
  mutable Life* life_ = nullptr;
  mutable uint64_t id_ = 0;
  bool gone_ = false;
};

class AnyHandle {
 public:
  AnyHandle() = default;
  explicit AnyHandle(const Object& object);
  AnyHandle(const AnyHandle& other) : life_(other.life_) { if (life_) life_->refs++; }
  AnyHandle(AnyHandle&& other) noexcept : life_(std::exchange(other.life_, nullptr)) {}
  AnyHandle& operator=(AnyHandle other) noexcept { std::swap(life_, other.life_); return *this; }
  ~AnyHandle() { if (life_ && --life_->refs == 0) delete life_; }
  Object* object() const { return life_ ? life_->object : nullptr; }
  bool was_set() const { return life_; }  // tells "never pointed anywhere" from "gone"

 private:
  Object::Life* life_ = nullptr;
};

template <class T> class Handle {
 public:
  Handle() = default;
  Handle(T& object) : any_(object) {}
  Handle(T* object) { if (object) any_ = AnyHandle(*object); }
  template <class U> requires std::derived_from<U, T> Handle(const Handle<U>& other) : any_(other.any()) {}

  T* get() const { return static_cast<T*>(any_.object()); }
  T* operator->() const { return get(); }
  T& operator*() const { return *get(); }
  explicit operator bool() const { return any_.object(); }
  bool operator==(const Handle& other) const { return get() == other.get(); }
  bool operator==(const T* other) const { return get() == other; }
  const AnyHandle& any() const { return any_; }

 private:
  AnyHandle any_;
};

// The one who owns an object. Its tasks end before it is taken apart, so they never see half of it.
struct Free {
  void operator()(Object* object) const {
    object->forget();
    object->end_tasks();
    delete object;
  }
};
template <class T> using Own = std::unique_ptr<T, Free>;
template <class T, class... A> Own<T> make(A&&... args) { return Own<T>(new T(std::forward<A>(args)...)); }
