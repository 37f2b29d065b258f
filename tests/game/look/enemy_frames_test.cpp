/*
 * Checks how a table of sheets, clips and frame records becomes sets of pictures that can be
 * played. The fixture puts a made-up table in place of the data file, with one sheet described in
 * full and one that gives just a canvas and cells. The tests then ask for sets by picture path and
 * look at names, lengths, identity and placement. Just the last test paints pictures, because it
 * reads the frames themselves.
 */
#include "base/package.h"
#include "game/look/enemy_frames.h"
#include "stage/common.h"
#include "stage/content_folder.h"

namespace {

Value clip(double fps, bool loop, Value frames) { return dict_of("fps", fps, "loop", loop, "frames", std::move(frames)); }

// Sheets need no pictures here: places and timings are the table's.
struct Sheets : testing::Test {
  Sheets() {
    Value regions = Value::list();
    // Sixteen cells of 60 by 90, four to a row: cell 6 starts at (120, 90). Together they cover
    // the 240 by 360 picture painted further down.
    for (int i = 0; i < 16; i++) regions.push(list_of(60 * (i % 4), 90 * (i / 4), 60, 90));
    // A record is x, y, width and height in the picture, then x and y on the canvas. An optional
    // seventh number picks the sheet, counted from zero, so 2 means boss_3.png.
    Value frame = list_of(10, 20, 30, 40, 5, 6), elsewhere = list_of(0, 0, 8, 8, 1, 2, 2);
    Value walk = clip(24, true, list_of(frame, elsewhere));
    walk.set("shadows", list_of(list_of(0, 80, 10, 4, 2, 12)));
    package::pretend("data/enemy_frames.json", dict_of(
      "old", dict_of("canvas", list_of(100, 120), "regions", regions),
      "boss", dict_of("canvas", list_of(64, 64), "shadow", dict_of("canvas", list_of(20, 16)), "sheets", list_of("boss.png", "boss_2.png", "boss_3.png"),
                      "anims", dict_of("walk", walk, "rest", clip(0, false, list_of(frame, frame, frame, frame))))));
  }
};

}  // namespace

TEST_F(Sheets, are_known_by_the_name_of_their_file) {
  EXPECT_EQ(enemy_frames::info("assets/a/boss.png")["canvas"][0].whole(), 64);
  EXPECT_EQ(enemy_frames::info("boss.webp"), enemy_frames::info("assets/b/boss.png"));
  EXPECT_EQ(enemy_frames::info("assets/a/nobody.png").size(), 0u);
  EXPECT_EQ(enemy_frames::sheet_files("assets/a/boss.png"), (std::vector<std::string>{"assets/a/boss.png", "assets/a/boss_2.png", "assets/a/boss_3.png"}));
  EXPECT_EQ(enemy_frames::sheet_files("assets/a/nobody.png"), std::vector<std::string>{"assets/a/nobody.png"});
}

TEST_F(Sheets, clips_last_as_long_as_their_frames) {
  FrameSetPtr boss = enemy_frames::frames("assets/a/boss.png"), old = enemy_frames::frames("assets/a/old.png");
  EXPECT_DOUBLE_EQ(enemy_frames::length(boss, "walk"), 2 / 24.0);
  // An fps of 0 counts as one frame a second, so four frames last 4 seconds.
  EXPECT_DOUBLE_EQ(enemy_frames::length(boss, "rest"), 4);
  EXPECT_DOUBLE_EQ(enemy_frames::length(old, "hit"), 0.4);
  EXPECT_EQ(enemy_frames::length(boss, "death"), 0);
  EXPECT_EQ(enemy_frames::length(nullptr, "walk"), 0);
  EXPECT_TRUE(old->clip("walk")->loop);
  EXPECT_FALSE(old->clip("death")->loop);
}

TEST_F(Sheets, are_cut_once_and_kept_as_long_as_they_are_wanted) {
  const std::string here = "assets/a/boss.png", there = "assets/b/boss.png";
  FrameSetPtr set = enemy_frames::frames(here), other = enemy_frames::frames(there);
  EXPECT_EQ(set, enemy_frames::frames(here));
  EXPECT_NE(set, other);
  // What is not listed is dropped: the set for here is cut anew afterwards, the one for there is
  // still the same.
  enemy_frames::keep_only(std::vector{there});
  EXPECT_EQ(other, enemy_frames::frames(there));
  EXPECT_NE(set, enemy_frames::frames(here));
  enemy_frames::forget(there);
  EXPECT_NE(other, enemy_frames::frames(there));
}

TEST_F(Sheets, frames_stand_on_their_canvas_where_the_table_puts_them) {
  ContentFolder content;
  for (const char* name : {"boss.png", "boss_2.png", "boss_3.png", "old.png"}) content.paint(name, Image(240, 360));

  const auto& walk = enemy_frames::frames("boss.png")->clip("walk")->frames;
  EXPECT_EQ(walk[0].size(), Vec2(64, 64));
  EXPECT_EQ(walk[0].content().place() * 64, Vec2(5, 6));
  EXPECT_EQ(walk[0].region(), Rect(10, 20, 30, 40));
  EXPECT_EQ(walk[0].path(), "boss.png");
  EXPECT_EQ(walk[1].path(), "boss_3.png");  // its record names the third picture

  const Picture& shadow = enemy_frames::frames("boss.png")->clip("walk shadow")->frames[0];
  EXPECT_EQ(shadow.size(), Vec2(20, 16));
  EXPECT_EQ(shadow.region(), Rect(0, 80, 10, 4));

  // The third attack frame is cell 6: column 2 of row 1 gives (120, 90).
  const Picture& old = enemy_frames::frames("old.png")->clip("attack")->frames[2];
  EXPECT_EQ(old.region(), Rect(120, 90, 60, 90));
  // (100 - 60) / 2 = 20 from the left and 120 - 90 = 30 from the top.
  EXPECT_EQ(old.content().place() * old.size(), Vec2(20, 30));  // in the middle, on the ground
}
