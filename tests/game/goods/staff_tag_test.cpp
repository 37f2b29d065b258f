#include <gtest/gtest.h>
#include "game/goods/staff_tag.h"
#include "game/hub/game.h"
#include "stage/stage.h"

TEST(StaffTag, only_the_staffs_own_words_count) {
  struct Case { const char *tag, *word; };
  for (const Case& c : {Case{"GM", "GM"}, Case{" gm ", "GM"}, Case{"[Gm]", "GM"}, Case{"dev", "DEV"}, Case{"moderator", ""}, Case{"", ""}}) EXPECT_EQ(staff_tag::word(c.tag), c.word) << c.tag;
  EXPECT_EQ(staff_tag::markup("gm"), "[color=#ef8a1f][b][lb]GM][/b][/color] ");
  EXPECT_EQ(staff_tag::markup(Value()), "");
}

TEST(StaffTag, a_name_makes_room_for_its_tag) {
  Stage stage;
  Game& game = stage.add<Game>();
  Label& centred = game.label(game, exact("Mali"), {100, 100, 300, 30}, 20);
  centred.align = Across::CENTRE;
  staff_tag::mark(game, centred, "dev");
  const Panel& pill = stage.get<Panel>("StaffTag");
  EXPECT_FLOAT_EQ(centred.position.x, pill.position.x + pill.size.x + 5);
  EXPECT_NEAR(pill.position.x - 100, 400 - centred.position.x - text_width(exact("Mali"), centred.font(), 20), 4) << "both stand in the middle";
  EXPECT_FLOAT_EQ(pill.size.y, 20);

  Label& longest = game.label(game, exact("A name that is far too long for its place"), {100, 200, 120, 30}, 20);
  longest.align = Across::RIGHT;
  staff_tag::mark(game, longest, "admin");
  EXPECT_FLOAT_EQ(longest.rect().right(), 220);
  EXPECT_TRUE(longest.ellipsis);
}
