#include "base/typed_text.h"
#include <gtest/gtest.h>

// Whatever alphabet somebody writes in, their words stay on their own line, and all that is kept can be seen.
TEST(TypedText, keeps_words_and_takes_down_towers) {
  struct Case { const char *typed, *kept; };
  const Case CASES[] = {
      {" Ann\nSmith ", "Ann Smith"},
      {"ที่นี่ ซ้ำ", "ที่นี่ ซ้ำ"},
      {"สุุุุุุุุุุ", "สุุุ"},
      {"e\u0301\u0301\u0301\u0301\u0301", "e\u0301\u0301\u0301"},
      {"ש\u05b0\u05b0\u05b0\u05b0\u05b0", "ש\u05b0\u05b0\u05b0"},                  // Hebrew
      {"ب\u064b\u064b\u064b\u064b\u064b", "ب\u064b\u064b\u064b"},                  // Arabic
      {"я\u0483\u0488\u0489\u0489\u0489", "я\u0483\u0488\u0489"},                  // Cyrillic
      {"क\u0941\u0941\u0941\u0903\u0941\u0941", "क\u0941\u0941\u0941\u0903"},      // Devanagari, with one beside it
      {"မြန်မာ ကြွေး", "မြန်မာ ကြွေး"},
      {"\u0301a", "a"},
      {"\u200b\u2060\u00ad\u202e", ""},
      {"a\u202eb\u200bc\ufeffd", "abcd"},
      {"👩\u200d🚀 ❤\ufe0f", "👩\u200d🚀 ❤\ufe0f"},
  };
  for (const Case& one : CASES) EXPECT_EQ(typed_text::one_line(one.typed), one.kept) << one.typed;
  EXPECT_EQ(typed_text::one_line("กาดำ", 2), "กา");
}
