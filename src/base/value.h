// The one type for everything shaped like JSON: the player's record, content, server replies.
// A Value is none, a flag, a whole number, a real, a text, a list or a dictionary that keeps its order.
//
// Reading never fails, never inserts and never allocates: state["daily"]["kills"].whole() is 0 when any part is
// missing or of another type. Writing is a word of its own and names the way to the value:
// state.set("daily", "kills", 3).
//
// A copy costs nothing and never changes with its source: copies share until one of them is written. So keeping
// the whole player's record before a change is one assignment. Shared values stay on one thread.
#pragma once
#include <concepts>
#include <cstddef>
#include <cstdint>
#include <string>
#include <string_view>
#include <tuple>
#include <utility>
#include <vector>

class Value {
 public:
  enum Kind : uint8_t { NONE, FLAG, WHOLE, REAL, TEXT, LIST, DICT };

  Value() = default;
  template <class T> requires std::same_as<T, bool> Value(T flag) : kind_(FLAG) { u_.whole = flag; }
  template <class T> requires(std::integral<T> && !std::same_as<T, bool>) Value(T n) : kind_(WHOLE) { u_.whole = int64_t(n); }
  template <class T> requires std::floating_point<T> Value(T n) : kind_(REAL) { u_.real = double(n); }
  Value(std::string text);
  Value(std::string_view text) : Value(std::string(text)) {}
  Value(const char* text) : Value(std::string(text)) {}
  Value(std::nullptr_t) = delete;  // nothing is Value()
  Value(const Value& other) : u_(other.u_), kind_(other.kind_) { hold(); }
  Value(Value&& other) noexcept : u_(other.u_), kind_(std::exchange(other.kind_, NONE)) {}
  Value& operator=(Value other) noexcept {
    std::swap(u_, other.u_);
    std::swap(kind_, other.kind_);
    return *this;
  }
  ~Value() { if (kind_ >= TEXT) drop(); }

  static Value list(std::vector<Value> items = {});
  static Value dict();

  Kind kind() const { return kind_; }
  bool is_none() const { return kind_ == NONE; }
  bool is_number() const { return kind_ == WHOLE || kind_ == REAL; }
  bool is_text() const { return kind_ == TEXT; }
  bool is_list() const { return kind_ == LIST; }
  bool is_dict() const { return kind_ == DICT; }

  // ---- reading ----
  // What stands under a name or a place; an empty Value where there is nothing.
  const Value& operator[](std::string_view name) const&;
  const Value& operator[](const char* name) const& { return (*this)[std::string_view(name)]; }
  const Value& operator[](const std::string& name) const& { return (*this)[std::string_view(name)]; }
  template <std::integral I> const Value& operator[](I place) const& { return at_place(int64_t(place)); }
  // On a temporary the answer is a Value of its own, so it cannot dangle.
  template <class Step> Value operator[](const Step& step) const&& { return static_cast<const Value&>(*this)[step]; }

  int64_t whole(int64_t otherwise = 0) const;  // wholes and reals (cut toward zero, held within 64 bits)
  double real(double otherwise = 0) const { return kind_ == REAL ? u_.real : kind_ == WHOLE ? double(u_.whole) : otherwise; }
  bool flag(bool otherwise = false) const { return kind_ == FLAG ? u_.whole != 0 : otherwise; }  // only flags
  const std::string& text() const&;  // only texts; the text lives as long as this Value is not written
  std::string text() const&& { return static_cast<const Value&>(*this).text(); }
  std::string text(std::string_view otherwise) const { return kind_ == TEXT ? text_of() : std::string(otherwise); }
  // The text by which ids are compared and used as keys: 1, 1.0 and "1" are all "1". Empty for anything else.
  std::string id() const;

  size_t size() const;  // entries of a list or dictionary, else 0
  bool empty() const { return size() == 0; }
  bool has(std::string_view name) const { return find(name) >= 0; }
  bool lists(std::string_view id) const;  // is it a list with this id in it?
  const std::string& name_at(size_t place) const;   // the name of an entry, by place; copy it before you add others
  const Value& value_at(size_t place) const;        // its value
  // Is it the same record still, not only an equal one? One comparison.
  bool same_as(const Value& other) const { return kind_ == other.kind_ && (kind_ == NONE || u_.whole == other.u_.whole); }
  // A number that no other record has while this one lives; for caches that hold the Value themselves.
  const void* identity() const { return kind_ >= TEXT ? u_.shared : nullptr; }

  // Equal by content: 4 equals 4.0, and the order of names does not count.
  friend bool operator==(const Value& a, const Value& b) { return a.equals(b); }

  // ---- writing: the way first, then the value; what is missing on the way is made ----
  template <class... WayThenValue> void set(WayThenValue&&... way_then_value) { write<SET>(std::forward<WayThenValue>(way_then_value)...); }
  // Adds at the end of a list.
  template <class... WayThenValue> void push(WayThenValue&&... way_then_value) { write<PUSH>(std::forward<WayThenValue>(way_then_value)...); }
  // Takes out a name, or a place of a list. False when it was not there.
  template <class... Way> bool erase(Way&&... way) { const Step steps[] = {Step(way)...}; return erase_at(steps, sizeof...(Way)); }
  void cut_front(size_t most);            // keeps the newest entries of a list or dictionary: at most so many, from the end

  // ---- walking: a loop holds what it walks, so its body may write to where it came from ----
  struct Entry { const std::string& name; const Value& value; };
  class Entries;
  class Items;
  Entries entries() const;  // of a dictionary, in order
  Items items() const;      // of a list, in order

  struct Keys;
  struct Shared;
  struct Str;
  struct List;
  struct Dict;

 private:
  friend class ValueBuilder;
  struct Step {  // one step of a way: a name or a place
    std::string_view name;
    int64_t place = 0;
    bool by_place = false;
    template <class T> Step(const T& step) {
      if constexpr (std::integral<T>) place = int64_t(step), by_place = true; else name = std::string_view(step);
    }
  };
  enum Write { SET, PUSH };
  template <Write WRITE, class Value_> void write(Value_&& value) {
    Value v(std::forward<Value_>(value));
    if constexpr (WRITE == SET) *this = std::move(v); else push_item(std::move(v));
  }
  template <Write WRITE, class First, class Second, class... Rest> void write(First&& first, Second&& second, Rest&&... rest) {
    write_steps<WRITE>(std::make_index_sequence<1 + sizeof...(Rest)>(), std::forward_as_tuple(std::forward<First>(first), std::forward<Second>(second), std::forward<Rest>(rest)...));
  }
  template <Write WRITE, size_t... I, class Tuple> void write_steps(std::index_sequence<I...>, Tuple&& all) {
    Value v(std::get<sizeof...(I)>(std::move(all)));  // made first: it may come from inside this very record
    const Step steps[] = {Step(std::get<I>(all))...};
    Value& spot = reach(steps, sizeof...(I));
    if constexpr (WRITE == SET) spot = std::move(v); else spot.push_item(std::move(v));
  }

  const Value& at_place(int64_t place) const;
  const std::string& text_of() const;
  int find(std::string_view name) const;
  bool equals(const Value& other) const;
  Value& reach(const Step* way, size_t steps);
  Value& slot(const Step& step);
  bool erase_at(const Step* way, size_t steps);
  void push_item(Value item);
  void own_dict();
  void own_keys();
  void own_list();
  void hold() const { if (kind_ >= TEXT) ++*reinterpret_cast<int*>(u_.shared); }  // the count is the first member of all shared parts
  void drop();

  union {
    int64_t whole;
    double real;
    void* shared;
    Str* str;
    List* list;
    Dict* dict;
  } u_{0};
  Kind kind_ = NONE;
};

class Value::Items {
 public:
  explicit Items(const Value& list) : held_(list) {}
  const Value* begin() const { return held_.kind_ == LIST && held_.size() ? &held_.value_at(0) : nullptr; }
  const Value* end() const { return held_.kind_ == LIST && held_.size() ? begin() + held_.size() : nullptr; }

 private:
  Value held_;
};

class Value::Entries {
 public:
  explicit Entries(const Value& dict) : held_(dict) {}
  struct Place {
    const Value* dict;
    size_t place;
    Entry operator*() const { return {dict->name_at(place), dict->value_at(place)}; }
    Place& operator++() { place++; return *this; }
    bool operator!=(const Place& other) const { return place != other.place; }
  };
  Place begin() const { return {&held_, 0}; }
  Place end() const { return {&held_, held_.kind_ == DICT ? held_.size() : 0}; }

 private:
  Value held_;
};

inline Value::Entries Value::entries() const { return Entries(*this); }
inline Value::Items Value::items() const { return Items(*this); }

// list_of(1, "two", 3.0)
template <class... Items> Value list_of(Items&&... items) {
  std::vector<Value> all;
  all.reserve(sizeof...(Items));
  (all.emplace_back(std::forward<Items>(items)), ...);
  return Value::list(std::move(all));
}

// dict_of("id", "iron", "count", 3)
inline void dict_add(Value&) {}
template <class Name, class First, class... Rest> void dict_add(Value& dict, Name&& name, First&& value, Rest&&... rest) {
  dict.set(std::forward<Name>(name), std::forward<First>(value));
  dict_add(dict, std::forward<Rest>(rest)...);
}
template <class... NamesAndValues> Value dict_of(NamesAndValues&&... all) {
  static_assert(sizeof...(all) % 2 == 0, "names and values go in pairs");
  Value dict = Value::dict();
  dict_add(dict, std::forward<NamesAndValues>(all)...);
  return dict;
}

// Builds big values fast, from the inside out (the JSON reader does). Lists of records that have the same names
// in the same order share one table of names.
class ValueBuilder {
 public:
  ValueBuilder() = default;
  ValueBuilder(const ValueBuilder&) = delete;
  ~ValueBuilder();
  Value dict(std::string_view* names, Value* values, size_t count);
  Value list(Value* values, size_t count);

 private:
  void remember(Value::Keys* names);
  Value::Keys* last_ = nullptr;  // the names used last
};
