/*
 * Sends mouse and touch events to a scrolling list of buttons and checks who gets them: a row as a
 * click, the list as scrolling, another control, or nobody. Each test builds its own Lists, sends
 * events through it and reads the shared click counter and the scroll offset. Where controls are
 * added or rows taken away, the stage runs before the next events, so that the layout is up to
 * date. Between events no time passes unless the stage is run.
 */
#include "engine/controls/field.h"
#include "engine/controls/range.h"
#include "engine/controls/scroll.h"
#include "engine/system/machine.h"
#include "game/hub/game.h"
#include "game/look/scrolling_rows.h"
#include "stage/stage.h"

namespace {

using E = InputEvent;

// A list of twenty buttons, of which four can be seen.
struct Lists {
  // The list begins at y 100 and its rows are 50 high with nothing between them, so Row n begins
  // at 100 + 50n. The point {200, 250} used all over the tests is the top of Row 3. The callbacks
  // hold this, so a Lists must stay where it was built.
  explicit Lists(Vec2 window = {1280, 720}) : stage(window) {
    rows = &scrolling_rows(game, {100, 100, 300, 200}, 0);
    for (int i = 0; i < 20; i++) {
      Button& row = game.button(*rows, exact("Row " + std::to_string(i)), {0, 0, 280, 50}, [this] { clicks++; });
      row.least = {0, 50};
    }
    stage.run();
  }
  // A mouse press or release carries the left button. Touches are told apart by their finger
  // number instead.
  void send(E::Kind kind, Vec2 at, int finger = 0, bool made_from_touch = false) {
    E event;
    event.kind = kind, event.at = at, event.finger = finger, event.made_from_touch = made_from_touch;
    if (kind == E::PRESS || kind == E::RELEASE) event.button = PointerButton::LEFT;
    stage.send(event);
  }
  // Looked up from the rows at each call, so it must not be used once the list has been removed.
  Scroll& list() { return *rows->above<Scroll>(); }

  Stage stage;
  Game& game = stage.add<Game>();
  Column* rows = nullptr;
  int clicks = 0;
};

}  // namespace

TEST(DragScroll, a_short_press_clicks_when_it_is_let_go_and_a_long_way_scrolls) {
  // Eight is the longest way that still clicks. From nine on the list scrolls by the whole way,
  // not just by what goes beyond eight.
  for (float way : {0.0f, 8.0f, 9.0f, 60.0f}) {
    Lists t;
    t.send(E::PRESS, {200, 250});
    t.send(E::MOVE, {200, 250 - way});
    EXPECT_EQ(t.clicks, 0);
    t.send(E::RELEASE, {200, 250 - way});
    bool drag = way > 8;
    EXPECT_EQ(t.clicks, drag ? 0 : 1) << way;
    EXPECT_EQ(t.list().offset().y, drag ? way : 0) << way;
  }
}

TEST(DragScroll, on_a_phone_a_fingertip_that_trembles_still_taps) {
  // With three pixels to a point the limit grows too: 7 points are 21 pixels and still tap, while
  // 10 points are 30 and scroll.
  machine::pretend().pixels_in_point = 3;
  for (float points : {7.0f, 10.0f}) {
    Lists t;
    t.send(E::TOUCH_DOWN, {200, 250});
    t.send(E::TOUCH_MOVE, {200, 250 - 3 * points});
    t.send(E::TOUCH_UP, {200, 250 - 3 * points});
    EXPECT_EQ(t.clicks, points < 8 ? 1 : 0);
  }
}

TEST(DragScroll, a_finger_that_rests_on_a_row_reads_its_tip_and_may_still_scroll) {
  Lists t;
  t.stage.get("Row 2").tip = exact("Two of twenty");
  // The rounds share one list, and the order matters: the first leaves the offset at 0, so Row 2
  // is under the finger again and the second ends at exactly 60.
  for (float way : {0.0f, 60.0f}) {
    t.send(E::TOUCH_DOWN, {200, 225});
    t.stage.run(0.6);
    Control* card = t.game.find<Control>("CanvasTooltip");
    EXPECT_TRUE(card->shown());
    EXPECT_LT(card->on_screen().bottom(), 225 - 40) << "above the finger";
    t.send(E::TOUCH_MOVE, {200, 225 - way});
    t.send(E::TOUCH_UP, {200, 225 - way});
    t.stage.run(1);
    EXPECT_FALSE(card->shown());
    EXPECT_EQ(t.list().offset().y, way);
    // The rest that brought up the tip has used up the touch, so letting go does not click even
    // where the finger stayed in place.
    EXPECT_EQ(t.clicks, 0);
  }
}

TEST(DragScroll, another_finger_taps_beside_the_list_meanwhile) {
  Lists t;
  int beside = 0;
  t.game.button(t.game, "Beside", {600, 400, 200, 50}, [&beside] { beside++; });
  t.stage.run();
  t.send(E::TOUCH_DOWN, {200, 250});
  t.send(E::TOUCH_DOWN, {700, 425}, 1);
  // Both fingers are down at once and lifted one after the other, and each tap must reach its own
  // button.
  t.send(E::TOUCH_UP, {200, 250});
  t.send(E::TOUCH_UP, {700, 425}, 1);
  EXPECT_EQ(t.clicks, 1);
  EXPECT_EQ(beside, 1);
  t.stage.run(1);
  t.send(E::TOUCH_DOWN, {200, 250});
  t.send(E::TOUCH_MOVE, {200, 220});
  // The second finger taps in the middle of the first one's drag. The two halves of 30 must still
  // add up to 60.
  t.send(E::TOUCH_DOWN, {700, 425}, 1);
  t.send(E::TOUCH_UP, {700, 425}, 1);
  t.send(E::TOUCH_MOVE, {200, 190});
  t.send(E::TOUCH_UP, {200, 190});
  EXPECT_EQ(t.list().offset().y, 60);
  EXPECT_EQ(beside, 2);
}

TEST(DragScroll, the_list_follows_the_pointer_at_every_window_size) {
  // The window is twice 1280 by 720, so 200 pixels of the pointer are 100 of the list's units, and
  // the drag begins on Row 3 as elsewhere.
  Lists t({2560, 1440});
  t.stage.drag(Vec2(400, 500), Vec2(400, 300));
  EXPECT_EQ(t.list().offset().y, 100);
  EXPECT_EQ(t.clicks, 0);
}

TEST(DragScroll, coming_back_to_where_it_began_is_still_no_click) {
  Lists t;
  t.send(E::PRESS, {200, 250});
  t.send(E::MOVE, {200, 200});
  // Once the press has become a drag it stays one: the list goes back to 0, but the release is no
  // click.
  t.send(E::MOVE, {200, 250});
  t.send(E::RELEASE, {200, 250});
  EXPECT_EQ(t.clicks, 0);
  EXPECT_EQ(t.list().offset().y, 0);
}

TEST(DragScroll, sliders_fields_and_bars_in_a_list_keep_their_presses) {
  Lists t;
  Slider& slider = t.rows->add<Slider>(0, 100, 0);
  TextField& field = t.rows->add<TextField>();
  slider.Control::least = Vec2(0, 40);
  field.least = Vec2(0, 40);
  // At the top of the list the slider takes y 100 to 140 and the field 140 to 180, and the drags
  // below start on them.
  slider.put_at(0), field.put_at(1);
  t.stage.run();
  // The drag also goes 60 down, enough to scroll, yet the slider keeps it.
  t.stage.drag(Vec2(110, 120), Vec2(380, 180));
  EXPECT_GT(slider.value(), 50);
  t.stage.drag(Vec2(200, 160), Vec2(200, 110));
  EXPECT_TRUE(field.focused());
  EXPECT_EQ(t.list().offset().y, 0);
  // At x 397 the pointer is on the bar at the list's right edge. The bar moves the list further
  // than the pointer goes: 140 down gives more than 400.
  t.stage.drag(Vec2(397, 110), Vec2(397, 250));
  EXPECT_GT(t.list().offset().y, 400);
}

TEST(DragScroll, a_finger_moves_a_slider_sideways_and_its_list_up_and_down) {
  struct Case { Vec2 way; bool lifted_by_a_call; double value; float scrolled; };
  // The touch begins at the slider's middle. A tap sets 50 and a way mostly sideways moves the
  // value on, but a way mostly upward scrolls and leaves the value at 0. So does a touch that is
  // cancelled.
  for (const Case& c : {Case{{0, 0}, false, 50, 0}, Case{{75, -20}, false, 75, 0}, Case{{20, -60}, false, 0, 60}, Case{{0, 0}, true, 0, 0}}) {
    Lists t;
    Slider& slider = t.rows->add<Slider>(0, 100, 0);
    slider.Control::least = Vec2(0, 40);
    slider.put_at(0);
    t.stage.run();
    const Vec2 at = slider.on_screen().middle();
    t.send(E::TOUCH_DOWN, at);
    for (float share : {0.3f, 0.7f, 1.0f}) t.send(E::TOUCH_MOVE, at + c.way * share);
    t.send(c.lifted_by_a_call ? E::TOUCH_CANCEL : E::TOUCH_UP, at + c.way);
    EXPECT_NEAR(slider.value(), c.value, 5) << c.way.x;
    EXPECT_EQ(t.list().offset().y, c.scrolled) << c.way.x;
  }
}

TEST(DragScroll, a_list_without_anything_to_scroll_leaves_its_buttons_alone) {
  Lists t;
  while (t.rows->children().size() > 3) t.rows->children().back()->remove_now();
  // Three rows take 150 of the 200 units, so there is nothing to scroll and the press may go to
  // the button at once.
  t.stage.run();
  Button& row = *t.rows->find_kind<Button>();
  t.send(E::PRESS, row.to_global({20, 20}));
  EXPECT_TRUE(row.held());
  t.send(E::RELEASE, row.to_global({20, 20}));
  EXPECT_EQ(t.clicks, 1);
}

TEST(DragScroll, the_inner_list_scrolls_and_the_outer_one_when_the_inner_has_nothing) {
  for (bool finger : {false, true}) for (bool inner_scrolls : {true, false}) {
    Lists t;
    Control& place = t.rows->add<Control>();
    place.least = {0, 150};
    place.put_at(0);
    Column& inner = scrolling_rows(place, {0, 0, 280, 150});
    // The inner window is 150 high: content of 400 can scroll in it, content of 100 cannot, and
    // then the same 30 go to the outer list.
    inner.add<Control>().least = {0, inner_scrolls ? 400 : 100};
    t.stage.run();
    t.send(finger ? E::TOUCH_DOWN : E::PRESS, {200, 200});
    t.send(finger ? E::TOUCH_MOVE : E::MOVE, {200, 170});
    t.send(finger ? E::TOUCH_UP : E::RELEASE, {200, 170});
    EXPECT_EQ(inner.above<Scroll>()->offset().y, inner_scrolls ? 30 : 0);
    EXPECT_EQ(t.list().offset().y, inner_scrolls ? 0 : 30);
  }
}

TEST(DragScroll, a_finger_scrolls_or_taps_once_though_the_platform_makes_a_mouse_of_it) {
  Lists t;
  // One tap as such a platform reports it, with a mouse press and release marked as made from the
  // touch. Counting both kinds would give two clicks.
  auto tap = [&](Vec2 at) {
    t.send(E::TOUCH_DOWN, at);
    t.send(E::PRESS, at, 0, true);
    t.send(E::TOUCH_UP, at);
    t.send(E::RELEASE, at, 0, true);
  };
  tap({200, 250});
  EXPECT_EQ(t.clicks, 1);
  t.stage.run();
  EXPECT_EQ(t.stage.get<Button>("Row 3").look(), Look::NORMAL) << "a finger that has gone rests on nothing";

  t.send(E::TOUCH_DOWN, {200, 250}, 0);
  t.send(E::TOUCH_DOWN, {200, 150}, 1);  // a second finger changes nothing
  t.send(E::TOUCH_MOVE, {200, 110}, 1);
  t.send(E::TOUCH_MOVE, {200, 210}, 0);
  t.send(E::TOUCH_UP, {200, 110}, 1);
  t.send(E::TOUCH_UP, {200, 210}, 0);
  EXPECT_EQ(t.clicks, 1);
  // Both fingers went up by 40, but the list follows the first alone, so the offset is 40 and not
  // 80.
  EXPECT_EQ(t.list().offset().y, 40);

  t.send(E::TOUCH_DOWN, {200, 250});
  t.send(E::TOUCH_CANCEL, {200, 250});
  EXPECT_EQ(t.clicks, 1);
}

TEST(DragScroll, a_button_shows_that_it_is_touched_until_the_list_moves) {
  for (bool finger : {false, true}) {
    Lists t;
    Button& row = t.stage.get<Button>("Row 3");
    t.send(finger ? E::TOUCH_DOWN : E::PRESS, {200, 250});
    EXPECT_TRUE(row.touched);
    // A way of 30 is a drag, so the row lets go of its touched look before the finger is lifted.
    t.send(finger ? E::TOUCH_MOVE : E::MOVE, {200, 220});
    EXPECT_FALSE(row.touched);
    t.send(finger ? E::TOUCH_UP : E::RELEASE, {200, 220});
    // After scrolling by 30 the same point lies 180 down in the rows, which is still Row 3. The
    // one click comes from this second press.
    t.send(finger ? E::TOUCH_DOWN : E::PRESS, {200, 250});
    t.send(finger ? E::TOUCH_UP : E::RELEASE, {200, 250});
    EXPECT_EQ(t.clicks, 1);
    EXPECT_FALSE(row.touched);
  }
}

TEST(DragScroll, a_quick_tap_beside_the_list_counts) {
  Lists t;
  int outside = 0;
  t.game.button(t.game, "Close", {600, 100, 120, 50}, [&] { outside++; });
  t.stage.run();
  // The two taps follow each other with no frame between them, and neither may swallow the other.
  t.send(E::TOUCH_DOWN, {200, 250});
  t.send(E::TOUCH_UP, {200, 250});
  t.send(E::TOUCH_DOWN, {650, 120});
  t.send(E::TOUCH_UP, {650, 120});
  EXPECT_EQ(outside, 1);
  EXPECT_EQ(t.clicks, 1);
}

TEST(DragScroll, losing_the_window_ends_a_drag_without_a_click) {
  for (float way : {0.0f, 50.0f}) {
    Lists t;
    t.send(E::PRESS, {200, 250});
    t.send(E::MOVE, {200, 250 - way});
    t.send(E::FOCUS_LOST, {});
    // The pointer is now 140 above its start. The drag ended with the focus, so the offset must
    // stay at what it was before.
    t.send(E::MOVE, {200, 110});
    t.send(E::RELEASE, {200, 110});
    EXPECT_EQ(t.clicks, 0);
    EXPECT_EQ(t.list().offset().y, way);
  }
}

TEST(DragScroll, a_list_that_goes_in_mid_drag_takes_nothing_with_it) {
  Lists t;
  t.send(E::PRESS, {200, 250});
  t.send(E::MOVE, {200, 200});
  // The list goes while the pointer still holds it. The later move and release must not reach what
  // is gone, and from here on the test uses neither rows nor list().
  t.list().remove_now();
  t.send(E::MOVE, {200, 150});
  t.send(E::RELEASE, {200, 150});
  t.stage.run(0.1);
  EXPECT_EQ(t.clicks, 0);
}

TEST(DragScroll, a_page_in_front_keeps_the_list_behind_it_still) {
  Lists t;
  t.game.open_modal("ITEMS", 560, 1100);
  // Gives the page time to open before the drags of 100, which would scroll the list if nothing
  // were in front of it.
  t.stage.run(0.5);
  for (bool finger : {false, true}) {
    t.send(finger ? E::TOUCH_DOWN : E::PRESS, {200, 250});
    t.send(finger ? E::TOUCH_MOVE : E::MOVE, {200, 150});
    t.send(finger ? E::TOUCH_UP : E::RELEASE, {200, 150});
  }
  EXPECT_EQ(t.list().offset().y, 0);
}
