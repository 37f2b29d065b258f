#include "base/format.h"
#include <cmath>
#include <cstdio>
#include <cstdlib>
#include <rapidjson/internal/dtoa.h>
#include "base/json.h"
#include "base/maths.h"
#include "base/text.h"

namespace format {
namespace {

// One place to fill: "%+05.1f".
struct Place {
  bool plus = false, zeros = false, left = false;
  int width = 0, decimals = -1;
  char kind = 0;
  size_t end = 0;  // behind it; 0 when it is none
};

Place place_at(std::string_view s, size_t at) {
  Place p;
  for (at++; at < s.size(); at++) {
    if (s[at] == '+') p.plus = true;
    else if (s[at] == '0' && !p.width) p.zeros = true;
    else if (s[at] == '-') p.left = true;
    else break;
  }
  for (; at < s.size() && s[at] >= '0' && s[at] <= '9'; at++) p.width = std::min(p.width * 10 + (s[at] - '0'), 100);
  if (at < s.size() && s[at] == '.') {
    p.decimals = 0;
    for (at++; at < s.size() && s[at] >= '0' && s[at] <= '9'; at++) p.decimals = std::min(p.decimals * 10 + (s[at] - '0'), 20);
  }
  if (at >= s.size() || (s[at] != 's' && s[at] != 'd' && s[at] != 'f')) return {};
  p.kind = s[at];
  p.end = at + 1;
  return p;
}

std::string filled(const Place& p, const Value& value, bool commas) {
  std::string s;
  if (p.kind == 's') s = shown(value);
  else if (p.kind == 'd') s = std::to_string(value.whole());
  else s = fixed(value.real(), p.decimals < 0 ? 6 : p.decimals);
  if (p.kind != 's' && commas && !p.width) s = with_commas(std::move(s));
  if (p.kind != 's' && p.plus && s[0] != '-') s.insert(0, 1, '+');
  size_t length = text::length(s);
  if (length >= size_t(p.width)) return s;
  size_t room = size_t(p.width) - length;
  if (p.left) return s.append(room, ' ');
  bool sign = p.zeros && p.kind != 's' && (s[0] == '-' || s[0] == '+');
  return s.insert(size_t(sign), room, p.zeros && p.kind != 's' ? '0' : ' ');
}

}  // namespace

std::string fill(std::string_view pattern, std::span<const Value> values, bool commas) {
  std::string out;
  size_t used = 0;
  for (size_t at = 0; at < pattern.size();) {
    size_t sign = std::min(pattern.find('%', at), pattern.size());
    out.append(pattern.substr(at, sign - at));
    at = sign;
    if (at == pattern.size()) break;
    if (pattern.substr(at, 2) == "%%") { out += '%'; at += 2; continue; }
    Place place = place_at(pattern, at);
    if (!place.end || used >= values.size()) { out += '%'; at++; continue; }
    out += filled(place, values[used++], commas);
    at = place.end;
  }
  return out;
}

std::string fixed(double n, int decimals) {
  if (!std::isfinite(n)) n = 0;
  char digits[400];
  int length = std::snprintf(digits, sizeof digits, "%.*f", maths::clamp(decimals, 0, 20), n);
  std::string s(digits, size_t(length));
  for (char& c : s) if (c == ',') c = '.';  // whatever the system's locale says
  if (s[0] == '-' && s.find_first_of("123456789") == std::string::npos) s.erase(0, 1);  // no "-0"
  return s;
}

std::string plain(double n) {
  if (!std::isfinite(n)) return "0.0";
  char digits[32];
  std::snprintf(digits, sizeof digits, "%.15g", n);  // 0.1 + 0.2 is 0.3 to a player
  return std::string(digits, rapidjson::internal::dtoa(std::strtod(digits, nullptr), digits));
}

std::string trimmed(double n, int most) {
  std::string s = fixed(n, most);
  if (s.find('.') == std::string::npos) return s;
  while (s.back() == '0') s.pop_back();
  if (s.back() == '.') s.pop_back();
  return s;
}

std::string grouped(const Value& number) {
  return with_commas(number.kind() == Value::REAL ? fixed(std::round(number.real()), 0) : std::to_string(number.whole()));
}

std::string with_commas(std::string number) {
  const bool sign = number[0] == '-' || number[0] == '+';
  for (int at = int(std::min(number.find('.'), number.size())) - 3; at > sign; at -= 3) number.insert(size_t(at), 1, ',');
  return number;
}

std::string compact(double n) {
  constexpr const char* UNITS[] = {"m", "b", "t", "qa", "qi", "sx", "sp", "oc", "no", "dc"};
  if (std::abs(n) < 1e6) return grouped(maths::round(n));
  size_t unit = 0;
  n /= 1e6;
  // Two decimals must never round up to a thousand of the smaller unit.
  for (; std::abs(n) >= 999.995 && unit + 1 < std::size(UNITS); unit++) n /= 1000;
  return trimmed(n, 2) + UNITS[unit];
}

std::string shown(const Value& value) {
  switch (value.kind()) {
    case Value::NONE: return "";
    case Value::TEXT: return value.text();
    case Value::REAL: return plain(value.real());
    default: return json::write(value);
  }
}

}  // namespace format
