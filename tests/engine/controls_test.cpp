// What controls measure, where containers put them, how they look by state and theme, and what moves them over time.
#include <gtest/gtest.h>
#include "engine/controls/boxes.h"
#include "engine/controls/button.h"
#include "engine/controls/label.h"
#include "engine/controls/panel.h"
#include "engine/controls/range.h"
#include "engine/controls/scroll.h"
#include "engine/tree/tween.h"
#include "stage/stage.h"

namespace {

struct Controls : testing::Test {
  Stage stage;
  Item& root() { return stage.tree().root(); }
};

BoxStyle padded(float room) {
  BoxStyle style = BoxStyle::flat(WHITE);
  style.margin = room;
  return style;
}

TEST_F(Controls, know_their_minimum_as_soon_as_they_are_built) {
  Button& button = root().add<Button>("Play", 20);
  button.set_style(Look::NORMAL, padded(12));
  Vec2 words{text_width("Play", default_font(), 20), default_font().line_height(20)};
  EXPECT_EQ(button.minimum(), words + Vec2(24, 24));
  button.text = "Play again";
  EXPECT_GT(button.minimum().x, words.x + 40);
  button.ellipsis = true;
  EXPECT_EQ(button.minimum().x, 24);
  button.asks_for_room = false;
  EXPECT_EQ(button.minimum(), Vec2());

  Column& column = root().add<Column>(10);
  column.add<Label>("One");
  column.add<Label>("Two lines\nof text").least = {0, 100};
  column.add<Label>("Hidden").visible = false;
  EXPECT_FLOAT_EQ(column.minimum().y, default_font().line_height(20) + 10 + 100);
}

TEST_F(Controls, containers_place_what_is_in_them) {
  auto box = [](Node& parent, Vec2 least) -> Control& {
    Control& c = parent.add<Control>();
    c.least = least;
    return c;
  };
  Row& row = root().add<Row>(5);
  row.place({0, 0, 200, 40});
  Control &a = box(row, {20, 10}), &b = box(row, {30, 20}), &c = box(row, {10, 10});
  b.expands = true;
  Grid& grid = root().add<Grid>(2, 4, 6);
  for (int i = 0; i < 3; i++) box(grid, {20 + i * 10, 10 + i});
  Centre& centre = root().add<Centre>();
  centre.place({0, 0, 100, 100});
  Control& middle = box(centre, {20, 40});
  stage.run();
  EXPECT_EQ(a.rect(), Rect(0, 0, 20, 40));
  EXPECT_EQ(b.rect(), Rect(25, 0, 160, 40));
  EXPECT_EQ(c.rect(), Rect(190, 0, 10, 40));
  EXPECT_EQ(grid.size, Vec2(40 + 4 + 30, 11 + 6 + 12));
  EXPECT_EQ(grid.children()[2]->as_control()->position, Vec2(0, 17));
  EXPECT_EQ(middle.rect(), Rect(40, 30, 20, 40));
  c.remove();
  stage.run();
  EXPECT_EQ(b.rect(), Rect(25, 0, 175, 40)) << "what leaves makes room";

  FittedPanel& card = root().add<FittedPanel>(padded(8));
  Column& inside = card.add<Column>(0);
  Label& words = inside.add<Label>("Wrapped text that needs several lines of its own", 20);
  words.wrap = true;
  card.size.x = 150;
  stage.run();
  EXPECT_EQ(words.size.x, 134);
  EXPECT_GT(words.lines(), 2);
  EXPECT_FLOAT_EQ(card.size.y, words.block()->extent.y + 16);
}

TEST_F(Controls, follow_the_lines_of_their_parent) {
  Control& parent = root().add<Control>();
  parent.size = {200, 100};
  Control &cover = parent.add<Control>(), &corner = parent.add<Control>();
  cover.hold({0, 0, 1, 0.5}, {10, 10, 0, 10});
  corner.hold_point({1, 1}, {-50, -20, 50, 20});
  int resizes = 0;
  cover.resized.connect([&] { resizes++; });
  for (Vec2 size : {Vec2(200, 100), Vec2(400, 300)}) {
    parent.size = size;
    stage.run();
    EXPECT_EQ(cover.rect(), Rect(10, 10, size.x - 20, size.y / 2 - 10));
    EXPECT_EQ(corner.rect(), Rect(size.x - 50, size.y - 20, 50, 20));
  }
  EXPECT_EQ(resizes, 1);
}

TEST_F(Controls, a_list_is_as_long_as_its_rows) {
  Scroll& list = root().add<Scroll>();
  list.size = {300, 100};
  Column& rows = list.content().add<Column>(0);
  for (int i = 0; i < 5; i++) rows.add<Button>("Row").least = {0, 50};
  stage.run();
  list.set_offset({0, 9999});
  EXPECT_EQ(list.range(), Vec2(0, 150));
  EXPECT_EQ(list.offset(), Vec2(0, 150));
  rows.children()[0]->remove();
  stage.run(0.1);
  EXPECT_EQ(list.range(), Vec2(0, 100));
  EXPECT_EQ(list.offset(), Vec2(0, 100));
}

TEST_F(Controls, look_as_their_state_theme_and_own_style_say) {
  auto theme = std::make_shared<Theme>();
  theme->set("Button", "normal", BoxStyle::flat(rgb(0x111111)));
  theme->set("Button", "hover", BoxStyle::flat(rgb(0x222222)));
  Panel& page = root().add<Panel>();
  page.theme = theme;
  Button& button = named("B", page.add<Button>("Play"));
  button.place({100, 100, 100, 50});
  button.set_style(Look::PRESSED, BoxStyle::flat(rgb(0x333333)));
  stage.run();
  EXPECT_EQ(button.style(button.look()).fill, rgb(0x111111));
  stage.hover("B");
  EXPECT_EQ(button.style(button.look()).fill, rgb(0x222222));
  button.switches = true;
  button.set_on(true);
  EXPECT_EQ(button.look(), Look::HOVER_PRESSED);
  stage.hover(Vec2(900, 600));
  EXPECT_EQ(button.style(button.look()).fill, rgb(0x333333));
  button.disabled = true;
  EXPECT_EQ(button.look(), Look::DISABLED);

  auto larger = std::make_shared<Theme>(*theme);
  larger->set("Button", "normal", padded(40));
  page.theme = larger;
  stage.run(0.05);
  EXPECT_GE(button.size.y, 80) << "another theme restyles what stands there already";
}

TEST_F(Controls, texts_follow_the_language) {
  locale::set_translator([](std::string_view english) -> std::string { return english == "Back" ? "กลับไปหน้าก่อน" : ""; });
  Label &word = root().add<Label>("Back"), &name = root().add<Label>(exact("Back"));
  stage.run();
  float english = word.minimum().x;
  locale::set("th");
  stage.run();
  EXPECT_TRUE(stage.shows("กลับ"));
  EXPECT_GT(word.minimum().x, english);
  EXPECT_EQ(name.minimum().x, english) << "a player's name is nobody's to translate";
}

TEST_F(Controls, a_list_opens_above_everything_and_closes_with_a_choice) {
  DropDown& hours = named("Hours", root().add<DropDown>(std::vector<DropDown::Entry>{{"One hour", 1}, {"One day", 24}, {"A week", 168}}));
  hours.place({100, 100, 200, 40});
  int chosen = -1;
  hours.changed.connect([&](int place) { chosen = place; });
  stage.run();
  stage.press("Hours");
  ASSERT_TRUE(stage.has("DropDownList"));
  stage.press("One day");
  EXPECT_EQ(chosen, 1);
  EXPECT_EQ(hours.value(), Value(24));
  EXPECT_FALSE(stage.has("DropDownList"));
  stage.press("Hours");
  stage.press(Vec2(900, 600));
  EXPECT_FALSE(stage.has("DropDownList"));
  stage.press("Hours");
  stage.key(Key::ESCAPE);
  EXPECT_FALSE(stage.has("DropDownList"));
  EXPECT_EQ(chosen, 1);
}

TEST_F(Controls, a_step_that_is_held_goes_on_until_it_has_come_to_its_end) {
  constexpr int END = 9;
  Button& more = named("More", root().add<Button>("+"));
  more.place({100, 100, 50, 50});
  int steps = 0;
  more.pressed.connect([&] { more.disabled = ++steps == END; });
  auto hold = [&](double seconds) {
    InputEvent event;
    event.at = {125, 125};
    event.button = PointerButton::LEFT;
    event.kind = InputEvent::PRESS;
    stage.send(event);
    stage.run(seconds);
    event.kind = InputEvent::RELEASE;
    stage.send(event);
    stage.run();
  };
  hold(3);
  EXPECT_EQ(std::exchange(steps, 0), 1) << "other buttons are pressed once";
  more.repeats = true;
  hold(0.1);
  EXPECT_EQ(std::exchange(steps, 0), 1);
  hold(0.6);
  EXPECT_GT(steps, 2);
  EXPECT_LT(steps, END);
  hold(3);
  EXPECT_EQ(steps, END);
}

// As on a page that each press builds anew.
TEST_F(Controls, that_repeat_are_still_held_when_their_press_has_built_them_anew) {
  int steps = 0;
  std::function<void()> build = [&] {
    Button& more = named("More", root().add<Button>("+"));
    more.place({100, 100, 50, 50});
    more.repeats = true;
    more.pressed.connect([&] {
      steps++;
      more.remove();
      build();
    });
  };
  build();
  stage.run();
  stage.press("More", {.seconds = 0.9});
  EXPECT_GT(steps, 3);
  const int let_go = steps;
  stage.run(1);
  EXPECT_EQ(steps, let_go);
  stage.press("More");
  EXPECT_EQ(steps, let_go + 1);
}

TEST_F(Controls, sliders_move_in_steps) {
  Slider& volume = named("Volume", root().add<Slider>(0, 100, 50));
  volume.place({100, 100, 222, 30});
  std::vector<double> told;
  volume.changed.connect([&](double v) { told.push_back(v); });
  stage.run();
  stage.drag(Vec2(211, 115), Vec2(900, 115));
  EXPECT_EQ(volume.value(), 100);
  EXPECT_EQ(told.back(), 100);
  stage.key(Key::LEFT);
  EXPECT_EQ(volume.value(), 99);
  size_t count = told.size();
  volume.set_value(12.4);
  EXPECT_EQ(volume.value(), 12);
  EXPECT_EQ(told.size(), count) << "what code sets is not told";
}

TEST_F(Controls, tell_when_they_are_not_to_be_seen_any_more) {
  Control &page = root().add<Control>(), &card = page.add<Control>();
  int hidden = 0;
  card.hidden.connect([&] { hidden++; });
  stage.run(0.1);
  page.visible = false;
  stage.run(0.1);
  EXPECT_EQ(hidden, 1);
}

TEST_F(Controls, stand_where_they_stand_with_or_without_a_display) {
  Column& column = root().add<Column>(3);
  column.size.x = 301.5f;
  for (int size = 9; size < 40; size += 3) {
    column.add<Label>(exact("Sharp at every size ที่สุด"), size);
    column.add<RichLabel>(exact("[b]Rich[/b] and [i]wrapped[/i] over several lines, as chats are ในแชต"), size).fits_content = true;
    Label& wrapped = column.add<Label>(exact("ทหารยิงซอมบี้ในป่าใหญ่ hold the wall tonight"), size);
    wrapped.wrap = true;
  }
  auto places = [&] {
    controls::restyle();
    stage.run(0.05);
    std::vector<Rect> all;
    column.each([&](Node& node) { all.push_back(node.as_control()->rect()); });
    return all;
  };
  auto before = places();
  if (stage.app.capture({2000, 1100}).empty()) GTEST_SKIP() << "nothing here can draw";
  EXPECT_EQ(places(), before);
}

// ---- over time ----

TEST_F(Controls, tweens_run_in_order_side_by_side_and_end_with_their_node) {
  Item &card = root().add<Item>(), &other = root().add<Item>();
  std::string log;
  auto step = [&](const char* name) { return [&log, name] { log += name; }; };
  tween(card).move(card, {60, 0}, 0.5).together().fade(card, 0, 0.25).call(step("a")).wait(0.25).call(step("b")).finished().connect([&] { log += "."; });
  stage.run(0.25);
  EXPECT_NEAR(card.position.x, 30, 1.1);
  EXPECT_NEAR(card.tint.a, 0, 1e-6);
  EXPECT_EQ(log, "");
  stage.run(0.3);
  EXPECT_EQ(log, "a");
  stage.run(0.3);
  EXPECT_EQ(log, "ab.");

  Tween endless = tween(card);
  endless.turn(card, 1, 0.1).turn(card, 0, 0.1).loop();
  int rounds = 0;
  tween(card).call([&] { rounds++; }).loop();  // without any length: once a frame, not for ever
  Tween bound = tween(other);
  bound.move(other, {100, 0}, 1);
  stage.run(0.5);
  EXPECT_TRUE(endless.running());
  EXPECT_LE(rounds, 31);
  EXPECT_GE(rounds, 29);
  endless.stop();
  double stopped = card.rotation;
  other.remove();
  stage.run(0.5);
  EXPECT_EQ(card.rotation, stopped);
  EXPECT_FALSE(bound.running());
}

}  // namespace
