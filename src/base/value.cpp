#include "base/value.h"
#include <algorithm>
#include <cmath>
#include <functional>
#include <limits>
#include "base/must.h"

// The names of a dictionary, in order. All copies share one table until a name comes or goes; a short one is
// searched from the front, a long one through an index of places (open addressing, place + 1).
struct Value::Keys {
  int refs = 1;
  std::vector<std::string> names;
  std::vector<uint32_t> index;

  static constexpr size_t SHORT = 8;
  static size_t hash(std::string_view name) { return std::hash<std::string_view>{}(name); }

  int find(std::string_view name) const {
    if (index.empty()) {
      for (size_t i = 0; i < names.size(); i++) if (names[i] == name) return int(i);
      return -1;
    }
    size_t mask = index.size() - 1;
    for (size_t at = hash(name) & mask;; at = (at + 1) & mask) {
      uint32_t place = index[at];
      if (!place) return -1;
      if (names[place - 1] == name) return int(place - 1);
    }
  }
  void put(size_t place) {
    size_t mask = index.size() - 1, at = hash(names[place]) & mask;
    while (index[at]) at = (at + 1) & mask;
    index[at] = uint32_t(place + 1);
  }
  void build_index() {
    index.clear();
    if (names.size() <= SHORT) return;
    size_t room = 2 * SHORT;
    while (room < names.size() * 2) room *= 2;
    index.assign(room, 0);
    for (size_t i = 0; i < names.size(); i++) put(i);
  }
  // Closes the gap in the index in place of building it anew: a stash of thousands is sold piece by piece.
  void erase(size_t place) {
    if (names.size() <= SHORT + 1) {
      names.erase(names.begin() + std::ptrdiff_t(place));
      return build_index();
    }
    size_t mask = index.size() - 1, gap = hash(names[place]) & mask;
    while (index[gap] != place + 1) gap = (gap + 1) & mask;
    for (size_t at = (gap + 1) & mask; index[at]; at = (at + 1) & mask) {
      size_t home = hash(names[index[at] - 1]) & mask;
      if (((at - home) & mask) < ((at - gap) & mask)) continue;
      index[gap] = index[at];
      gap = at;
    }
    index[gap] = 0;
    for (uint32_t& entry : index) entry -= entry > place + 1;
    names.erase(names.begin() + std::ptrdiff_t(place));
  }
  void add(std::string_view name) {
    names.emplace_back(name);
    if (names.size() <= SHORT) return;
    if (index.size() < names.size() * 2) build_index(); else put(names.size() - 1);
  }
};

struct Value::Str { int refs = 1; std::string text; };
struct Value::List { int refs = 1; std::vector<Value> items; };
struct Value::Dict {
  int refs = 1;
  Keys* keys;
  std::vector<Value> values;
  explicit Dict(Keys* taken) : keys(taken) {}
  ~Dict() { if (--keys->refs == 0) delete keys; }
};

namespace {
const Value NOTHING;
const std::string NO_TEXT;
}  // namespace

Value::Value(std::string text) : kind_(TEXT) { u_.str = new Str{1, std::move(text)}; }

Value Value::list(std::vector<Value> items) {
  Value v;
  v.u_.list = new List{1, std::move(items)};
  v.kind_ = LIST;
  return v;
}

Value Value::dict() {
  Value v;
  v.u_.dict = new Dict(new Keys);
  v.kind_ = DICT;
  return v;
}

void Value::drop() {
  if (--*reinterpret_cast<int*>(u_.shared)) return;
  if (kind_ == TEXT) delete u_.str;
  else if (kind_ == LIST) delete u_.list;
  else delete u_.dict;
}

int Value::find(std::string_view name) const { return kind_ == DICT ? u_.dict->keys->find(name) : -1; }

const Value& Value::operator[](std::string_view name) const& {
  int place = find(name);
  return place < 0 ? NOTHING : u_.dict->values[size_t(place)];
}

const Value& Value::at_place(int64_t place) const {
  return kind_ == LIST && place >= 0 && size_t(place) < u_.list->items.size() ? u_.list->items[size_t(place)] : NOTHING;
}

int64_t Value::whole(int64_t otherwise) const {
  if (kind_ == WHOLE) return u_.whole;
  if (kind_ != REAL || std::isnan(u_.real)) return otherwise;
  if (u_.real >= 9223372036854775808.0) return std::numeric_limits<int64_t>::max();
  if (u_.real < -9223372036854775808.0) return std::numeric_limits<int64_t>::min();
  return int64_t(u_.real);
}

const std::string& Value::text_of() const { return u_.str->text; }
const std::string& Value::text() const& { return kind_ == TEXT ? u_.str->text : NO_TEXT; }

std::string Value::id() const {
  if (kind_ == TEXT) return u_.str->text;
  if (kind_ == WHOLE) return std::to_string(u_.whole);
  if (kind_ == REAL && u_.real == std::floor(u_.real) && std::abs(u_.real) < 9e18) return std::to_string(int64_t(u_.real));
  return {};
}

size_t Value::size() const { return kind_ == DICT ? u_.dict->values.size() : kind_ == LIST ? u_.list->items.size() : 0; }

bool Value::lists(std::string_view id) const {
  if (kind_ != LIST) return false;
  for (const Value& item : u_.list->items) if (item.kind_ == TEXT ? item.u_.str->text == id : !item.is_none() && item.id() == id) return true;
  return false;
}

const std::string& Value::name_at(size_t place) const {
  return kind_ == DICT && place < u_.dict->values.size() ? u_.dict->keys->names[place] : NO_TEXT;
}
const Value& Value::value_at(size_t place) const {
  if (place >= size()) return NOTHING;
  return kind_ == DICT ? u_.dict->values[place] : u_.list->items[place];
}

bool Value::equals(const Value& other) const {
  if (kind_ != other.kind_) return is_number() && other.is_number() && real() == other.real();
  switch (kind_) {
    case NONE: return true;
    case FLAG:
    case WHOLE: return u_.whole == other.u_.whole;
    case REAL: return u_.real == other.u_.real;
    case TEXT: return u_.str == other.u_.str || u_.str->text == other.u_.str->text;
    case LIST: return u_.list == other.u_.list || u_.list->items == other.u_.list->items;
    case DICT: break;
  }
  const Dict &a = *u_.dict, &b = *other.u_.dict;
  if (&a == &b) return true;
  if (a.values.size() != b.values.size()) return false;
  if (a.keys == b.keys) return a.values == b.values;
  for (size_t i = 0; i < a.values.size(); i++) {
    int place = b.keys->find(a.keys->names[i]);
    if (place < 0 || !(a.values[i] == b.values[size_t(place)])) return false;
  }
  return true;
}

// ---- writing: whatever is shared is copied one level deep, just before it changes ----

// A reference into a record ends with the next write to it, yet mostly seems to live on. Under the address sanitizer a write
// always copies, so whoever uses a stale one is found by any test that comes by. Long lists stay: they would take minutes.
#ifndef __has_feature
#define __has_feature(x) 0
#endif
static bool stays(int refs, size_t size) { return refs == 1 && (!__has_feature(address_sanitizer) || size > 100); }

void Value::own_dict() {
  if (stays(u_.dict->refs, u_.dict->values.size())) return;
  Dict* own = new Dict(u_.dict->keys);
  ++own->keys->refs;
  own->values = u_.dict->values;
  drop();
  u_.dict = own;
}

void Value::own_keys() {
  Keys*& keys = u_.dict->keys;
  if (stays(keys->refs, keys->names.size())) return;
  Keys* own = new Keys;
  own->names = keys->names;
  own->index = keys->index;
  if (--keys->refs == 0) delete keys;
  keys = own;
}

void Value::own_list() {
  if (stays(u_.list->refs, u_.list->items.size())) return;
  List* own = new List{1, u_.list->items};
  drop();
  u_.list = own;
}

Value& Value::slot(const Step& step) {
  if (step.by_place) {
    if (kind_ != LIST) *this = list();
    own_list();
    auto& items = u_.list->items;
    bool inside = step.place >= 0 && size_t(step.place) < items.size();
    must(inside || size_t(step.place) == items.size(), "a list is written at a place it has, or at its end");
    if (!inside) return items.emplace_back();
    return items[size_t(step.place)];
  }
  if (kind_ != DICT) *this = dict();
  own_dict();
  int place = u_.dict->keys->find(step.name);
  if (place >= 0) return u_.dict->values[size_t(place)];
  own_keys();
  u_.dict->keys->add(step.name);
  return u_.dict->values.emplace_back();
}

Value& Value::reach(const Step* way, size_t steps) {
  Value* spot = this;
  Value replaced;  // what is in the way: a name further on may be a text in it
  for (size_t i = 0; i < steps; i++) {
    if (!spot->is_none() && spot->kind_ != (way[i].by_place ? LIST : DICT)) replaced = std::exchange(*spot, Value());
    spot = &spot->slot(way[i]);
  }
  return *spot;
}

void Value::push_item(Value item) {
  if (kind_ != LIST) *this = list();
  own_list();
  u_.list->items.push_back(std::move(item));
}

void Value::cut_front(size_t most) {
  if (size() <= most) return;
  size_t gone = size() - most;
  if (kind_ == LIST) {
    own_list();
    u_.list->items.erase(u_.list->items.begin(), u_.list->items.begin() + std::ptrdiff_t(gone));
    return;
  }
  own_dict();
  own_keys();
  auto& names = u_.dict->keys->names;
  names.erase(names.begin(), names.begin() + std::ptrdiff_t(gone));
  u_.dict->values.erase(u_.dict->values.begin(), u_.dict->values.begin() + std::ptrdiff_t(gone));
  u_.dict->keys->build_index();
}

bool Value::erase_at(const Step* way, size_t steps) {
  const Value* seen = this;  // nothing is copied when there is nothing to take out
  for (size_t i = 0; i < steps; i++) {
    const Step& step = way[i];
    bool there = step.by_place ? seen->is_list() && step.place >= 0 && size_t(step.place) < seen->size() : seen->has(step.name);
    if (!there) return false;
    seen = step.by_place ? &seen->at_place(step.place) : &(*seen)[step.name];
  }
  Value& holder = reach(way, steps - 1);
  const Step& last = way[steps - 1];
  if (last.by_place) {
    holder.own_list();
    holder.u_.list->items.erase(holder.u_.list->items.begin() + last.place);
    return true;
  }
  holder.own_dict();
  int place = holder.find(last.name);  // before the names change: it may be one of them
  holder.own_keys();
  holder.u_.dict->keys->erase(size_t(place));
  holder.u_.dict->values.erase(holder.u_.dict->values.begin() + place);
  return true;
}

// ---- building ----

ValueBuilder::~ValueBuilder() { remember(nullptr); }

void ValueBuilder::remember(Value::Keys* names) {
  if (names) ++names->refs;
  if (last_ && --last_->refs == 0) delete last_;
  last_ = names;
}

Value ValueBuilder::dict(std::string_view* names, Value* values, size_t count) {
  Value made;
  if (last_ && last_->names.size() == count && std::equal(names, names + count, last_->names.begin())) {
    ++last_->refs;
    made.u_.dict = new Value::Dict(last_);
    made.kind_ = Value::DICT;
    made.u_.dict->values.assign(std::make_move_iterator(values), std::make_move_iterator(values + count));
    return made;
  }
  made = Value::dict();
  Value::Dict& dict = *made.u_.dict;
  dict.keys->names.reserve(count);
  dict.values.reserve(count);
  for (size_t i = 0; i < count; i++) {
    int place = dict.keys->find(names[i]);
    if (place >= 0) { dict.values[size_t(place)] = std::move(values[i]); continue; }  // written twice: the later one counts
    dict.keys->add(names[i]);
    dict.values.push_back(std::move(values[i]));
  }
  remember(dict.keys);
  return made;
}

Value ValueBuilder::list(Value* values, size_t count) {
  return Value::list(std::vector<Value>(std::make_move_iterator(values), std::make_move_iterator(values + count)));
}
