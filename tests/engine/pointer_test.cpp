// What the player points at, presses, drags and types reaches the right control, once.
#include <gtest/gtest-spi.h>
#include <gtest/gtest.h>
#include "base/clocks.h"
#include "base/frame.h"
#include "base/text.h"
#include "engine/controls/button.h"
#include "engine/controls/field.h"
#include "engine/controls/label.h"
#include "engine/controls/panel.h"
#include "engine/controls/range.h"
#include "engine/controls/scroll.h"
#include "stage/stage.h"

namespace {

// Feeds made-up mouse, finger and key events to a Stage and compares what the controls answered
// with the expected words. Handlers connected by the fixture and by the tests append to one shared
// log; said() hands that log over and empties it, so an expectation covers what happened since the
// previous said(). Tests mostly place controls, run the stage so that they are laid out, act, and
// then read the log. Time moves through stage.run(), or by hand through the clocks, the frame and
// the tree where a slow frame matters.
struct Pointing : testing::Test {
  Stage stage;
  std::string log;

  // The rest of the arguments go to the constructor of T; the name and the rectangle are set once
  // the parent has it. The rectangle counts from the parent, so a tile at {10, 10} in a card at
  // {100, 100} begins at 110, 110 on the screen.
  template <class T, class... A> T& place(Node& parent, std::string name, Rect at, A&&... args) {
    T& made = named(std::move(name), parent.add<T>(std::forward<A>(args)...));
    made.place(at);
    return made;
  }
  // The handlers keep a copy of the name, so what they log stays right after the button has been
  // replaced by another one at the same place.
  Button& button(Node& parent, std::string name, Rect at) {
    Button& made = place<Button>(parent, name, at, "Press");
    made.went_down.connect([this, name] { log += name + " down, "; });
    made.pressed.connect([this, name] { log += name + " pressed, "; });
    return made;
  }
  std::string said() { return std::exchange(log, {}); }
  Item& root() { return stage.tree().root(); }
};

TEST_F(Pointing, a_press_counts_when_it_is_let_go_over_the_button) {
  Button& play = button(root(), "Play", {100, 100, 200, 50});
  stage.run();
  stage.press("Play");
  EXPECT_EQ(said(), "Play down, Play pressed, ");
  // 600, 600 lies outside the button, which ends at 300, 150, so the release falls beside it and
  // the press does not count.
  stage.drag("Play", Vec2(600, 600));
  EXPECT_EQ(said(), "Play down, ") << "let go beside it";
  stage.press("Play", {PointerButton::RIGHT});
  EXPECT_EQ(said(), "");
  stage.key(Key::ENTER);
  EXPECT_EQ(said(), "Play down, Play pressed, ") << "the last one pressed has the keyboard";
  play.disabled = true;
  // Three ways in are tried while it is disabled: by code, by key and by pointer. The pointer goes
  // through drag() onto the same spot because stage.press() reports a disabled control as a
  // failure.
  play.press();
  stage.key(Key::ENTER);
  stage.drag(play.on_screen().middle(), play.on_screen().middle());
  EXPECT_EQ(said(), "");
}

TEST_F(Pointing, a_press_does_nothing_to_what_a_page_has_come_over) {
  Button& cards = button(root(), "Cards", {100, 100, 200, 50});
  stage.run();
  for (bool covers : {true, false}) {
    // The page comes after 0.02 s, within the 0.1 s between press and release below. One that
    // stops the pointer takes the release away from the button; one that ignores it changes
    // nothing.
    after(cards, 0.02, [this, covers] {
      Control& page = place<Control>(root(), "Page", {0, 0, 1280, 720});
      page.pointer = covers ? Pointer::STOP : Pointer::IGNORE;
    });
    // The two halves are sent singly because stage.press() leaves no room for the page to come in
    // between.
    stage.send({.kind = InputEvent::PRESS, .at = {150, 120}, .button = PointerButton::LEFT});
    stage.run(0.1);
    stage.send({.kind = InputEvent::RELEASE, .at = {150, 120}, .button = PointerButton::LEFT});
    EXPECT_EQ(said(), covers ? "Cards down, " : "Cards down, Cards pressed, ");
    // The page must be gone before the second round, which places another one of the same name and
    // presses the same button again.
    root().find<Control>("Page")->remove_now();
    stage.run();
  }
}

// A field that is left puts its number right, and what was grey is ready then.
TEST_F(Pointing, what_is_grey_when_a_press_begins_does_nothing) {
  Button& sell = button(root(), "Sell", {100, 200, 200, 50});
  TextField& count = place<TextField>(root(), "Count", {100, 100, 200, 40});
  // Sell is grey exactly as long as the field has the keyboard. A press on Sell takes the keyboard
  // away and so enables Sell in the middle of that very press, which must still do nothing.
  count.focus_changed.connect([&sell](bool writes) { sell.disabled = writes; });
  stage.run();
  auto finger = [this](InputEvent::Kind kind, Vec2 at) { stage.send({.kind = kind, .at = at}), stage.run(0.05); };
  // Sell begins at y = 200, so 196 is 4 above it and well below the field, which ends at 140.
  for (Vec2 at : {sell.on_screen().middle(), Vec2(200, 196)}) {  // a fingertip that lies beside it means it, too
    for (bool touch : {false, true}) {
      stage.press("Count");
      if (touch) finger(InputEvent::TOUCH_DOWN, at), finger(InputEvent::TOUCH_UP, at);
      else stage.press(at);
      EXPECT_EQ(said(), "") << touch << at.y;
      // Shows that the field was really left. Without this the silence above could also mean that
      // the press had no effect at all.
      EXPECT_FALSE(sell.disabled);
    }
  }
  stage.press("Sell");
  EXPECT_EQ(said(), "Sell down, Sell pressed, ");
}

TEST_F(Pointing, who_clicks_twice_means_one_thing) {
  const Rect at{100, 100, 200, 50};
  // The handler puts a second button exactly where the first one was, so a hasty second click
  // would hit something the player has not seen yet.
  button(root(), "RemoveAnn", at).pressed.connect([&] {
    root().find("RemoveAnn")->remove();
    button(root(), "RemoveBea", at);
  });
  stage.run();
  stage.press("RemoveAnn");
  // This click is marked as the second of a double click, the next one is not. Both come too soon
  // after the change to count.
  stage.press("RemoveBea", {.twice = true});
  stage.press("RemoveBea");
  EXPECT_EQ(said(), "RemoveAnn down, RemoveAnn pressed, ") << "another one has taken its place, for who clicks three times as well";
  stage.run(0.5);
  // After half a second RemoveBea is an old acquaintance: a double click on it counts as two
  // presses, since nothing changed place between them.
  stage.press("RemoveBea");
  stage.press("RemoveBea", {.twice = true});
  EXPECT_EQ(said(), "RemoveBea down, RemoveBea pressed, RemoveBea down, RemoveBea pressed, ");

  auto tap = [this](Vec2 where) {
    InputEvent finger{.kind = InputEvent::TOUCH_DOWN, .at = where};
    stage.send(finger);
    finger.kind = InputEvent::TOUCH_UP;
    stage.send(finger);
    stage.run();
  };
  button(root(), "Page", {100, 300, 200, 50}).pressed.connect([&] {
    root().find("Page")->remove();
    button(root(), "Pay", {100, 300, 200, 50});
    button(root(), "Look", {100, 400, 200, 50});
  });
  stage.run();
  // The first tap turns the page, the second lands on Pay, which lies where Page was, and is
  // dropped. The third is 100 lower, on Look, and counts although it comes just as soon.
  for (Vec2 where : {Vec2(200, 325), Vec2(200, 325), Vec2(200, 425)}) tap(where);
  EXPECT_EQ(said(), "Page down, Page pressed, Look down, Look pressed, ") << "a finger that goes on elsewhere means it";
}

// What is pressed while a frame takes long is handled after it, and the system no longer knows that it was a double click.
TEST_F(Pointing, who_presses_while_a_new_page_is_drawn_means_the_old_one) {
  const Rect at{100, 100, 200, 50};
  // Moves the clock and the frame time on by 2 s without advancing the tree, as if a single frame
  // had taken that long.
  auto until_it_is_drawn = [] { clocks::advance(2), frame::passed(2); };
  for (double answer : {0.0, 1.0}) {  // the page turns at once, or when a server has answered
    button(root(), "Page", at).pressed.connect([&] {
      after(root(), answer, [&] {
        root().find("Page")->remove();
        button(root(), "Pay", at);
      });
    });
    stage.run();
    stage.press("Page");
    while (!stage.has("Pay")) stage.run();
    until_it_is_drawn();
    // By the clock 2 s have gone by, but they went into one frame in which the player could not
    // see Pay. Neither press may count.
    stage.press("Pay");
    stage.press("Pay");
    EXPECT_EQ(said(), "Page down, Page pressed, ");
    stage.run(0.5);
    // A second slow frame must not start the waiting anew, or a slow device would never accept a
    // press.
    until_it_is_drawn();
    stage.press("Pay");
    EXPECT_EQ(said(), "Pay down, Pay pressed, ") << "the next one has seen the page, however slow the frames are";
    root().find("Pay")->remove();
    // Lets the pause after a change run out, so that the next round can press Page at the same
    // place.
    stage.run(0.5);
  }
}

TEST_F(Pointing, a_quick_player_on_a_slow_device_never_presses_in_vain) {
  // Five frames of 0.09 s make 0.45 s between two taps. That is long enough for each tap to count,
  // although few frames lie between them.
  constexpr double FRAME = 0.09;
  constexpr int FRAMES_BETWEEN = 5;
  int page = 0;
  // Each press removes the page and puts the next one at the same place, so each tap meets a new
  // button. The first call finds no "Page 0" and just adds "Page 1".
  std::function<void()> turn = [&] {
    if (Node* old = root().find("Page " + std::to_string(page))) old->remove();
    button(root(), "Page " + std::to_string(++page), {100, 100, 200, 50}).pressed.connect([&] { turn(); });
  };
  turn();
  for (int frames = 1; frames <= 8 * FRAMES_BETWEEN; frames++) {
    // The order is that of a real frame: time passes, then the input that waited is handled, then
    // the tree advances by the same time. Sending the tap earlier would test something else.
    clocks::advance(FRAME), frame::passed(FRAME);
    const bool presses = frames % FRAMES_BETWEEN == 0;
    if (presses) for (InputEvent::Kind kind : {InputEvent::TOUCH_DOWN, InputEvent::TOUCH_UP}) stage.send({.kind = kind, .at = {200, 125}});
    stage.tree().advance(FRAME);
  }
  // 40 frames hold 8 taps, and the count starts at 1, so 9 means that not one was lost.
  EXPECT_EQ(page, 9);
}

TEST_F(Pointing, what_begins_after_a_slow_frame_is_no_older_than_that) {
  bool covered = true;
  Button& play = button(root(), "Play", {100, 100, 200, 50});
  // The tip matters: with it, a finger that rests would read instead of pressing. The slow frames
  // must not be taken for such a rest.
  play.tip = exact("Read by a finger that rests");
  play.pressed.connect([&] { after(root(), 0.35, [&covered] { covered = false; }); });
  stage.run();
  for (InputEvent::Kind kind : {InputEvent::TOUCH_DOWN, InputEvent::TOUCH_UP}) {
    // The 0.6 s are over before the event is sent, so neither the finger nor the timer of 0.35 s
    // that its press starts may be charged with them.
    frame::passed(0.6);
    stage.send({.kind = kind, .at = {200, 125}});
    stage.tree().advance(0.6);
  }
  EXPECT_EQ(said(), "Play down, Play pressed, ");
  EXPECT_TRUE(covered);
  // 0.4 s of time that really follows the press is more than 0.35 s, so now the timer is due.
  stage.run(0.4);
  EXPECT_FALSE(covered);
}

TEST_F(Pointing, hover_comes_and_goes_in_pairs_however_the_control_goes) {
  auto& card = place<Panel>(root(), "Card", {100, 100, 300, 300});
  card.pointer = Pointer::STOP;
  // The handlers read the name through the reference when they are called. Leaving therefore has
  // to be told while the control still exists, also for remove_now().
  auto watch = [this](Control& c) {
    c.pointer_entered.connect([this, &c] { log += "+" + c.name + " "; });
    c.pointer_left.connect([this, &c] { log += "-" + c.name + " "; });
  };
  watch(card);
  // "cover" has to be last, because its Cover stays in the tree and would lie over the tile in a
  // later round.
  for (const char* how : {"move", "hide", "remove", "remove_now", "cover"}) {
    Button& tile = button(card, "Tile", {10, 10, 100, 100});
    // PASS lets the pointer go on to the card, which is why both are entered, the inner one first.
    tile.pointer = Pointer::PASS;
    watch(tile);
    stage.run();
    stage.hover("Tile");
    EXPECT_EQ(said(), "+Tile +Card ") << how;
    EXPECT_TRUE(card.hovered() && tile.hovered());
    stage.run(0.1);
    std::string way = how;
    if (way == "hide") tile.visible = false;
    if (way == "remove") tile.remove();
    if (way == "remove_now") tile.remove_now();
    if (way == "cover") place<Control>(root(), "Cover", {0, 0, 1280, 720}).pointer = Pointer::STOP;
    // 350, 350 is still on the card, which reaches to 400, but off the tile, which ends at 210.
    // The other ways leave the pointer where it is, and the stage has to notice the change by
    // itself.
    if (way == "move") stage.hover(Vec2(350, 350)); else stage.run();
    EXPECT_EQ(said(), way == "cover" ? "-Tile -Card " : "-Tile ") << how;
    // The tile is still there after "move", "hide" and "cover". It goes here, then the pointer
    // leaves the card and the log is emptied, so the next round starts afresh.
    if (auto* left = card.find("Tile")) left->remove();
    stage.hover(Vec2(1000, 600));
    said();
  }
}

TEST_F(Pointing, a_page_may_remove_itself_in_its_own_press) {
  // A lambda cannot name itself, so it is handed to itself as an argument. The buttons keep a
  // reference to it, which holds because build lives until the test ends.
  auto build = [&](auto& self, int page) -> void {
    if (auto* old = root().find<Panel>("Page")) old->remove();
    auto& panel = place<Panel>(root(), "Page", {0, 0, 800, 600});
    auto& row = place<Panel>(panel, "Row", {0, 0, 800, 600});  // reacts to a release over it, as lists do
    row.pointer = Pointer::STOP;
    row.on_input([this](const InputEvent& e) { return e.kind == InputEvent::RELEASE && (log += "row, ", true); });
    Button& next = button(panel, "Next", {100, 100, 200, 50});
    // On page 1 the page is replaced on the way down, so the release comes while page 2 with its
    // own Next and Row lies under the pointer. Neither may react to it.
    next.went_down.connect([=, &self] { if (page == 1) self(self, 2); });
    next.pressed.connect([=, &self] { self(self, page + 1); });
  };
  build(build, 0);
  stage.run();
  stage.press("Next");
  EXPECT_EQ(said(), "Next down, Next pressed, ");
  stage.press("Next");
  EXPECT_EQ(said(), "Next down, ") << "the page that came under the pointer meanwhile was not pressed";
  // Pages 0 and 1 are gone and page 2 is left; a page that was not removed would show up in this
  // count.
  EXPECT_EQ(root().children().size(), 1u);
}

TEST_F(Pointing, the_pointer_goes_through_what_ignores_it_and_on_to_parents_of_what_passes_it) {
  // The comma makes the handler return false, so it listens without using the event up, and the
  // event goes on as far as the pointer settings let it.
  auto listen = [this](Control& c) { c.on_input([this, &c](const InputEvent& e) { return log += e.kind == InputEvent::PRESS ? c.name + " " : "", false; }); };
  auto& body = place<Panel>(root(), "Body", {0, 0, 600, 600});
  auto& frame = place<Panel>(body, "Frame", {0, 0, 600, 600});
  auto& row = place<Panel>(frame, "Row", {0, 0, 600, 100});
  auto& words = place<Label>(row, "Words", {0, 0, 600, 100}, "Words");
  // Frame and Words keep what a Panel and a Label have by default and are not heard below,
  // although they listen too. The press starts at Row, passes Frame and ends at Body.
  body.pointer = Pointer::STOP, row.pointer = Pointer::PASS;
  for (Control* c : {&body, &frame, &row}) listen(*c);
  listen(words);
  stage.run();
  body.cursor = Cursor::HAND;
  stage.press("Row");
  // Row has no cursor of its own here, so the one of Body shows through it.
  EXPECT_EQ(stage.tree().cursor(), Cursor::HAND);
  EXPECT_EQ(said(), "Row Body ");
  row.pointer = Pointer::STOP;
  stage.press("Row");
  EXPECT_EQ(said(), "Row ");
  row.scale = {0, 0};
  stage.press("Body");
  EXPECT_EQ(said(), "Body ") << "a card that grows from nothing is nowhere yet";
}

TEST_F(Pointing, layers_lie_above_and_stand_still_when_their_parents_move) {
  auto& hub = place<Control>(root(), "Hub", {0, 0, 1280, 720});
  hub.position = {300, 0}, hub.scale = {0.5, 0.5};
  Layer& layer = hub.add<Layer>(101);
  button(layer, "Above", {100, 100, 200, 50});
  // A z of 4000 raises Below among its own kind, yet the layer is still above it.
  button(root(), "Below", {100, 100, 200, 50}).z = 4000;
  stage.run();
  EXPECT_EQ(stage.get("Above").on_screen(), Rect(100, 100, 200, 50));
  stage.press(Vec2(150, 120));
  EXPECT_EQ(said(), "Above down, Above pressed, ");
}

TEST_F(Pointing, the_wheel_scrolls_through_buttons_and_only_as_far_as_there_is_something) {
  auto& list = place<Scroll>(root(), "List", {100, 100, 300, 200});
  auto& rows = list.content().add<Control>();
  for (int i = 0; i < 20; i++) button(rows, "Row" + std::to_string(i), {0, i * 50, 300, 50});
  // The content is 1000 high and the list shows 200, so the offset can reach 800. The same sum
  // gives 300 when the content shrinks to 500.
  list.content().size.y = 1000;
  // Set before the first run; it is kept until then and comes out as whole pixels, 120.
  list.set_offset({0, 120.4});
  stage.run();
  EXPECT_EQ(list.offset(), Vec2(0, 120)) << "asked for before it had its size";
  // One step of the wheel is 40 pixels, from 120 to 160. A hundred steps would be 4000 and stop at
  // 800.
  stage.wheel("Row3", -1);
  EXPECT_EQ(list.offset(), Vec2(0, 160));
  stage.wheel(list, -100);
  EXPECT_EQ(list.offset(), Vec2(0, 800));
  list.content().size.y = 500;
  stage.run();
  EXPECT_EQ(list.offset(), Vec2(0, 300));
  list.content().size.y = 1000;
  stage.run();
  EXPECT_EQ(list.offset(), Vec2(0, 300)) << "it does not jump back when there is more again";
  // Row1 begins at 50 and is out of view at an offset of 300, so the stage scrolls to it first, as
  // a player would have to.
  stage.press("Row1");
  EXPECT_EQ(said(), "Row1 down, Row1 pressed, ");
  EXPECT_EQ(list.offset(), Vec2(0, 50));
  // x = 396 is 4 from the right edge of the list, where the bar lies over the rows, which are as
  // wide as the list. Pulling far past the end stops at 800.
  stage.drag(Vec2(396, 115), Vec2(396, 700));  // its bar
  EXPECT_EQ(list.offset(), Vec2(0, 800));
  EXPECT_EQ(said(), "") << "the rows below the bar are not pressed";
}

// A tile that can be dragged, and takes what is dropped on it.
struct Tile : Button {
  std::string holds, *log;
  // The base is built before the members, so the title is made from the parameter before that is
  // moved into the member of the same name.
  Tile(std::string holds, std::string* log) : Button(exact(holds)), holds(std::move(holds)), log(log) {}
  Value drag_data(Vec2) override { return holds.empty() ? Value() : Value(holds); }
  Own<Control> drag_preview() override { return make<Button>("Preview"); }
  bool accepts(const Value& data, Vec2) override { return data.text() != holds; }
  void drop(const Value& data, Vec2) override { *log += data.text() + " onto " + holds + ", "; }
};

TEST_F(Pointing, things_are_dragged_with_a_preview_and_dropped_where_they_are_accepted) {
  // This handler would show it if a drag also counted as a press on the tile it started from.
  place<Tile>(root(), "A", {0, 0, 60, 60}, "a", &log).pressed.connect([this] { log += "pressed, "; });
  place<Tile>(root(), "B", {200, 0, 60, 60}, "b", &log);
  place<Tile>(root(), "None", {400, 0, 60, 60}, "", &log);
  stage.tree().drag_ended.connect([this] { log += "ended"; });
  stage.run();
  stage.drag("A", "B");
  EXPECT_EQ(said(), "a onto b, ended");
  stage.drag("A", Vec2(800, 600));
  EXPECT_EQ(said(), "ended");
  stage.drag("None", "B");
  EXPECT_EQ(said(), "") << "it has nothing to carry";
  stage.press("A");
  EXPECT_EQ(said(), "pressed, ") << "a press without a way is no drag";

  // From here the drag is sent step by step, because drag() would be over before the preview and
  // the carried value could be looked at.
  InputEvent event{.kind = InputEvent::PRESS, .at = {30, 30}, .button = PointerButton::LEFT};
  stage.send(event);
  event.kind = InputEvent::MOVE, event.at = {100, 100};
  stage.send(event);
  EXPECT_EQ(stage.tree().dragged(), Value("a"));
  ASSERT_TRUE(root().find("DragPreview"));
  stage.get("A").remove();  // the page it came from may go
  stage.run();
  // Losing the window ends the drag without a drop. It is told as ended once, and both the preview
  // and the carried value are gone.
  event.kind = InputEvent::FOCUS_LOST;
  stage.send(event);
  stage.run();
  EXPECT_EQ(said(), "ended");
  EXPECT_FALSE(root().find("DragPreview"));
  EXPECT_TRUE(stage.tree().dragged().is_none());
}

TEST_F(Pointing, watchers_see_everything_first_and_keys_that_nobody_used_last) {
  button(root(), "Play", {100, 100, 200, 50});
  stage.run();
  bool swallow = false;
  auto& watcher = root().add<Node>();
  stage.tree().watch_input(watcher, [&](const InputEvent& e) { return swallow && e.kind == InputEvent::PRESS; });
  // Returning true uses the key up. The one that watched last is asked first, so ESCAPE reaches
  // both, while F1 is used up by the later one and never gets here.
  stage.tree().watch_keys(watcher, [&](const InputEvent&) { return log += "first, ", true; });
  stage.tree().watch_keys(root(), [&](const InputEvent& e) { return log += "latest, ", e.key == Key::F1; });
  stage.key(Key::ESCAPE);
  EXPECT_EQ(said(), "latest, first, ");
  stage.key(Key::F1);
  EXPECT_EQ(said(), "latest, ");
  swallow = true;
  stage.press("Play");
  EXPECT_EQ(said(), "");
  // A watcher lasts as long as its node. swallow is still true, so the next press arriving shows
  // that the input watcher has gone, and ESCAPE shows the same for the key watcher.
  watcher.remove();
  stage.run();
  stage.press("Play");
  EXPECT_EQ(said(), "Play down, Play pressed, ");
  stage.key(Key::ESCAPE);
  EXPECT_EQ(said(), "latest, ");

  // A finger is seen as it is, then as the mouse; a press made up by code is handled before the call returns.
  InputEvent touch{.kind = InputEvent::TOUCH_DOWN, .at = {150, 120}};
  stage.send(touch);
  EXPECT_TRUE(stage.get("Play").hovered());
  touch.kind = InputEvent::TOUCH_UP;
  stage.send(touch);
  EXPECT_EQ(said(), "Play down, Play pressed, ");
  EXPECT_FALSE(stage.get("Play").hovered()) << "a lifted finger is over nothing";
}

TEST_F(Pointing, a_finger_just_beside_a_button_means_it) {
  button(root(), "Close", {100, 100, 40, 40});
  button(root(), "Back", {145, 100, 40, 40});
  stage.run();
  struct Case { Vec2 at; const char* said; };
  // Close covers x from 100 to 140, Back from 145 to 185. 90 is 10 beside Close and still means
  // it; 147 is near Close but on Back, and what lies under the finger wins. 40 beside and 25 below
  // are too far.
  for (const Case& c : {Case{{90, 120}, "Close down, Close pressed, "}, Case{{147, 120}, "Back down, Back pressed, "}, Case{{60, 120}, ""}, Case{{120, 165}, ""}}) {
    InputEvent finger{.kind = InputEvent::TOUCH_DOWN, .at = c.at};
    stage.send(finger);
    finger.kind = InputEvent::TOUCH_UP;
    stage.send(finger);
    EXPECT_EQ(said(), c.said) << "at " << c.at.x << ", " << c.at.y;
  }
}

TEST_F(Pointing, a_finger_that_rests_is_a_right_button_or_reads_a_tip) {
  // Returning true for the right button says that there is a menu, so the rest is used up and the
  // release presses nothing.
  button(root(), "Gear", {100, 100, 200, 50}).on_input([this](const InputEvent& e) {
    bool menu = e.kind == InputEvent::PRESS && e.button == PointerButton::RIGHT;
    if (menu) log += "menu, ";
    return menu;
  });
  button(root(), "Mail", {100, 200, 200, 50}).tip = "What came in";
  button(root(), "Play", {100, 300, 200, 50});
  button(root(), "Back", {100, 400, 200, 50}).titled("Back");
  stage.run();
  // The finger moves first, then rests, then may tremble before it is lifted. reads is checked
  // after the rest and before the trembling.
  struct Case { const char* name; double rests; float moves; const char* said; bool reads; float trembles = 0; };
  // 0.3 s is a tap and 0.7 s a rest. A tip that was read replaces the press, while the title of
  // Back is read and the press counts all the same. Having moved by 15 before resting prevents the
  // reading but not the press.
  const Case cases[] = {
      {"Gear", 0.3, 0, "Gear down, Gear pressed, ", false}, {"Gear", 0.7, 0, "Gear down, menu, ", false},
      {"Mail", 0.3, 0, "Mail down, Mail pressed, ", false}, {"Mail", 0.7, 0, "Mail down, ", true},
      {"Mail", 0.7, 15, "Mail down, Mail pressed, ", false}, {"Play", 0.7, 0, "Play down, Play pressed, ", false},
      {"Back", 0.7, 0, "Back down, Back pressed, ", true}, {"Back", 0.7, 0, "Back down, Back pressed, ", true, 15},
      {"Mail", 0.7, 0, "Mail down, ", true, 15},       // it has been read: a hand that trembles as it leaves buys nothing
  };
  for (const Case& c : cases) {
    InputEvent finger{.kind = InputEvent::TOUCH_DOWN, .at = stage.get(c.name).on_screen().middle()};
    stage.send(finger);
    finger.kind = InputEvent::TOUCH_MOVE, finger.at.x += c.moves;
    stage.send(finger);
    stage.run(c.rests);
    EXPECT_EQ(stage.tree().finger_reads(), c.reads) << c.name << " after " << c.rests;
    finger.at.x += c.trembles;
    if (c.trembles > 0) stage.send(finger);
    finger.kind = InputEvent::TOUCH_UP;
    stage.send(finger);
    EXPECT_EQ(said(), c.said) << "after " << c.rests;
    EXPECT_FALSE(stage.tree().finger_reads());
  }
}

TEST_F(Pointing, another_finger_taps_while_the_first_one_is_busy) {
  auto& sound = place<Slider>(root(), "Sound", {100, 100, 222, 50}, 0, 100, 50);
  Button& mail = button(root(), "Mail", {100, 200, 200, 50});
  mail.tip = "What came in";
  button(root(), "Skill", {800, 200, 200, 50});
  button(root(), "Menu", {800, 400, 200, 50}).pressed.connect([this] { place<Panel>(root(), "Page", {0, 0, 700, 700}).pointer = Pointer::STOP; });
  stage.run();
  // Unlike the finger in the tests above, this one has a number, so that the stage can tell two of
  // them apart.
  auto finger = [this](int number, InputEvent::Kind kind, Vec2 at) { stage.send({.kind = kind, .at = at, .finger = number}); };
  using E = InputEvent;
  const Vec2 skill{900, 225}, menu{900, 425}, letter{200, 225};

  finger(0, E::TOUCH_DOWN, {160, 125});
  finger(1, E::TOUCH_DOWN, skill);
  stage.run(0.1);
  finger(1, E::TOUCH_UP, skill + Vec2(5, 0));
  finger(0, E::TOUCH_MOVE, {211, 125});
  // The second finger taps on the slider that the first one holds. The value must go on following
  // the first: 211 is the middle and 50, and 261 is 50 pixels further at two pixels a step, so 75.
  finger(1, E::TOUCH_DOWN, {120, 125});
  finger(1, E::TOUCH_UP, {120, 125});
  finger(0, E::TOUCH_MOVE, {261, 125});
  EXPECT_EQ(said(), "Skill down, Skill pressed, ");
  EXPECT_EQ(sound.value(), 75) << "the first one goes on";
  finger(0, E::TOUCH_UP, {261, 125});

  // Skill goes down before Mail is let go, but is heard after it: what the second finger does is
  // held back until it is known to be a tap.
  finger(0, E::TOUCH_DOWN, letter);                    // two thumbs in turn
  finger(1, E::TOUCH_DOWN, skill);
  finger(0, E::TOUCH_UP, letter);
  finger(1, E::TOUCH_UP, skill);
  EXPECT_EQ(said(), "Mail down, Mail pressed, Skill down, Skill pressed, ");

  finger(0, E::TOUCH_DOWN, letter);
  stage.run(0.7);
  finger(1, E::TOUCH_DOWN, skill);
  finger(1, E::TOUCH_UP, skill);
  EXPECT_TRUE(stage.tree().finger_reads());
  finger(0, E::TOUCH_UP, letter);
  EXPECT_EQ(said(), "Mail down, Skill down, Skill pressed, ") << "what it has read is not pressed";

  finger(0, E::TOUCH_DOWN, {500, 500});
  for (E::Kind kind : {E::TOUCH_DOWN, E::TOUCH_UP}) {
    // Each event comes after a frame of 0.6 s, so by the clock the finger seems to have been down
    // long.
    clocks::advance(0.6), frame::passed(0.6);
    finger(1, kind, skill);
    stage.tree().advance(0.6);
  }
  finger(0, E::TOUCH_UP, {500, 500});
  EXPECT_EQ(said(), "Skill down, Skill pressed, ") << "a tap in a slow frame is not a finger that rests";

  struct Case { const char* what; float moves; double rests; E::Kind ends; };
  // Four ways in which the second finger turns out not to tap: it moves 40 away, rests 0.7 s, is
  // cancelled, or the window loses the focus. Not even "Skill down" may be heard.
  for (const Case& c : {Case{"a pinch", 40, 0.1, E::TOUCH_UP}, Case{"one that rests too", 0, 0.7, E::TOUCH_UP}, Case{"one that is taken away", 0, 0.1, E::TOUCH_CANCEL}, Case{"a call", 0, 0.1, E::FOCUS_LOST}}) {
    finger(0, E::TOUCH_DOWN, {500, 500});
    finger(1, E::TOUCH_DOWN, skill);
    stage.run(c.rests);
    finger(1, c.ends, skill + Vec2(c.moves, 0));
    // Sent in all four cases, so an extra release of a finger that has already ended must do
    // nothing.
    finger(1, E::TOUCH_UP, skill);
    finger(0, E::TOUCH_UP, {500, 500});
    EXPECT_EQ(said(), "") << c.what;
  }

  finger(0, E::TOUCH_DOWN, letter);
  finger(1, E::TOUCH_DOWN, menu);
  finger(1, E::TOUCH_UP, menu);
  // The page reaches to 700, 700 and so covers the letter at 200, 225 but not the menu at 900,
  // 425. The release of the first finger meets the page and not Mail.
  finger(0, E::TOUCH_UP, letter);
  EXPECT_EQ(said(), "Mail down, Menu down, Menu pressed, ") << "a page lies over the letter now";
}

TEST_F(Pointing, a_slider_that_the_window_took_from_the_hand_follows_no_more) {
  auto& sound = place<Slider>(root(), "Sound", {100, 100, 222, 50}, 0, 100, 50);
  stage.run();
  stage.send({.kind = InputEvent::PRESS, .at = {211, 125}, .button = PointerButton::LEFT});
  stage.send({.kind = InputEvent::FOCUS_LOST});
  // If the slider were still held, this would set it to 75.
  stage.hover(Vec2(261, 125));
  EXPECT_EQ(sound.value(), 50);
}

TEST_F(Pointing, the_stage_says_what_a_player_could_not_do) {
  // Runs act and gives back the message of the first failure it reported, or nothing if there was
  // none. The reporter catches failures just while its block lasts, so those expected here do not
  // fail the test itself.
  auto reason = [&](auto act) {
    testing::TestPartResultArray found;
    {
      testing::ScopedFakeTestPartResultReporter reporter(testing::ScopedFakeTestPartResultReporter::INTERCEPT_ALL_THREADS, &found);
      try { act(); } catch (const testing::AssertionException&) {}
    }
    std::string said = found.size() ? found.GetTestPartResult(0).message() : "";
    // Drops the first line of the message. Without a line break find() gives npos, and adding 1
    // makes that 0, so the whole text is kept.
    return text::trim(said.substr(said.find('\n') + 1));
  };
  Button& play = button(root(), "Play", {100, 100, 200, 50});
  stage.run();
  EXPECT_EQ(reason([&] { stage.press("Play"); }), "");
  EXPECT_EQ(reason([&] { stage.press("Missing"); }), "\"Missing\" is not there");
  auto& veil = place<Panel>(root(), "Veil", {0, 0, 1280, 720});
  veil.pointer = Pointer::STOP;
  EXPECT_EQ(reason([&] { stage.press("Play"); }), "\"Play\" is covered by \"Veil\"");
  veil.remove();
  play.disabled = true;
  EXPECT_EQ(reason([&] { stage.press("Play"); }), "\"Play\" is disabled");
  // Play is still disabled here, so this also fixes which reason is told first when both hold.
  play.visible = false;
  EXPECT_EQ(reason([&] { stage.press("Play"); }), "\"Play\" is hidden");
  EXPECT_EQ(reason([&] { stage.type("x"); }), "\"x\" cannot be written: no field has the keyboard");
}

}  // namespace
