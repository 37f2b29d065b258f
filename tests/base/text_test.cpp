#include "base/text.h"
#include <gtest/gtest.h>
#include "base/format.h"
#include "base/locale.h"
#include "base/phrases.h"

TEST(Text, counts_characters_not_bytes) {
  const std::string name = "กำลัง x";
  EXPECT_EQ(text::length(name), 7u);
  EXPECT_EQ(text::left(name, 5), "กำลัง");
  EXPECT_EQ(text::from(name, 5), " x");
  EXPECT_EQ(text::left(name, 99), name);
  EXPECT_EQ(text::characters(name), U"กำลัง x");
  EXPECT_EQ(text::length("a\xE0\xB8"), 3u);  // a cut character: each broken byte counts
  EXPECT_EQ(text::valid("a\xFF"), "a\xEF\xBF\xBD");
  EXPECT_EQ(text::first_upper("émile"), "Émile");
  EXPECT_EQ(text::upper("ärger ก"), "ÄRGER ก");
  EXPECT_EQ(text::trim(" \t\xC2\xA0ก x\r\n"), "ก x");
  EXPECT_EQ(text::trim(" \n"), "");
  EXPECT_TRUE(text::has_thai("x ก"));
  EXPECT_FALSE(text::has_thai("x é"));
}

TEST(Text, pieces_and_names) {
  EXPECT_EQ(text::split("a / b / ", " / "), (std::vector<std::string>{"a", "b", ""}));
  EXPECT_EQ(text::split("", ","), (std::vector<std::string>{""}));
  EXPECT_EQ(text::replace("aaa", "a", "aa"), "aaaaaa");
  EXPECT_EQ(text::words_from_id("set_stone"), "Set Stone");
  EXPECT_EQ(text::words_from_id("_GLASSES_"), "Glasses");
  EXPECT_EQ(text::without_tags("[color=#ff0000]Hot[/color] [b"), "Hot [b");
  EXPECT_EQ(text::base_name("assets/ui/coin.v2.png"), "coin.v2");
  EXPECT_EQ(text::base_name("coin"), "coin");
  EXPECT_EQ(text::url_encoded("a b/ก"), "a%20b%2F%E0%B8%81");
  EXPECT_EQ(text::url_decoded("a%20b%2f%E0%B8%81%zz%4"), "a b/ก%zz%4");
  EXPECT_EQ(text::hash("Jane"), ((((5381u * 33 + 'J') * 33 + 'a') * 33 + 'n') * 33 + 'e'));
}

TEST(Text, numbers_within_texts) {
  struct { const char* text; bool whole, number, identifier; int64_t typed; } cases[] = {
    {"12", true, true, false, 12},    {"-12", true, true, false, -12}, {"+850", true, true, false, 850}, {"2.5", false, true, false, 2},
    {"-1e3", false, true, false, -13}, {"-1,250", false, false, false, -1250}, {"EVADE", false, false, true, 0}, {"", false, false, false, 0},
    {"-", false, false, false, 0},    {"1.2.3", false, false, false, 1}, {"a1_", false, false, true, 1}, {"1a", false, false, false, 1},
    {"99999999999999999999", true, true, false, INT64_MAX},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(c.text);
    EXPECT_EQ(text::is_whole(c.text), c.whole);
    EXPECT_EQ(text::is_number(c.text), c.number);
    EXPECT_EQ(text::is_identifier(c.text), c.identifier);
    EXPECT_EQ(text::typed_whole(c.text), c.typed);
  }
  EXPECT_EQ(text::first_number("stage_03_9"), 3);
  EXPECT_EQ(text::to_whole("12x", -1), -1);
  EXPECT_EQ(text::to_whole("-9223372036854775808"), INT64_MIN);
  EXPECT_EQ(text::to_real("-2.5e2"), -250);
  EXPECT_EQ(text::to_real("2,5", -1), -1);
}

TEST(Text, names_in_the_order_of_people) {
  std::vector<std::string> names{"file10", "File2", "file1", "กข", "Anna", "file02b", "file"};
  std::sort(names.begin(), names.end(), text::natural_less);
  EXPECT_EQ(names, (std::vector<std::string>{"Anna", "file", "file1", "File2", "file02b", "file10", "กข"}));
}

TEST(Format, fills_patterns) {
  EXPECT_EQ(format::fill("Wave %d of %02d", 3, 5.9), "Wave 3 of 05");
  EXPECT_EQ(format::fill("%+d %+.1f%% %.2f %s", 4, -0.25, 1.0, 1.0), "+4 -0.2% 1.00 1.0");
  EXPECT_EQ(format::fill("%s gives %s", "100% %s", "x"), "100% %s gives x");  // a value is never a pattern
  EXPECT_EQ(format::fill("%d and %d, 5% off, %", 1), "1 and %d, 5% off, %");  // places without a value stay
  EXPECT_EQ(format::fill("plain", 1, 2), "plain");
  EXPECT_EQ(format::fill("[%4s][%-4d][%05.1f]", "กข", 7, -1.5), "[  กข][7   ][-01.5]");
  EXPECT_EQ(format::fill("%99999999999d", 1).size(), 100u);  // translations are data: no width without end
}

TEST(Format, numbers_as_texts) {
  struct { double n; const char *plain, *trimmed, *fixed; } cases[] = {
    {15, "15.0", "15", "15.0"}, {0.75, "0.75", "0.75", "0.8"}, {5.25, "5.25", "5.25", "5.2"}, {0.1 + 0.2, "0.3", "0.3", "0.3"},
    {-0.001, "-0.001", "0", "0.0"}, {1e15, "1000000000000000.0", "1000000000000000", "1000000000000000.0"},
  };
  for (const auto& c : cases) {
    EXPECT_EQ(format::plain(c.n), c.plain);
    EXPECT_EQ(format::trimmed(c.n), c.trimmed);
    EXPECT_EQ(format::fixed(c.n, 1), c.fixed);
  }
  EXPECT_EQ(format::grouped(1234567), "1,234,567");
  EXPECT_EQ(format::grouped(-123), "-123");
  EXPECT_EQ(format::grouped(-1234.5), "-1,235");
  EXPECT_EQ(format::grouped(2e20), "200,000,000,000,000,000,000");  // a boss's health
  EXPECT_EQ(format::grouped(INT64_MIN), "-9,223,372,036,854,775,808");
}

TEST(Phrases, the_longest_counts_and_only_whole_words) {
  Phrases p;
  p.add("Attack", "โจมตี");
  p.add("Attack Speed", "ความเร็ว");
  p.add("+", "บวก");
  EXPECT_EQ(p.replace("Attack Speed, Attack Spear"), "ความเร็ว, โจมตี Spear");
  EXPECT_EQ(p.replace("Attacks xAttack _Attack Attack1"), "Attacks xAttack _Attack Attack1");
  EXPECT_EQ(p.replace("กAttackก"), "กโจมตีก");  // Thai may touch it
  EXPECT_EQ(p.replace("1+ + +"), "1+ บวก บวก");
  EXPECT_EQ(p.replace(""), "");
}

TEST(Text, is_translated_when_shown_and_filled_afterwards) {
  locale::set_translator([](std::string_view english) { return english == "Wave %d: %s" ? std::string("คลื่น %d: %s") : std::string(); });
  Text wave("Wave %d: %s"), pair = both("Apply", "ใช้งาน");
  EXPECT_EQ(fill(wave, 3, english("Boss")).shown(), "Wave 3: Boss");
  EXPECT_EQ(fill(wave, -20000, exact(1000)).shown(), "Wave -20,000: 1,000") << "as players read numbers";
  EXPECT_EQ(fill(exact("%+.1f %04d %.0f"), 1234.5, 1234, 999.0).shown(), "+1,234.5 1234 999");
  int changes = 0;
  locale::changed().connect([&] { changes++; });
  locale::set("th_TH");
  locale::set("th_TH");
  EXPECT_EQ(changes, 1);
  EXPECT_EQ(wave.shown(), "คลื่น %d: %s");
  EXPECT_EQ(fill(wave, 3, exact("Wave %d: %s")).shown(), "คลื่น 3: Wave %d: %s");  // a player's name is nobody's pattern
  EXPECT_EQ(english("Unknown").shown(), "Unknown");
  EXPECT_EQ(both("Apply", "ใช้งาน").shown(), "ใช้งาน");
  locale::set_translator(nullptr);
}
