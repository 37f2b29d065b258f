// Texts: broken at words, cut, measured, set in rich lines, and written by the player. In English and in Thai.
#include <cstdlib>
#include <gtest/gtest.h>
#include "base/package.h"
#include "base/text.h"
#include "engine/controls/field.h"
#include "engine/controls/label.h"
#include "engine/system/machine.h"
#include "engine/system/plain_box.h"
#include "engine/text/breaks.h"
#include "stage/stage.h"

namespace {

std::vector<std::string> lines(const std::string& text, TextSetting how, int size = 20) {
  TextBlockPtr block = set_text(text, default_font(), size, how);  // the lines lie within it
  std::vector<std::string> all;
  for (auto& line : block->lines) all.emplace_back(line.text);
  return all;
}
float width(const std::string& text, int size = 20) { return text_width(exact(text), default_font(), size); }
using Lines = std::vector<std::string>;

TEST(Writing, lines_break_between_words_also_in_thai) {
  struct { std::string text; Lines wanted; } cases[] = {
    {"Hold the wall tonight", {"Hold the wall", "tonight"}},
    {"Hold\nthe wall", {"Hold", "the wall"}},
    {"ทหารยิงซอมบี้ในป่า", {"ทหารยิงซอมบี้", "ในป่า"}},
    {"Two\n\nparts", {"Two", "", "parts"}},
  };
  for (auto& [text, wanted] : cases) {
    float room = 0;
    for (auto& line : wanted) room = std::max(room, width(line));
    EXPECT_EQ(lines(text, {.width = room + 1, .wrap = true}), wanted) << text;
  }
  EXPECT_EQ(word_breaks("ab\u200Bcd ef"), (std::vector<size_t>{3, 6, 8})) << "a zero-width space is always a place to break";
  for (auto& line : lines("ฟ้าผ่าซ้ำซ้อน", {.width = width("ฟ้า"), .wrap = true})) {
    EXPECT_FALSE(line.empty());
    EXPECT_EQ(letter_ends(line).back(), text::length(line));
    uint32_t first = text::characters(line)[0];
    EXPECT_FALSE(first == 0xE31 || (first >= 0xE34 && first <= 0xE3A) || (first >= 0xE47 && first <= 0xE4E)) << line << " begins with a mark";
  }
}

// What is read where nothing else can be drawn.
TEST(Writing, a_plain_box_has_room_for_all_its_words_in_both_languages) {
  auto inked_in = [](const Image& box) {
    const Color paper = box.at(1, 1);
    int inked = 0;
    for (int y = 0; y < box.height(); y++) {
      for (int x = 0; x < box.width(); x++) {
        if (box.at(x, y).near(paper)) continue;
        inked++;
        EXPECT_TRUE(x > 20 && y > 20 && x < box.width() - 20 && y < box.height() - 20) << x << " " << y;
      }
    }
    return inked;
  };
  const Image empty = plain_box::draw("", "OK", default_font());
  for (const std::string words : {"Hold the wall tonight, for there is nobody else who could do it.\nInstalling the newest driver often helps.",
                                  "ต้องมีจอภาพและไดรเวอร์การ์ดจอที่รองรับ OpenGL ES 3\nการติดตั้งไดรเวอร์รุ่นล่าสุดมักช่วยได้\nยึดกำแพงไว้"}) {
    const Image box = plain_box::draw(words, "OK", default_font());
    EXPECT_GT(box.height(), empty.height()) << words;
    EXPECT_GT(inked_in(box), inked_in(empty) + 1000) << words;
  }
}

TEST(Writing, a_plain_box_waits_for_nobody_where_there_is_no_screen) {
  ::setenv("SDL_VIDEODRIVER", "offscreen", 1);           // as SDL does by itself when a display does not answer
  EXPECT_FALSE(plain_box::show("Trelvo", Image(60, 40, WHITE)));
  ::unsetenv("SDL_VIDEODRIVER");
}

TEST(Writing, a_blank_near_the_end_of_a_line_wins_over_a_later_word) {
  struct { std::string fits, rest, first; } cases[] = {
    {"ยิงเร็ว ขึ้น", "มากกว่าเดิม", "ยิงเร็ว"},
    {"ยิง เร็วขึ้นทันที", "เมื่อโดน", "ยิง เร็วขึ้นทันที"},  // there it would leave the line half empty
  };
  for (auto& [fits, rest, first] : cases) EXPECT_EQ(lines(fits + rest, {.width = width(fits) + 1, .wrap = true})[0], first);
}

TEST(Writing, no_line_ends_inside_the_games_own_words) {
  package::pretend("data/localization/thai_words.json", dict_of("words", list_of("คริติคอล", "กิลด์", "โอกาส", "บอก")));
  struct { std::string text, wanted; } cases[] = {
    {"โอกาสคริติคอลลดลง", "โอกาส|คริติคอล|ลดลง"},
    {"ออกจากกิลด์ (กิลด์) กิลด์ๆ!", "ออก|จาก|กิลด์ |(กิลด์) |กิลด์ๆ!"},
    {"กิลด์ ออกจากกิลด์ กิลด์ใหม่", "กิลด์ |ออก|จาก|กิลด์ |กิลด์|ใหม่"},
    {"กระบอก ต่าง ๆ", "กระบอก |ต่าง ๆ"},  // a part of a longer word; a sign that belongs to the word before it
  };
  for (auto& [text, wanted] : cases) {
    std::string broken;
    size_t from = 0;
    for (size_t place : breaks::lines(text)) broken += (from ? "|" : "") + text.substr(from, place - from), from = place;
    EXPECT_EQ(broken, wanted);
  }
}

TEST(Writing, what_does_not_fit_ends_with_dots_and_says_so) {
  std::string text = "A name that is far too long";
  TextBlockPtr one = set_text(text, default_font(), 20, {.width = 120, .ellipsis = true});
  EXPECT_TRUE(one->cut);
  EXPECT_LE(one->extent.x, 120);
  EXPECT_GT(one->extent.x, 90);
  TextBlockPtr two = set_text(text, default_font(), 20, {.width = 100, .wrap = true, .most_lines = 2, .ellipsis = true});
  EXPECT_EQ(two->lines.size(), 2u);
  EXPECT_TRUE(two->cut);
  EXPECT_FALSE(set_text("Short", default_font(), 20, {.width = 120, .ellipsis = true})->cut);
}

TEST(Writing, carets_and_points_find_each_other) {
  for (std::string text : {"Hold the wall tonight, all of you", "ทหารยิงซอมบี้ในป่าใหญ่มาก"}) {
    TextBlockPtr block = set_text(text, default_font(), 20, {.width = 110, .wrap = true});
    ASSERT_GT(block->lines.size(), 1u);
    std::vector<size_t> ends = letter_ends(text), places = {0};
    places.insert(places.end(), ends.begin(), ends.end());
    for (size_t place : places) {
      Vec2 caret = block->caret(place);
      size_t back = block->character_at(caret + Vec2(0.1, 5));
      // Behind a blank at the end of a line the caret stands at the beginning of the next.
      if (place < text::length(text) && text::characters(text)[place] == ' ') continue;
      EXPECT_EQ(back, place) << text;
    }
  }
}

// ---- rich labels ----

struct Rich : testing::Test {
  Stage stage;
  RichLabel& label(Text text, float width = 0) {
    RichLabel& made = stage.add<RichLabel>(std::move(text), 20);
    made.fits_content = true;
    made.size.x = width;
    stage.run();
    return made;
  }
};

TEST_F(Rich, every_tag_is_known_and_everything_else_is_text) {
  auto runs = markup::read("a[b]b[i]c[/i][/b][u]d[/u][color=#ff0000]e[/color][bgcolor=#00ff00]f[/bgcolor][font_size=12]g[/font_size][url=x:1]h[/url][img=32x24]p.png[/img][rainbow freq=0.3 sat=0.8 val=0.7]i[/rainbow][lb]j[nope]");
  std::string all;
  for (auto& run : runs) {
    all += run.text + (run.bold ? "B" : "") + (run.italic ? "I" : "") + (run.underline ? "U" : "") + (run.has_color ? run.color.hex() : "") + (run.has_background ? run.background.hex() : "");
    all += (run.size ? std::to_string(run.size) : "") + run.link + run.image + (run.rainbow.frequency > 0 ? "R" : "") + "|";
  }
  EXPECT_EQ(all, "a|bB|cBI|dU|eff0000|f00ff00|g12|hx:1|p.png|iR|[|j|[|nope]|");
  EXPECT_EQ(markup::read("[center]m[/center]")[0].align, markup::Run::CENTRE);
  EXPECT_EQ(markup::read("[right]m[/right]")[0].align, markup::Run::RIGHT);
  for (std::string typed : {"[b]bold[/b]", "[", "[[lb]", "x]"}) {
    std::string back;
    for (auto& run : markup::read(markup::escape(typed))) {
      back += run.text;
      EXPECT_FALSE(run.bold);
    }
    EXPECT_EQ(back, typed);
  }
}

TEST_F(Rich, a_word_stays_whole_also_where_its_colour_changes) {
  float room = width("Deals up to 120%") - 2;
  RichLabel& plain = label(exact("Deals up to 120%"), room);
  RichLabel& coloured = label(exact("Deals up to [color=#ff0000]120[/color]%"), room);
  float line = default_font().line_height(20);
  EXPECT_NEAR(plain.size.y, 2 * line, 0.5);
  EXPECT_NEAR(coloured.size.y, 2 * line, 0.5);
  EXPECT_NEAR(label(exact("one[b]two[/b]"), 4000).size.y, line, 0.5);
  EXPECT_NEAR(label(exact("a\n\nb"), 4000).size.y, 3 * line, 0.5);
  EXPECT_GE(label(exact("[font_size=40]big[/font_size] small"), 4000).size.y, default_font().line_height(40) - 0.5);
  // A word that no line can hold goes on in the next ones.
  EXPECT_NEAR(label(exact(std::string(40, 'm')), width(std::string(10, 'm')) + 1).size.y, 4 * line, 0.5);
}

TEST_F(Rich, thai_lines_end_where_those_of_plain_labels_do) {
  const std::string text = "เมื่อติดคริติคอล กระสุนนัดถัดไป ทะลุมอนสเตอร์ทุกตัวในแนวยิง และรีโหลดเร็วขึ้น";
  const std::string coloured = text::replace(text, "ทะลุ", "[color=#ff0000]ทะลุ[/color]");
  const float line = default_font().line_height(20);
  for (float room = 100; room < 500; room += 7) {
    const size_t plain = lines(text, {.width = room, .wrap = true}).size();
    EXPECT_NEAR(label(exact(coloured), room).size.y, line * float(plain), 0.5) << room;
  }
}

TEST_F(Rich, links_answer_where_they_stand) {
  RichLabel& chat = label(exact("See [url=item:7]Rusty Blade[/url] now"), 600);
  chat.pointer = Pointer::PASS;
  std::string pressed;
  chat.link_pressed.connect([&](const std::string& link) { pressed += link; });
  stage.press(Vec2(width("See Ru"), 10));
  EXPECT_EQ(pressed, "item:7");
  stage.press(Vec2(5, 10));
  stage.press(Vec2(width("See Rusty Blade no"), 10));
  EXPECT_EQ(pressed, "item:7");
  chat.text = exact("[center][url=middle]M[/url][/center]\n[right][url=end]E[/url][/right]");
  stage.press(Vec2(300, 10));
  stage.press(Vec2(597, 35));
  EXPECT_EQ(pressed, "item:7middleend") << "each line stands where its own tag says";
}

// ---- fields ----

struct Field : testing::Test {
  Stage stage;
  std::string edits, submitted;
  TextField& field = named("Field", stage.add<TextField>("Your name", 12));
  Field() {
    field.place({100, 100, 400, 40});
    field.edited.connect([this](const std::string& text) { edits += text + "|"; });
    field.submitted.connect([this](const std::string& text) { submitted = text; });
    stage.run();
    stage.press("Field");
  }
};

TEST_F(Field, only_the_players_own_changes_are_told) {
  stage.type("Ann");
  EXPECT_EQ(edits, "A|An|Ann|");
  field.set_text("Bert");
  EXPECT_EQ(edits, "A|An|Ann|");
  stage.type("and more letters than fit");
  EXPECT_EQ(text::length(field.text()), 12u);
  stage.key(Key::ENTER);
  EXPECT_EQ(submitted, field.text());
  field.editable = false;
  stage.type("x");
  stage.key(Key::BACKSPACE);
  EXPECT_EQ(field.text(), submitted);
}

TEST_F(Field, selection_and_clipboard) {
  machine::pretend().on = true;
  stage.type("one two");
  stage.key(Key::LEFT, {.shift = true, .ctrl = true});
  stage.key(Key::X, {.ctrl = true});
  EXPECT_EQ(field.text(), "one ");
  EXPECT_EQ(machine::clipboard(), "two");
  stage.key(Key::HOME);
  stage.key(Key::V, {.ctrl = true});
  EXPECT_EQ(field.text(), "twoone ");
  machine::set_clipboard("a\nb\x01");
  stage.key(Key::A, {.ctrl = true});
  stage.key(Key::V, {.ctrl = true});
  EXPECT_EQ(field.text(), "ab") << "one line, and nothing that cannot be seen";
  field.secret = true;
  stage.key(Key::A, {.ctrl = true});
  stage.key(Key::C, {.ctrl = true});
  EXPECT_EQ(machine::clipboard(), "a\nb\x01") << "a password is not copied";
  stage.press("Field", {.twice = true});
  stage.type("z");
  EXPECT_EQ(field.text(), "z");
}

TEST_F(Field, thai_is_written_mark_by_mark_and_walked_letter_by_letter) {
  stage.type("ซ้ำ ที่");
  EXPECT_EQ(field.caret(), 7u);
  stage.key(Key::LEFT);
  EXPECT_EQ(field.caret(), 4u) << "one letter with its marks";
  stage.key(Key::DELETE);
  EXPECT_EQ(field.text(), "ซ้ำ ");
  stage.type("ที่");
  stage.key(Key::BACKSPACE);
  EXPECT_EQ(field.text(), "ซ้ำ ที") << "the last mark alone can be corrected";
  InputEvent composing{.kind = InputEvent::COMPOSING, .text = "か"};
  stage.send(composing);
  EXPECT_EQ(field.text(), "ซ้ำ ที") << "not yet part of it";
}

TEST_F(Field, keys_of_the_game_do_not_reach_it_while_somebody_writes) {
  std::string keys;
  stage.tree().watch_keys(stage.tree().root(), [&](const InputEvent& e) { return keys += e.key == Key::ESCAPE ? "escape " : "letter ", true; });
  stage.key(Key::Q);
  stage.key(Key::DIGIT_1);
  stage.press(Vec2(800, 600));  // a press elsewhere ends writing
  EXPECT_FALSE(field.focused());
  field.take_focus();
  stage.key(Key::ESCAPE);       // and so does this key, which closes no page then
  EXPECT_FALSE(field.focused());
  EXPECT_EQ(keys, "");
  stage.key(Key::ESCAPE);
  stage.key(Key::Q);
  EXPECT_EQ(keys, "escape letter ");
}

TEST_F(Field, its_handler_may_rewrite_or_remove_it) {
  field.edited.connect([this](const std::string& text) { field.set_text(text::upper(text)), field.set_caret(99); });
  stage.type("code");
  EXPECT_EQ(field.text(), "CODE");
  field.submitted.connect([this](const std::string&) { field.remove(); });
  stage.key(Key::ENTER);
  EXPECT_FALSE(stage.has("Field"));
  EXPECT_EQ(stage.tree().focus(), nullptr);
}

TEST_F(Field, a_text_longer_than_its_box_moves_with_the_caret) {
  field.most = 0;
  stage.type("The quick brown fox jumps over the lazy dog and runs into the forest");
  stage.press(Vec2(495, 120));
  EXPECT_GE(field.caret(), 67u);
  stage.key(Key::HOME);
  stage.press(Vec2(101, 120));
  EXPECT_EQ(field.caret(), 0u);
}

TEST_F(Field, a_short_text_after_a_long_one_is_seen_from_its_beginning) {
  field.most = 0;
  stage.type("The quick brown fox jumps over the lazy dog and runs into the forest");
  field.set_text("hello");
  stage.press(Vec2(101, 120));
  EXPECT_EQ(field.caret(), 0u);
}

TEST_F(Field, an_amount_is_seen_whole_however_narrow_its_field_is) {
  field.numbers = true;
  field.place({100, 100, 44, 40});
  field.set_text("3000");
  for (auto [x, caret] : {std::pair(143.0f, 4u), std::pair(101.0f, 0u), std::pair(143.0f, 4u)}) {
    stage.press(Vec2(x, 120));
    EXPECT_EQ(field.caret(), caret);
  }
}

TEST_F(Field, the_tab_key_goes_round_the_fields_of_a_form) {
  Control& form = stage.add<Control>();
  std::vector<TextField*> fields;
  for (int i = 0; i < 3; i++) {
    fields.push_back(&form.add<Control>().add<TextField>());
    fields.back()->place({100, 200 + i * 60, 300, 40});
  }
  fields[1]->disabled = true;
  stage.run();
  fields[0]->take_focus();
  stage.key(Key::TAB);
  EXPECT_TRUE(fields[2]->focused());
  stage.key(Key::TAB);
  EXPECT_TRUE(fields[0]->focused());
  stage.key(Key::TAB, {.shift = true});
  EXPECT_TRUE(fields[2]->focused());
}

}  // namespace
