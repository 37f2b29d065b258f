// A long list builds what can be seen, and nothing that the player looks at jumps when it changes.
#include "game/look/seen_rows.h"
#include <gtest/gtest.h>
#include "engine/controls/field.h"
#include "game/hub/game.h"
#include "stage/stage.h"

namespace {

struct SeenRows : testing::Test {
  Stage stage;
  Game& game = stage.add<Game>();
  ::SeenRows& list = game.add<::SeenRows>();
  // 5000 rows of 50 are 250,000 high, while the list shows 300 of that, which is six rows.
  std::vector<float> heights = std::vector<float>(5000, 50);
  int filled = 0;

  void SetUp() override {
    list.place({100, 100, 400, 300});
    show();
  }
  // Both functions read the fixture when they are called, so a test may change heights and then
  // renew a row. After a change in the number of rows it has to call this again.
  void show() {
    list.show(int(heights.size()), [this](int which) { return heights[size_t(which)]; }, [this](Control& row, int which) {
      filled++;
      // The button renews the very row it stands in, while its own press is still going on.
      game.button(row, exact("Claim " + std::to_string(which)), {0, 0, 200, 40}, [this, which] { list.renew(which); });
    });
    stage.run();
  }
  std::string seen() {  // the first and the last row that stand
    int first = -1, last = -1, all = 0;
    // The first row found is kept, the last one moves along, and the count tells afterwards
    // whether there was a gap.
    for (int i = 0; i < list.count(); i++) if (list.row(i)) first = first < 0 ? i : first, last = i, all++;
    if (!all) return "none";
    EXPECT_EQ(all, last - first + 1) << "no row between them is missing";
    return std::to_string(first) + "-" + std::to_string(last);
  }
  float top_of(int which) { return list.row(which)->on_screen().y; }
};

TEST_F(SeenRows, only_what_is_seen_stands_however_far_one_scrolls) {
  EXPECT_EQ(seen(), "0-5");
  stage.wheel(list, -1);
  EXPECT_EQ(seen(), "0-6");
  list.set_offset({0, 100'000});
  stage.run();
  // 100,000 / 50 = 2000 is the first row in sight.
  EXPECT_EQ(seen(), "2000-2005");
  list.go_to(4999);
  EXPECT_EQ(seen(), "4994-4999");
  // Some 19 are needed: 6 at first, 1 for the wheel, 6 after the leap and 6 at the end.
  EXPECT_LT(filled, 25);
  int before = filled;
  stage.run(0.5);
  EXPECT_EQ(filled, before) << "a list at rest builds nothing";
}

TEST_F(SeenRows, what_the_player_looks_at_stays_in_place_when_rows_change) {
  // Row 20 is cut by the upper edge and row 21 begins at 1050, which is 30 below it.
  list.set_offset({0, 1020});
  stage.run();
  float before = top_of(21);
  heights[3] = 90;  // far above: somebody's message has become longer
  list.renew(3);
  // The rows above have grown by 40, so the offset has to grow by 40 too for row 21 to stand
  // still.
  stage.run();
  EXPECT_EQ(top_of(21), before);
  heights[22] = 120;  // in sight: only what lies below moves
  list.renew(22);
  stage.run();
  EXPECT_EQ(top_of(21), before);
  // Row 21 is still 50 high and row 22 is now 120.
  EXPECT_EQ(top_of(23), before + 50 + 120);
}

TEST_F(SeenRows, a_list_that_became_shorter_ends_where_its_rows_end) {
  list.go_to(4999);
  heights.resize(20);
  show();
  EXPECT_EQ(seen(), "14-19");
  // 20 rows are 1000 high, and 1000 - 300 = 700 is as far as one can scroll; 700 / 50 gives row
  // 14.
  EXPECT_EQ(list.offset().y, 700);
  heights.clear();
  show();
  EXPECT_EQ(seen(), "none");
}

TEST_F(SeenRows, a_row_may_be_built_anew_by_its_own_button) {
  stage.press("Claim 2");
  stage.press("Claim 2");
  // Six rows at first and one for each press. The second press has to find the button that the
  // first one brought.
  EXPECT_EQ(filled, 8);
  EXPECT_EQ(seen(), "0-5");
}

TEST_F(SeenRows, the_row_in_which_the_player_writes_waits_until_they_are_done) {
  TextField& field = list.row(1)->add<TextField>();
  field.place({210, 0, 100, 40});
  field.take_focus();
  list.set_offset({0, 5000});
  stage.run();
  // An ASSERT, because the field belongs to this row: were the row gone, the lines below would use
  // a field that is no more.
  ASSERT_TRUE(list.row(1));
  stage.type("still here");
  EXPECT_EQ(field.text(), "still here");
  field.give_up_focus();
  stage.run();
  EXPECT_FALSE(list.row(1));
}

}  // namespace
