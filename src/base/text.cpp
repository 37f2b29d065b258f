#include "base/text.h"
#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <limits>
#include <locale>
#include <sstream>
#include <unicode/uchar.h>

namespace text {
namespace {

constexpr uint32_t BROKEN = 0xFFFD;

bool digit(char c) { return c >= '0' && c <= '9'; }
bool blank(uint32_t c) { return c == ' ' || (c >= '\t' && c <= '\r') || c == 0xA0 || c == 0x3000 || c == 0xFEFF; }

template <class F> std::string mapped(std::string_view s, F map) {
  std::string out;
  out.reserve(s.size());
  for (size_t at = 0; at < s.size();) append(out, map(next(s, at)));
  return out;
}

// Digits as a whole number that stops at the ends of 64 bits.
int64_t held(std::string_view digits, bool minus) {
  uint64_t n = 0, most = minus ? uint64_t(INT64_MAX) + 1 : uint64_t(INT64_MAX);
  for (char c : digits) {
    uint64_t d = uint64_t(c - '0');
    if (n > (most - d) / 10) return minus ? INT64_MIN : INT64_MAX;
    n = n * 10 + d;
  }
  return minus ? int64_t(-n) : int64_t(n);
}

}  // namespace

uint32_t next(std::string_view s, size_t& at) {
  auto byte = [&](size_t i) { return static_cast<unsigned char>(s[i]); };
  uint32_t first = byte(at++);
  if (first < 0x80) return first;
  int more = first >= 0xF0 ? 3 : first >= 0xE0 ? 2 : 1;
  if (first < 0xC2 || first > 0xF4 || at + size_t(more) > s.size()) return BROKEN;
  uint32_t c = first & (0x3Fu >> more);
  for (int i = 0; i < more; i++) {
    if ((byte(at + size_t(i)) & 0xC0) != 0x80) return BROKEN;
    c = c << 6 | (byte(at + size_t(i)) & 0x3F);
  }
  if ((more == 2 && (c < 0x800 || (c >= 0xD800 && c < 0xE000))) || (more == 3 && (c < 0x10000 || c > 0x10FFFF))) return BROKEN;
  at += size_t(more);
  return c;
}

void append(std::string& s, uint32_t c) {
  if (c < 0x80) { s += char(c); return; }
  if (c < 0x800) s += char(0xC0 | c >> 6);
  else {
    if (c < 0x10000) s += char(0xE0 | c >> 12);
    else { s += char(0xF0 | c >> 18); s += char(0x80 | (c >> 12 & 0x3F)); }
    s += char(0x80 | (c >> 6 & 0x3F));
  }
  s += char(0x80 | (c & 0x3F));
}

size_t length(std::string_view s) {
  size_t count = 0;
  for (size_t at = 0; at < s.size(); count++) next(s, at);
  return count;
}

std::string left(std::string_view s, size_t characters) {
  size_t at = 0;
  while (characters-- && at < s.size()) next(s, at);
  return std::string(s.substr(0, at));
}

std::string from(std::string_view s, size_t character) {
  size_t at = 0;
  while (character-- && at < s.size()) next(s, at);
  return std::string(s.substr(at));
}

std::u32string characters(std::string_view s) {
  std::u32string out;
  for (size_t at = 0; at < s.size();) out += char32_t(next(s, at));
  return out;
}

std::string valid(std::string_view s) { return mapped(s, [](uint32_t c) { return c; }); }

std::string trim(std::string_view s) {
  size_t from = 0, to = 0;
  bool inside = false;
  for (size_t at = 0; at < s.size();) {
    size_t begin = at;
    if (blank(next(s, at))) continue;
    if (!inside) from = begin, inside = true;
    to = at;
  }
  return std::string(s.substr(from, to - from));
}

std::string lower(std::string_view s) { return mapped(s, [](uint32_t c) { return uint32_t(u_tolower(UChar32(c))); }); }
std::string upper(std::string_view s) { return mapped(s, [](uint32_t c) { return uint32_t(u_toupper(UChar32(c))); }); }

std::string first_upper(std::string_view s) {
  if (s.empty()) return {};
  size_t at = 0;
  std::string out;
  append(out, uint32_t(u_toupper(UChar32(next(s, at)))));
  return out.append(s.substr(at));
}

std::string words_from_id(std::string_view id) {
  std::vector<std::string> words;
  for (const std::string& word : split(id, "_")) if (!word.empty()) words.push_back(first_upper(lower(word)));
  return join(words, " ");
}

std::vector<std::string> split(std::string_view s, std::string_view by) {
  std::vector<std::string> parts;
  if (by.empty()) return {std::string(s)};
  for (;;) {
    size_t at = s.find(by);
    parts.emplace_back(s.substr(0, at));
    if (at == std::string_view::npos) return parts;
    s.remove_prefix(at + by.size());
  }
}

std::string join(const std::vector<std::string>& parts, std::string_view by) {
  std::string out;
  for (size_t i = 0; i < parts.size(); i++) (i ? out.append(by) : out).append(parts[i]);
  return out;
}

std::string replace(std::string_view s, std::string_view what, std::string_view by) { return join(split(s, what), by); }
bool contains(std::string_view s, std::string_view what) { return s.find(what) != std::string_view::npos; }
bool begins(std::string_view s, std::string_view with) { return s.substr(0, with.size()) == with; }
bool ends(std::string_view s, std::string_view with) { return s.size() >= with.size() && s.substr(s.size() - with.size()) == with; }

std::string base_name(std::string_view path) {
  path.remove_prefix(path.rfind('/') + 1);  // nothing found is -1
  size_t dot = path.rfind('.');
  return std::string(path.substr(0, dot == 0 ? path.size() : dot));
}

std::string without_tags(std::string_view s) {
  std::string out;
  while (!s.empty()) {
    size_t open = s.find('['), close = open == std::string_view::npos ? open : s.find(']', open);
    if (close == std::string_view::npos) return out.append(s);
    out.append(s.substr(0, open));
    s.remove_prefix(close + 1);
  }
  return out;
}

bool is_whole(std::string_view s) {
  if (!s.empty() && (s[0] == '+' || s[0] == '-')) s.remove_prefix(1);
  return !s.empty() && std::all_of(s.begin(), s.end(), digit);
}

bool is_number(std::string_view s) {
  size_t at = !s.empty() && (s[0] == '+' || s[0] == '-'), digits = 0, points = 0;
  for (; at < s.size() && (digit(s[at]) || s[at] == '.'); at++) (s[at] == '.' ? points : digits)++;
  if (!digits || points > 1) return false;
  return at == s.size() || ((s[at] == 'e' || s[at] == 'E') && is_whole(s.substr(at + 1)));
}

bool is_identifier(std::string_view s) {
  if (s.empty() || digit(s[0])) return false;
  return std::all_of(s.begin(), s.end(), [](char c) { return digit(c) || c == '_' || (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z'); });
}

bool has_thai(std::string_view s) {
  for (size_t at = 0; at < s.size();) if (uint32_t c = next(s, at); c >= 0xE00 && c <= 0xE7F) return true;
  return false;
}

int64_t typed_whole(std::string_view s) {
  std::string digits;
  bool minus = false;
  for (char c : s) {
    if (c == '.') break;
    if (c == '-' && digits.empty()) minus = true;
    if (digit(c)) digits += c;
  }
  return held(digits, minus);
}

int64_t to_whole(std::string_view s, int64_t otherwise) {
  if (!is_whole(s)) return otherwise;
  bool sign = !digit(s[0]);
  return held(s.substr(sign), s[0] == '-');
}

double to_real(std::string_view s, double otherwise) {
  if (!is_number(s)) return otherwise;
  std::istringstream in{std::string(s)};
  in.imbue(std::locale::classic());
  double n = 0;
  in >> n;  // out of range gives the largest number there is
  return n;
}

int64_t first_number(std::string_view s) {
  size_t from = 0;
  while (from < s.size() && !digit(s[from])) from++;
  size_t to = from;
  while (to < s.size() && digit(s[to])) to++;
  return held(s.substr(from, to - from), false);
}

bool natural_less(std::string_view a, std::string_view b) {
  size_t i = 0, j = 0;
  while (i < a.size() && j < b.size()) {
    if (digit(a[i]) && digit(b[j])) {
      size_t p = i, q = j;
      while (p < a.size() && digit(a[p])) p++;
      while (q < b.size() && digit(b[q])) q++;
      int64_t m = held(a.substr(i, p - i), false), n = held(b.substr(j, q - j), false);
      if (m != n) return m < n;
      i = p, j = q;
      continue;
    }
    UChar32 c = u_tolower(UChar32(next(a, i))), d = u_tolower(UChar32(next(b, j)));
    if (c != d) return c < d;
  }
  return j < b.size();
}

std::string url_encoded(std::string_view s) {
  static constexpr char HEX[] = "0123456789ABCDEF";
  std::string out;
  for (char c : s) {
    auto u = static_cast<unsigned char>(c);
    if (digit(c) || (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || std::string_view("-_.~").find(c) != std::string_view::npos) out += c;
    else { out += '%'; out += HEX[u >> 4]; out += HEX[u & 15]; }
  }
  return out;
}

std::string url_decoded(std::string_view s) {
  auto value = [](char c) { return digit(c) ? c - '0' : c >= 'a' && c <= 'f' ? c - 'a' + 10 : c >= 'A' && c <= 'F' ? c - 'A' + 10 : -1; };
  std::string out;
  for (size_t i = 0; i < s.size(); i++) {
    int high = s[i] == '%' && i + 2 < s.size() ? value(s[i + 1]) : -1, low = high >= 0 ? value(s[i + 2]) : -1;
    if (low < 0) { out += s[i]; continue; }
    out += char(high << 4 | low);
    i += 2;
  }
  return out;
}

uint32_t hash(std::string_view s) {
  uint32_t h = 5381;
  for (size_t at = 0; at < s.size();) h = h * 33 + next(s, at);
  return h;
}

}  // namespace text
