// What the player points at, presses, drags and types reaches the right control, once.
#include <gtest/gtest.h>
#include "engine/controls/button.h"
#include "stage/stage.h"

namespace {

Button& button(Node& parent, std::string name, Rect at) {
  Button& made = named(std::move(name), parent.add<Button>("Press"));
  made.place(at);
  return made;
}

TEST(Pointer, a_press_counts_when_it_is_let_go_over_the_button) {
  Stage stage;
  Button& play = button(stage.tree().root(), "Play", {100, 100, 200, 50});
  int downs = 0, presses = 0;
  play.went_down.connect([&] { downs++; });
  play.pressed.connect([&] { presses++; });
  stage.run();

  stage.press("Play");
  EXPECT_EQ(downs, 1);
  EXPECT_EQ(presses, 1);
  stage.drag("Play", Vec2(600, 600));
  EXPECT_EQ(downs, 2);
  EXPECT_EQ(presses, 1) << "let go beside it";
  stage.press("Play", {PointerButton::RIGHT});
  EXPECT_EQ(downs, 2) << "the right button is no press";
}

}  // namespace
