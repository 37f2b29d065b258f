// JSON texts in and out. Reading takes any text, also a hostile one: what is not JSON from end to end is no value.
#pragma once
#include <optional>
#include <string>
#include <string_view>
#include "base/value.h"

namespace json {

// Deeper nesting than this is refused.
constexpr int MAX_DEPTH = 256;

// The whole text as a value, or nothing: empty text, a rest behind the value, bad UTF-8, numbers beyond a double.
std::optional<Value> read(std::string_view text);
// The same where only an object is of use: anything else reads as an empty dictionary.
Value read_object(std::string_view text);

enum class Layout {
  LINE,     // no white space
  TABS,     // a line for each entry, one tab a level
  BLANKS,   // the same with two blanks
};
enum class Order { KEPT, SORTED };  // names of every dictionary as they stand, or by text order

// Wholes are written without a fraction and reals with one (5.0), so each kind reads back as itself.
// Reals take the fewest digits that read back to the same number. What JSON cannot say (infinity) is written as 0,
// and broken bytes as U+FFFD: whatever is written can be read again.
std::string write(const Value& value, Layout layout = Layout::LINE, Order order = Order::KEPT);

// A text as a JSON string, in its quotes; safe to paste into a script of the page.
std::string quoted(std::string_view text);

}  // namespace json
