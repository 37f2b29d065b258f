// Two games over one save: one plays, and the other waits until it has ended.
#include <gtest/gtest.h>
#include <memory>
#include "base/files.h"
#include "game/start/entry_scene.h"
#include "game/start/runs_already.h"
#include "stage/another_hand.h"
#include "stage/stage.h"

TEST(RunsAlready, a_second_game_waits_for_the_first_and_then_begins) {
  auto first = std::make_unique<another::Hand>(files::user("running"));
  Stage stage;
  stage.tree().change_scene([]() -> Own<Item> { return make<RunsAlready>(); });
  stage.run(3);
  EXPECT_TRUE(stage.has("RunsAlreadyOK"));
  first.reset();
  stage.run(1.5);
  EXPECT_TRUE(dynamic_cast<EntryScene*>(stage.tree().scene()));
}

TEST(RunsAlready, who_could_not_hold_the_save_gives_way_to_who_does) {
  Stage stage;
  stage.tree().change_scene([]() -> Own<Item> { return make<Item>(); });
  stage.run();
  const another::Hand second(files::user("running"));
  RunsAlready::watch(*stage.tree().scene());
  stage.run(4);
  EXPECT_TRUE(stage.has("RunsAlreadyOK"));
}
