// A list of things that come and go all the time, such as enemies, bullets and sparks. They are plain structs that never move
// in memory and are used again, with the room that their own lists have grown to: once it is warm, nothing is allocated.
//
// A loop meets those that were there when it began and have not left since, in the order in which they came. Its body may
// add and remove as it likes. What has left keeps its values until tidy(), so whoever is at work on it can finish.
#pragma once
#include <cstddef>
#include <cstdint>
#include <memory>
#include <vector>

// What stands in a Crowd is one of these.
struct Comer {
  uint32_t serial = 0;  // its own number, never used again; 0 once it has left
  bool here() const { return serial; }
};

// For keeping: answers null from the moment that it leaves. The crowd must outlive it.
template <class T> class Ref {
 public:
  Ref() = default;
  Ref(T& item) : item_(&item), serial_(item.serial) {}
  Ref(T* item) { if (item) *this = Ref(*item); }

  T* get() const { return serial_ && item_->serial == serial_ ? item_ : nullptr; }
  T* operator->() const { return get(); }
  explicit operator bool() const { return get(); }
  uint32_t serial() const { return serial_; }  // also of one that has left
  bool operator==(const Ref&) const = default;

 private:
  T* item_ = nullptr;
  uint32_t serial_ = 0;
};

template <class T> class Crowd {
 public:
  Crowd() = default;
  Crowd(const Crowd&) = delete;

  T& add() {
    if (free_.empty()) grow();
    T& item = *free_.back();
    free_.pop_back();
    item = fresh();  // copied, not moved: its lists keep their room
    item.serial = ++last_;
    order_.push_back(&item);
    here_++;
    return item;
  }
  void remove(T& item) {
    if (!item.serial) return;
    item.serial = 0;
    here_--;
  }
  void clear() { for (T* item : order_) remove(*item); }
  // Makes room of those that have left. Only between two steps, when nobody walks through it or holds one of them.
  void tidy() {
    if (here_ == order_.size()) return;
    size_t kept = 0;
    for (T* item : order_) {
      if (item->serial) order_[kept++] = item;
      else free_.push_back(item);
    }
    order_.resize(kept);
  }

  size_t size() const { return here_; }
  bool empty() const { return !here_; }
  T* first() const { return empty() ? nullptr : &*begin(); }

  class Walk {
   public:
    Walk(const std::vector<T*>& order, size_t end) : order_(order), end_(end) { skip(); }
    T& operator*() const { return *order_[at_]; }
    Walk& operator++() { at_++; skip(); return *this; }
    bool operator!=(std::nullptr_t) const { return at_ < end_; }

   private:
    void skip() { while (at_ < end_ && !order_[at_]->serial) at_++; }
    const std::vector<T*>& order_;
    size_t at_ = 0, end_;
  };
  Walk begin() const { return {order_, order_.size()}; }
  std::nullptr_t end() const { return nullptr; }

 private:
  static const T& fresh() { static const T made; return made; }
  void grow() {
    constexpr size_t MORE = 32;
    blocks_.push_back(std::make_unique<T[]>(MORE));
    for (size_t i = MORE; i-- > 0;) free_.push_back(&blocks_.back()[i]);
    free_.reserve(blocks_.size() * MORE);
    order_.reserve(blocks_.size() * MORE);
  }

  std::vector<std::unique_ptr<T[]>> blocks_;
  std::vector<T*> order_, free_;
  size_t here_ = 0;
  uint32_t last_ = 0;
};
