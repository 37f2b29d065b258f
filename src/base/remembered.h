// What was worked out holds as long as what it was made from: the index of a document, a sum over the player's record.
//   ModuleState<Remembered<Book>> known;
//   return known->from({heroes, bosses}, [&] { return make_book(heroes, bosses); });
#pragma once
#include <algorithm>
#include <initializer_list>
#include <vector>
#include "base/value.h"

class Sources {
 public:
  // Is one of them another record than last time, and be it an equal one? Texts and numbers are compared by what they say.
  bool changed(std::initializer_list<Value> now) {
    auto same = [](const Value& a, const Value& b) { return a.same_as(b) || (a.is_text() && a == b); };
    if (std::equal(now.begin(), now.end(), last_.begin(), last_.end(), same)) return false;
    last_ = now;
    return true;
  }

 private:
  std::vector<Value> last_;
};

template <class T> class Remembered {
 public:
  template <class Make> const T& from(std::initializer_list<Value> sources, const Make& make) {
    if (sources_.changed(sources)) answer_ = make();
    return answer_;
  }

 private:
  Sources sources_;
  T answer_{};
};
