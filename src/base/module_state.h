// State that belongs to a module and lives as long as the program: caches, last choices. It registers itself, so that
// one call takes the whole game back to how it starts.
#pragma once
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
