// Texts are translated whole, broken between words, and fit their boxes in both languages.
#include <gtest/gtest.h>
#include "base/clocks.h"
#include "base/game_locale.h"
#include "base/package.h"
#include "base/text.h"
#include "base/ui_translation.h"
#include "game/hub/game.h"
#include "game/look/countdown.h"
#include "game/look/thai_wrap.h"
#include "game/look/ui_fonts.h"
#include "game/rules/game_clock.h"
#include "game/social/chat_pin.h"
#include "stage/stage.h"

namespace {

void pretend_table() {
  package::pretend("data/localization/th.json", dict_of("messages", dict_of("Gold", "ทอง", "Gold shop", "ร้านทอง", "Level %d", "เลเวล %d", "Jane", "เจน", "Two\nlines", "สองบรรทัด", std::string(150, 'a'), "ยาว")));
  package::pretend("data/core/heroes.json", dict_of("heroes", list_of(dict_of("display_name", "Jane"))));
}

TEST(Translation, knows_whole_texts_first_then_phrases) {
  pretend_table();
  struct Case { std::string english, thai; };
  for (const Case& c : {Case{"Gold", "ทอง"}, {"  Gold ", "  ทอง "}, {"Gold shop: Gold", "ร้านทอง: ทอง"}, {"Golden", "Golden"}, {"x2Gold", "x2Gold"}, {"(Gold)", "(ทอง)"}, {"12", ""}, {"-2.5", ""}, {"", ""},
                        {"Jane", "Jane"}, {"JANE has Gold", "JANE has ทอง"}, {"Two\nlines", "สองบรรทัด"}, {"Nothing\nGold", "Nothing\nทอง"}, {std::string(150, 'a'), "ยาว"},
                        {std::string(150, 'a') + " b", std::string(150, 'a') + " b"}}) {
    EXPECT_EQ(ui_translation::translate(c.english), c.thai) << c.english;
  }
  package::pretend("data/localization/th.json", {});
  package::pretend("data/core/heroes.json", {});
}

TEST(Translation, is_shown_only_to_thai_players) {
  game_locale::apply("th");
  EXPECT_EQ(Text("Settings").shown(), "ตั้งค่า");
  EXPECT_EQ(exact("Settings").shown(), "Settings");
  EXPECT_EQ(capitals("Settings").shown(), "ตั้งค่า");
  game_locale::apply("fr");
  EXPECT_EQ(locale::current(), "en");
  EXPECT_EQ(Text("Settings").shown(), "Settings");
  EXPECT_EQ(capitals("Settings").shown(), "SETTINGS");
}

// In each of the two fonts: one is wider.
TEST(Fitting, small_places_hold_their_words) {
  Stage stage;
  Game& game = stage.add<Game>();
  for (const char* font : {"itim", "mitr"}) {
    for (const char* language : {"en", "th"}) {
      SCOPED_TRACE(std::string(font) + " " + language);
      ui_fonts::apply(font);
      game_locale::apply(language);
      Control& box = game.add<Control>();
      const Label& left = clock_pill(game, box, {0, 0, 92, 23}, game_clock::now() + 5.99 * clocks::DAY);  // of an offer in the shop
      EXPECT_FALSE(left.block()->cut) << left.text->shown();
      chat_pin::add(game, box, {"guild", "Guild", "Open", Text("Your guild has something waiting.").shown()}, {0, 40, 368, 36});
      box.each([](const Node& node) {
        if (const auto* label = dynamic_cast<const Label*>(&node)) EXPECT_FALSE(label->block()->cut) << label->text->shown();
      });
      box.remove();
    }
  }
}

constexpr const char* THAI = "ป้องกันกำแพงจากฝูงมอนสเตอร์แล้วเก็บรางวัลกลับฐานเพื่ออัปเกรดอุปกรณ์ของฮีโร่";

TEST(Wrapping, thai_never_breaks_before_a_mark_or_behind_a_leading_vowel) {
  for (float width = 12; width < 300; width += 3) {
    std::string set = thai_wrap::lines(exact(THAI), ui_fonts::regular(), 18, width, 99);
    EXPECT_EQ(text::replace(set, "\n", ""), THAI);
    for (const std::string& line : text::split(set, "\n")) {
      std::u32string signs = text::characters(line);
      ASSERT_FALSE(signs.empty());
      char32_t first = signs.front(), last = signs.back();
      EXPECT_FALSE(first == 0xe31 || (first >= 0xe34 && first <= 0xe3a) || (first >= 0xe47 && first <= 0xe4e)) << set;
      EXPECT_FALSE(last >= 0xe40 && last <= 0xe44) << set;
    }
  }
}

TEST(Wrapping, a_line_may_end_beside_thai_letters_and_blanks_only) {
  const std::string words = "ab เที่ยว12";
  std::string ends;
  for (size_t i = 0; i <= text::length(words) + 1; i++) if (thai_wrap::can_break(words, i)) ends += std::to_string(i) + " ";
  EXPECT_EQ(ends, "2 3 7 8 9 ") << "not within a word or a number, behind a leading vowel or before a mark";
}

TEST(Wrapping, takes_the_rest_into_the_last_line) {
  Text words = exact("one two three four five six");
  EXPECT_EQ(thai_wrap::lines(words, ui_fonts::regular(), 18, 70, 1), words.shown());
  std::string two = thai_wrap::lines(words, ui_fonts::regular(), 18, 70, 2);
  EXPECT_EQ(text::split(two, "\n").size(), 2u);
  EXPECT_EQ(text::replace(two, "\n", " "), words.shown());
}

TEST(Wrapping, a_balanced_text_ends_its_lines_at_blanks_where_they_stay_about_as_long) {
  Label label(exact("เปิดแล้ว: ดาดฟ้าเมืองใหญ่ และล่าบอส คารอส"), 17);
  label.set_font(ui_fonts::regular());
  thai_wrap::fit(label, 17, 12, 2, {214, 44});
  thai_wrap::balance(label);
  ASSERT_EQ(label.lines(), 2);
  EXPECT_EQ(text::trim(label.block()->lines[0].text), "เปิดแล้ว: ดาดฟ้าเมืองใหญ่");
}

TEST(Fitting, writes_as_large_as_the_box_allows) {
  Label label(exact(THAI), 30);
  label.set_font(ui_fonts::regular());
  thai_wrap::fit(label, 30, 8, 2, {260, 50});
  int size = label.text_size;
  EXPECT_GT(size, 8);
  EXPECT_LT(size, 30);
  EXPECT_LE(label.lines(), 2);
  EXPECT_LE(label.block()->extent.y, 52);
  thai_wrap::fit(label, 30, 8, 2, {520, 100});
  EXPECT_GT(label.text_size, size) << "a larger box, a larger size";
  thai_wrap::fit(label, 30, 20, 1, {40, 20});
  EXPECT_EQ(label.text_size, 20) << "never below the smallest";
}

}  // namespace
