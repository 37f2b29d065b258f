#include "base/json.h"
#include <cmath>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <gtest/gtest.h>
#include "base/random.h"
#include "base/settings_file.h"

TEST(Json, every_kind_reads_back_as_itself) {
  const char* text = R"({"b":[1,1.0,-0.25,1e+300,true,null,"ก \"q\" \\ \n\u0001"],"a":{},"c":[]})";
  Value value = *json::read(text);
  EXPECT_EQ(value["b"][0].kind(), Value::WHOLE);
  EXPECT_EQ(value["b"][1].kind(), Value::REAL);
  std::string written = json::write(value);
  EXPECT_EQ(json::write(*json::read(written)), written);
  EXPECT_EQ(value["b"][6].text(), "ก \"q\" \\ \n\x01");
  for (double n : {0.1, 1.0 / 3, 123456789012345680.0, 5e-324, 1.7976931348623157e308, -0.0}) {
    EXPECT_EQ(json::read(json::write(n))->real(), n);
    EXPECT_EQ(json::read(json::write(n))->kind(), Value::REAL);
  }
  for (int64_t n : {INT64_MIN, int64_t(-1), INT64_MAX}) EXPECT_EQ(json::read(json::write(n))->whole(), n);
}

// Whoever writes a number into a save, a settings file or a reply: the game reads the number or refuses the text.
TEST(Json, numbers_of_every_shape_are_read_exactly_or_refused) {
  struct { const char* text; double number; Value::Kind kind; } cases[] = {
    {"0.000000000000000000000001e-325", 0, Value::REAL},  // smaller than any double
    {"0E-30", 0, Value::REAL},
    {"0.0000000000000000000000000000001e30", 0.1, Value::REAL},
    {"-1e-400", 0, Value::REAL},
    {"4.9e-324", 5e-324, Value::REAL},
    {"1.7976931348623157e+308", 1.7976931348623157e308, Value::REAL},
    {"12345678901234567890.5", 12345678901234567000.0, Value::REAL},
    {"-9223372036854775808", -9223372036854775808.0, Value::WHOLE},
    {"9223372036854775808", 9223372036854775808.0, Value::REAL},
    {"-0", 0, Value::WHOLE},
    {"3e308", 0, Value::NONE},
    {"-17976931348623157999e290", 0, Value::NONE},
    {"1e-", 0, Value::NONE},
  };
  for (const auto& c : cases) {
    auto list = json::read("[" + std::string(c.text) + "]");
    EXPECT_EQ(list.has_value(), c.kind != Value::NONE) << c.text;
    if (!list) continue;
    EXPECT_EQ((*list)[0].kind(), c.kind) << c.text;
    EXPECT_EQ((*list)[0].real(), c.number) << c.text;
  }

  Random rng(3);
  for (int i = 0; i < 100'000; i++) {
    uint64_t bits = uint64_t(rng.whole(INT64_MIN, INT64_MAX));
    double n;
    std::memcpy(&n, &bits, sizeof n);
    if (!std::isfinite(n)) continue;
    char text[40];
    std::snprintf(text, sizeof text, "%.*e", int(rng.whole(0, 30)), n);
    auto value = json::read(text);
    double expected = std::strtod(text, nullptr);
    ASSERT_EQ(value.has_value(), std::isfinite(expected)) << text;
    if (value) ASSERT_EQ(value->real(), expected) << text;
  }
}

TEST(Json, three_forms) {
  Value v = *json::read(R"({"b": [1, {}], "a": {"z": 5.0, "y": "x"}})");
  EXPECT_EQ(json::write(v), R"({"b":[1,{}],"a":{"z":5.0,"y":"x"}})");
  EXPECT_EQ(json::write(v, json::Layout::LINE, json::Order::SORTED), R"({"a":{"y":"x","z":5.0},"b":[1,{}]})");
  EXPECT_EQ(json::write(v, json::Layout::TABS, json::Order::SORTED),
            "{\n\t\"a\": {\n\t\t\"y\": \"x\",\n\t\t\"z\": 5.0\n\t},\n\t\"b\": [\n\t\t1,\n\t\t{}\n\t]\n}");
  EXPECT_EQ(json::write(v["a"], json::Layout::BLANKS), "{\n  \"z\": 5.0,\n  \"y\": \"x\"\n}");
}

TEST(Json, what_is_not_json_is_no_value) {
  const std::string deep(10'000'000, '['), objects = [] { std::string s; for (int i = 0; i < 100'000; i++) s += "{\"a\":"; return s; }();
  const std::string zero("[1]\0", 4);
  std::string_view bad[] = {"", " ", "[1] 2", "{\"a\":1,}", "[1", "{\"a\"}", "{1:2}", "nul", "+1", "01", "1.", ".5", "'a'", "\"a", "\"\x01\"", "NaN",
                            "1e999", "-1e999", "\"\xFF\"", "\"\xC0\xAF\"", "\"\xED\xA0\x80\"", "\"\\ud800\"", "\"\\x\"", zero, deep, objects};
  for (std::string_view text : bad) EXPECT_FALSE(json::read(text)) << text.substr(0, 20);
  EXPECT_TRUE(json::read_object("[1]").is_dict());

  EXPECT_TRUE(json::read(" [1]\r\n\t "));
  EXPECT_TRUE(json::read(std::string(json::MAX_DEPTH, '[') + std::string(json::MAX_DEPTH, ']')));
  EXPECT_EQ(json::read("99999999999999999999")->real(), 1e20);  // too large for 64 bits
  EXPECT_EQ(json::write(*json::read(R"({"a":1,"b":2,"a":3})")), R"({"a":3,"b":2})");
}

TEST(Json, whatever_is_written_can_be_read_again) {
  EXPECT_EQ(json::write("cut \xE0\xB8 here \xFF"), "\"cut \xEF\xBF\xBD\xEF\xBF\xBD here \xEF\xBF\xBD\"");
  EXPECT_EQ(json::write(INFINITY), "0.0");
  EXPECT_EQ(json::quoted("</script>"), R"("\u003c/script>")");
  EXPECT_EQ(json::read(json::quoted("</script> ก"))->text(), "</script> ก");
}

namespace {

// A text with a few random edits: bytes changed, pieces taken out, doubled or moved.
std::string spoiled(std::string s, Random& rng) {
  static constexpr char SIGNS[] = "{}[]\",:=#\\ue0.-\n\r \xE0\xFF";
  for (int64_t edits = rng.whole(1, 6); edits-- && !s.empty();) {
    size_t at = size_t(rng.whole(0, int64_t(s.size()) - 1)), length = size_t(rng.whole(1, 12));
    switch (rng.whole(0, 3)) {
      case 0: s[at] = char(rng.whole(0, 255)); break;
      case 1: s.insert(at, 1, SIGNS[rng.whole(0, sizeof SIGNS - 2)]); break;
      case 2: s.erase(at, length); break;
      default: s.insert(at, s.substr(size_t(rng.whole(0, int64_t(s.size()) - 1)), length));
    }
  }
  return s;
}

}  // namespace

TEST(Json, no_text_can_hurt_the_reader) {
  const std::string seed = R"({"name": "เจน \u0e01 \"x\"", "gear": {"u1": {"level": 3, "mods": [0.5, -1e-7, 12345678901234]}}, "on": [true, null]})";
  Random rng(1);
  int readable = 0;
  for (int i = 0; i < 40'000; i++) {
    auto value = json::read(spoiled(seed, rng));
    if (!value) continue;
    readable++;
    std::string written = json::write(*value);
    auto again = json::read(written);
    ASSERT_TRUE(again) << written;
    ASSERT_EQ(json::write(*again), written);
  }
  EXPECT_GT(readable, 1000);  // the edits are small enough to reach beyond the first sign
}

TEST(SettingsFile, no_text_can_hurt_the_reader) {
  const std::string seed = "# comment\n[display]\nfullscreen=true\nsize=[1920, 1080]\n\n[\"https://a.b:1/]\"]\n\"a = b\"=\"x\"\nslots={\"a\": {\"b\": 1}}\n";
  Random rng(2);
  for (int i = 0; i < 40'000; i++) {
    SettingsFile file;
    file.read(spoiled(seed, rng));
    SettingsFile again;
    again.read(file.written());
    ASSERT_EQ(again.written(), file.written());
  }
}
