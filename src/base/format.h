// Numbers as texts, and patterns with places to fill: "%s", "%d", "%02d", "%.1f", "%+d", "%%".
// Patterns come from translations, so they are data: a place without a value stays as it stands, a value too many
// is left out, and a filled-in value is never read as a pattern again.
#pragma once
#include <cstdint>
#include <initializer_list>
#include <span>
#include <string>
#include <string_view>
#include "base/value.h"

namespace format {

// `commas`: numbers are written as players read them, "12,000". What locale.h fills has them; keys and dates have none.
std::string fill(std::string_view pattern, std::span<const Value> values, bool commas = false);
template <class... A> std::string fill(std::string_view pattern, const A&... values) {
  const Value all[sizeof...(A) + 1] = {Value(values)...};
  return fill(pattern, std::span<const Value>(all, sizeof...(A)));
}

std::string fixed(double n, int decimals);        // "12.50"
std::string plain(double n);                      // fewest digits, at least one decimal: "15.0", "0.75"
std::string trimmed(double n, int most = 2);      // at most so many decimals, none that are zero: "5", "1.5"
std::string grouped(const Value& number);         // "1,234,567"; reals are rounded first
std::string with_commas(std::string number);      // of one already written: "+1,234.50"
std::string compact(double n);                    // damage and other large amounts: "999,999", "1.23m", "2.5b"

// A value as a text, as "%s" shows it.
std::string shown(const Value& value);

}  // namespace format
