#include "base/json.h"
#include <algorithm>
#include <charconv>
#include <clocale>
#include <cmath>
#include <cstdlib>
#include <numeric>
#include <rapidjson/error/en.h>
#include <rapidjson/internal/dtoa.h>
#include <rapidjson/internal/itoa.h>
#include <rapidjson/reader.h>
#include "base/text.h"

namespace json {
namespace {

// Digits alone, as far as 64 bits reach.
std::optional<int64_t> whole(std::string_view digits) {
  const bool minus = digits[0] == '-';
  if (minus) digits.remove_prefix(1);
  if (digits.size() > 19) return {};
  uint64_t n = 0;
  for (char c : digits) {
    if (c < '0' || c > '9') return {};
    n = n * 10 + uint64_t(c - '0');
  }
  if (n > uint64_t(INT64_MAX) + minus) return {};
  return int64_t(minus ? 0 - n : n);
}

// A number with a point or an exponent; the text ends with a zero. Infinite when it is beyond a double.
double real(const char* digits, [[maybe_unused]] size_t length) {
#ifdef __cpp_lib_to_chars  // three times as fast, but browsers' standard library lacks it
  double n = 0;
  if (std::from_chars(digits, digits + length, n).ec == std::errc()) return n;
#endif
  static const locale_t WITH_A_POINT = ::newlocale(LC_ALL_MASK, "C", nullptr);  // a player's own locale may read 0,5
  return ::strtod_l(digits, nullptr, WITH_A_POINT);
}

// Collects what the reader meets on two stacks and folds them into a list or dictionary when it closes.
class Builder : public rapidjson::BaseReaderHandler<rapidjson::UTF8<>, Builder> {
 public:
  bool Null() { return put({}); }
  bool Bool(bool flag) { return put(flag); }
  // The reader only finds where a number ends: its own conversion goes beyond the end of 0E-30 and takes 3e308 for infinity.
  bool RawNumber(const char* digits, rapidjson::SizeType length, bool) {
    if (auto n = whole({digits, length})) return put(*n);
    const double n = real(digits, length);
    return std::isfinite(n) && put(n);
  }
  bool String(const char* text, rapidjson::SizeType length, bool) { return put(std::string(text, length)); }
  bool Key(const char* text, rapidjson::SizeType length, bool) {
    names_.push_back({uint32_t(name_texts_.size()), length});
    name_texts_.append(text, length);
    return true;
  }
  bool StartObject() { return open(); }
  bool StartArray() { return open(); }
  bool EndObject(rapidjson::SizeType count) {
    views_.clear();
    for (size_t i = names_.size() - count; i < names_.size(); i++) views_.push_back(std::string_view(name_texts_).substr(names_[i].from, names_[i].length));
    Value dict = make_.dict(views_.data(), values_.data() + (values_.size() - count), count);
    if (count) name_texts_.resize(names_[names_.size() - count].from);
    names_.resize(names_.size() - count);
    return close(count, std::move(dict));
  }
  bool EndArray(rapidjson::SizeType count) { return close(count, make_.list(values_.data() + (values_.size() - count), count)); }

  Value take() { return std::move(values_.front()); }

 private:
  struct Name { uint32_t from, length; };
  bool put(Value v) { values_.push_back(std::move(v)); return true; }
  bool open() { return ++depth_ <= MAX_DEPTH; }
  bool close(size_t count, Value made) {
    depth_--;
    values_.resize(values_.size() - count);
    return put(std::move(made));
  }

  ValueBuilder make_;
  std::vector<Value> values_;
  std::vector<Name> names_;
  std::string name_texts_;
  std::vector<std::string_view> views_;
  int depth_ = 0;
};

struct Stream {  // over a text that need not end with a zero
  using Ch = char;
  const char *at, *from, *end;
  char Peek() const { return at < end ? *at : '\0'; }
  char Take() { return at < end ? *at++ : '\0'; }
  size_t Tell() const { return size_t(at - from); }
  char* PutBegin() { return nullptr; }
  void Put(char) {}
  void Flush() {}
  size_t PutEnd(char*) { return 0; }
};

class Writer {
 public:
  Writer(Layout layout, Order order) : layout_(layout), order_(order) { out_.reserve(256); }
  std::string take() { return std::move(out_); }

  void write(const Value& v) {
    switch (v.kind()) {
      case Value::NONE: out_ += "null"; break;
      case Value::FLAG: out_ += v.flag() ? "true" : "false"; break;
      case Value::WHOLE: number(v.whole()); break;
      case Value::REAL: real(v.real()); break;
      case Value::TEXT: text(v.text()); break;
      case Value::LIST: list(v); break;
      case Value::DICT: dict(v); break;
    }
  }

  void text(std::string_view s) {
    static constexpr char HEX[] = "0123456789abcdef";
    out_ += '"';
    size_t from = 0;
    for (size_t i = 0; i < s.size(); i++) {
      auto c = static_cast<unsigned char>(s[i]);
      if (c >= 0x80) {
        size_t end = i;
        if (::text::next(s, end) != 0xFFFD || end > i + 1) { i = end - 1; continue; }
      } else if (c >= 0x20 && c != '"' && c != '\\') {
        continue;
      }
      out_.append(s, from, i - from);
      from = i + 1;
      if (c >= 0x80) { out_ += "\xEF\xBF\xBD"; continue; }  // one broken byte would make the whole file unreadable
      switch (c) {
        case '"': out_ += "\\\""; break;
        case '\\': out_ += "\\\\"; break;
        case '\n': out_ += "\\n"; break;
        case '\r': out_ += "\\r"; break;
        case '\t': out_ += "\\t"; break;
        default: out_ += "\\u00"; out_ += HEX[c >> 4]; out_ += HEX[c & 15];
      }
    }
    out_.append(s, from);
    out_ += '"';
  }

 private:
  void number(int64_t n) {
    char digits[24];
    out_.append(digits, rapidjson::internal::i64toa(n, digits));
  }
  void real(double n) {
    if (!std::isfinite(n)) { out_ += "0.0"; return; }
    char digits[32];
    out_.append(digits, rapidjson::internal::dtoa(n, digits));
  }
  void line(int depth) {
    if (layout_ == Layout::LINE) return;
    out_ += '\n';
    out_.append(size_t(depth) * (layout_ == Layout::TABS ? 1 : 2), layout_ == Layout::TABS ? '\t' : ' ');
  }
  void list(const Value& v) {
    if (v.empty()) { out_ += "[]"; return; }
    out_ += '[';
    depth_++;
    for (size_t i = 0; i < v.size(); i++) {
      if (i) out_ += ',';
      line(depth_);
      write(v.value_at(i));
    }
    line(--depth_);
    out_ += ']';
  }
  void dict(const Value& v) {
    if (v.empty()) { out_ += "{}"; return; }
    out_ += '{';
    depth_++;
    size_t count = v.size(), base = places_.size();
    if (order_ == Order::SORTED) {  // places of all open dictionaries share one vector
      places_.resize(base + count);
      std::iota(places_.begin() + std::ptrdiff_t(base), places_.end(), 0u);
      std::sort(places_.begin() + std::ptrdiff_t(base), places_.end(), [&](uint32_t a, uint32_t b) { return v.name_at(a) < v.name_at(b); });
    }
    for (size_t i = 0; i < count; i++) {
      size_t place = order_ == Order::SORTED ? places_[base + i] : i;
      if (i) out_ += ',';
      line(depth_);
      text(v.name_at(place));
      out_ += layout_ == Layout::LINE ? ":" : ": ";
      write(v.value_at(place));
    }
    places_.resize(base);
    line(--depth_);
    out_ += '}';
  }

  Layout layout_;
  Order order_;
  std::string out_;
  std::vector<uint32_t> places_;
  int depth_ = 0;
};

}  // namespace

std::optional<Value> read(std::string_view text) {
  using namespace rapidjson;
  constexpr unsigned HOW = kParseValidateEncodingFlag | kParseIterativeFlag | kParseNumbersAsStringsFlag;
  Builder builder;
  Stream stream{text.data(), text.data(), text.data() + text.size()};
  Reader reader;
  if (!reader.Parse<HOW>(stream, builder) || stream.Tell() != text.size()) return std::nullopt;
  return builder.take();
}

Value read_object(std::string_view text) {
  auto value = read(text);
  return value && value->is_dict() ? *value : Value::dict();
}

std::string write(const Value& value, Layout layout, Order order) {
  Writer writer(layout, order);
  writer.write(value);
  return writer.take();
}

std::string quoted(std::string_view text) {
  Writer writer(Layout::LINE, Order::KEPT);
  writer.text(text);
  std::string safe = writer.take();
  // A page would end its script at "</script"; these two signs are the same text in other words.
  for (size_t at = 0; (at = safe.find('<', at)) != std::string::npos; at += 6) safe.replace(at, 1, "\\u003c");
  return safe;
}

}  // namespace json
