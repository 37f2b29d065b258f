// What may stand in a file after a disk has gone bad, or somebody has been at it with a text editor.
#pragma once
#include <string>
#include "base/json.h"
#include "base/random.h"

namespace garbled {

inline Value nonsense(Random& dice) {
  const Value all[] = {Value(), true, -1, 0, 1e308, INT64_MAX, INT64_MIN, 0.5, "", "no such thing", std::string(100'000, 'x'), "\xff\xfe", Value::list(), Value::dict(),
                       list_of(list_of(list_of(1))), dict_of("", dict_of("id", -1))};
  return all[dice.whole(0, std::size(all) - 1)];
}

// Somewhere within it one value is another. Numbers often stay near what they were: those may be accepted.
inline Value document(const Value& value, Random& dice) {
  if (value.is_number() && dice.chance(0.7)) return value.real() * dice.real(-1, 3) + dice.real(-5, 5);
  if (value.size() == 0 || value.is_text() || dice.chance(0.05)) return nonsense(dice);
  const size_t place = size_t(dice.whole(0, int64_t(value.size()) - 1));
  Value changed = value;
  if (value.is_list()) changed.set(place, document(value[place], dice));
  else changed.set(value.name_at(place), document(value[value.name_at(place)], dice));
  return changed;
}

inline std::string text(std::string text, Random& dice) {
  const auto read = json::read(text);
  if (read && read->size() && dice.chance(0.7)) return json::write(document(*read, dice));
  if (text.empty() || dice.chance(0.1)) return std::string(size_t(dice.whole(0, 3000)), char(dice.whole(0, 255)));
  if (dice.chance(0.2)) return text.substr(0, size_t(dice.whole(0, int64_t(text.size()))));
  for (int64_t times = dice.whole(1, 8); times > 0; times--) text[size_t(dice.whole(0, int64_t(text.size()) - 1))] = char(dice.whole(0, 255));
  return text;
}

}  // namespace garbled
