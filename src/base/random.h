// Random numbers for every roll of the game: PCG32 (M. O'Neill's permuted congruential generator, XSH-RR variant),
// small, quick and the same on every machine. The generator is an object that callers pass along; its state can be
// read and put back, so that a change that could not be saved does not use up a roll.
#pragma once
#include <cstdint>
#include <utility>
#include <vector>

class Random {
 public:
  Random() { randomise(); }
  explicit Random(uint64_t seed_) { seed(seed_); }

  void seed(uint64_t seed);
  void randomise();  // a seed from the system

  uint64_t state() const { return state_; }
  void set_state(uint64_t state) { state_ = state; }

  uint32_t bits();                                    // 32 of them
  double unit();                                      // 0 up to, but never, 1
  double real(double from, double to) { return from + (to - from) * unit(); }
  int64_t whole(int64_t from, int64_t to);            // both ends included, each equally likely
  bool chance(double probability) { return unit() < probability; }  // draws also when it is certain

  // From the last place down, each is swapped with one at or before it.
  template <class T> void shuffle(std::vector<T>& items) {
    for (size_t i = items.size(); i-- > 1;) std::swap(items[i], items[size_t(whole(0, int64_t(i)))]);
  }
  template <class List> const auto& pick(const List& items) { return items[size_t(whole(0, int64_t(items.size()) - 1))]; }

 private:
  uint64_t state_ = 0;
};

// The generator for small things nobody saves: one of three pictures, a colour, a tip.
Random& loose_random();
