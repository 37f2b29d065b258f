// State that belongs to a module and lives as long as the program: caches, last choices. It registers itself, so that
// one call takes the whole game back to how it starts.
#pragma once
#include <optional>
#include <utility>

class AnyModuleState {
 public:
  AnyModuleState();
  virtual ~AnyModuleState() = default;
  virtual void reset() = 0;
  static void reset_all();

 private:
  AnyModuleState* next_;
};

// ModuleState<Cache> cache;  …  cache->pictures
template <class T> class ModuleState : public AnyModuleState {
 public:
  T* operator->() { return &value_; }
  T& operator*() { return value_; }
  void reset() override { value_ = T(); }

 private:
  T value_{};
};

// What is read from the game's files when it is first needed.
// const Rules& rules() { static ReadOnce<Rules> all(read); return *all; }
template <class T> class ReadOnce : public AnyModuleState {
 public:
  explicit ReadOnce(T (*read)()) : read_(read) {}
  const T& operator*() {
    if (!value_) value_ = read_();
    return *value_;
  }
  void reset() override { value_.reset(); }

 private:
  T (*const read_)();
  std::optional<T> value_;
};
