#include "base/value.h"
#include <cmath>
#include <gtest/gtest.h>
#include <limits>
#include "base/json.h"
#include "base/maths.h"
#include "base/random.h"
#include "base/remembered.h"
#include "stage/scratch.h"

namespace {

Value some_state() { return json::read_object(R"({"daily": {"kills": 3, "name": "Jane"}, "bag": [{"id": "iron"}, {"id": "gold"}]})"); }

}  // namespace

TEST(Value, reading_what_is_missing_gives_defaults_and_allocates_nothing) {
  const Value state = some_state();
  size_t before = scratch::allocations();
  EXPECT_EQ(state["weekly"]["kills"]["more"].whole(7), 7);
  EXPECT_EQ(state["daily"]["kills"]["deeper"].real(0.5), 0.5);  // through a number
  EXPECT_EQ(state["bag"][9]["id"].text().size(), 0u);
  EXPECT_EQ(state["bag"][-1].kind(), Value::NONE);
  EXPECT_TRUE(state["bag"]["id"].is_none());  // a name in a list
  EXPECT_TRUE(state["daily"][0].is_none());   // a place in a dictionary
  EXPECT_EQ(scratch::allocations(), before);
  EXPECT_EQ(state, some_state());  // and nothing was put there
}

TEST(Value, every_reader_takes_only_what_fits) {
  constexpr int64_t MOST = std::numeric_limits<int64_t>::max(), LEAST = std::numeric_limits<int64_t>::min();
  struct { Value value; int64_t whole; double real; bool flag; const char* text; const char* id; } cases[] = {
    {4, 4, 4, true, "-", "4"},
    {4.9, 4, 4.9, true, "-", ""},
    {-4.9, -4, -4.9, true, "-", ""},
    {1.0, 1, 1, true, "-", "1"},
    {1e300, MOST, 1e300, true, "-", ""},
    {-1e300, LEAST, -1e300, true, "-", ""},
    {"12", -7, -7, true, "12", "12"},  // a text is no number
    {false, -7, -7, false, "-", ""},
    {Value(), -7, -7, true, "-", ""},
    {list_of(1), -7, -7, true, "-", ""},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(json::write(c.value));
    EXPECT_EQ(c.value.whole(-7), c.whole);
    EXPECT_EQ(c.value.real(-7), c.real);
    EXPECT_EQ(c.value.flag(true), c.flag);
    EXPECT_EQ(c.value.text("-"), c.text);
    EXPECT_EQ(c.value.id(), c.id);
  }
  EXPECT_EQ(Value(std::nan("")).whole(-7), -7);
}

TEST(Value, a_copy_never_changes_with_its_source) {
  Value state = some_state();
  const Value before = state, bag = state["bag"];
  state.set("daily", "kills", 4);
  state.set("bag", 0, "count", 2);
  state.push("bag", "silver");
  state.erase("daily", "name");
  EXPECT_EQ(before, some_state());
  EXPECT_EQ(bag, some_state()["bag"]);
  EXPECT_EQ(json::write(state), R"({"daily":{"kills":4},"bag":[{"id":"iron","count":2},{"id":"gold"},"silver"]})");
  EXPECT_FALSE(state.same_as(before));
  EXPECT_TRUE(before["bag"].same_as(bag));
}

TEST(Value, a_record_can_be_written_from_itself) {
  Value v = dict_of("a", dict_of("b", 1));
  v.set("a", "copy", v);
  EXPECT_EQ(json::write(v), R"({"a":{"b":1,"copy":{"a":{"b":1}}}})");
  v = v["a"]["copy"];
  EXPECT_EQ(json::write(v), R"({"a":{"b":1}})");
  for (auto [name, value] : v.entries()) v.set(name + "2", value), v.erase(name);  // while it is walked
  EXPECT_EQ(json::write(v), R"({"a2":{"b":1}})");
  const std::string worn = "a name that is too long for a short text";
  v = dict_of("hat", worn);
  v.set("hat", v["hat"].text(), "level", 3);  // the text gives way to what it names
  EXPECT_EQ(v["hat"][worn]["level"].whole(), 3) << json::write(v);
}

TEST(Value, equal_is_by_content) {
  auto equal = [](const char* a, const char* b) { return *json::read(a) == *json::read(b); };
  EXPECT_TRUE(equal("4", "4.0"));
  EXPECT_TRUE(equal(R"({"a": 1, "b": [2.0]})", R"({"b": [2], "a": 1})"));
  EXPECT_FALSE(equal("[1, 2]", "[2, 1]"));
  EXPECT_FALSE(equal("1", "true"));
  EXPECT_FALSE(equal("1", R"("1")"));
  EXPECT_FALSE(equal(R"({"a": null})", R"({"b": null})"));
  EXPECT_FALSE(equal("{}", "[]"));
}

// The same random writes to a Value and to a plain list of pairs, with copies kept on the way.
TEST(Value, dictionaries_keep_their_order_through_any_writes) {
  Random rng(5);
  Value dict = Value::dict();
  std::vector<std::pair<std::string, int64_t>> plain;
  auto same = [&](const Value& value, const auto& pairs) {
    ASSERT_EQ(value.size(), pairs.size());
    for (size_t i = 0; i < pairs.size(); i++) {
      ASSERT_EQ(value.name_at(i), pairs[i].first);
      ASSERT_EQ(value[pairs[i].first].whole(), pairs[i].second);
    }
  };
  for (int round = 0; round < 40; round++) {
    const Value kept = dict;
    const auto kept_plain = plain;
    for (int i = 0; i < 60; i++) {
      std::string name = "key " + std::to_string(rng.whole(0, 90));
      auto at = std::find_if(plain.begin(), plain.end(), [&](auto& pair) { return pair.first == name; });
      if (rng.chance(0.45)) {
        EXPECT_EQ(dict.erase(name), at != plain.end());
        if (at != plain.end()) plain.erase(at);
        continue;
      }
      dict.set(name, i);
      if (at == plain.end()) plain.emplace_back(name, i); else at->second = i;
    }
    same(dict, plain);
    same(kept, kept_plain);
  }
  dict.cut_front(5);
  plain.erase(plain.begin(), plain.end() - 5);
  same(dict, plain);
}

TEST(Value, whole_numbers_are_told_from_other_things) {
  struct { Value value; bool whole; } cases[] = {{3, true}, {3.0, true}, {3.5, false}, {-1, false}, {true, false}, {"3", false},
                                                 {INFINITY, false}, {std::nan(""), false}, {1e13, false}, {1e12, true}, {Value(), false}};
  for (const auto& c : cases) EXPECT_EQ(maths::is_whole(c.value), c.whole) << json::write(c.value);
}

TEST(Value, what_was_worked_out_holds_until_a_source_is_another_record) {
  Value state = some_state();
  Remembered<int> remembered;
  int made = 0;
  auto ask = [&](std::string hero) { return remembered.from({state["bag"], hero}, [&made] { return ++made; }); };
  EXPECT_EQ(ask("jane"), 1);
  state.set("daily", "kills", 4);  // it was not made from that, and the name is another text of the same words
  EXPECT_EQ(ask("jane"), 1);
  state.push("bag", dict_of("id", "wood"));
  EXPECT_EQ(ask("jane"), 2);
  EXPECT_EQ(ask("rose"), 3);
}
