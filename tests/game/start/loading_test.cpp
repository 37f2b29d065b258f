#include <algorithm>
#include "base/clocks.h"
#include "base/files.h"
#include "base/frame.h"
#include "base/settings_file.h"
#include "engine/system/window.h"
#include "game/hub/game.h"
#include "game/start/entry_scene.h"
#include "game/start/startup_loading.h"
#include "stage/fixture.h"
#include "stage/stage.h"

namespace {

StartupLoading& show(Stage& stage, const char* name, double progress) { return stage.add<StartupLoading>(name, progress); }

int64_t next_picture() {
  SettingsFile file;
  file.load(files::user("startup_loading.cfg"));
  return file.get("loading", "next").whole(-1);
}

}  // namespace

TEST(Loading, without_progress_it_fills_by_the_clock_and_goes) {
  Stage stage;
  Handle<StartupLoading> screen = show(stage, "", -1);
  stage.run(1.3);
  EXPECT_FALSE(screen->over.ready());
  stage.run(0.15);
  EXPECT_TRUE(screen->over.ready());
  stage.run(0.7);
  EXPECT_FALSE(screen);
}

TEST(Loading, with_progress_it_waits_for_the_work_but_never_less_than_its_time) {
  Stage stage;
  Handle<StartupLoading> slow = show(stage, StartupLoading::STAGE, 1);
  stage.run(10);
  EXPECT_FALSE(slow->over.ready());
  slow->game_ready = true;
  stage.run(0.2);
  EXPECT_TRUE(slow->over.ready());

  Handle<StartupLoading> quick = show(stage, StartupLoading::DEPLOY, 0);
  quick->game_ready = true;
  stage.run(1);
  EXPECT_FALSE(quick->over.ready());
  stage.run(0.5);
  EXPECT_TRUE(quick->over.ready());

  Handle<StartupLoading> measured = show(stage, StartupLoading::EXTRA, 0.2);
  measured->creeps = false;
  stage.run(60);
  measured->game_ready = true;
  stage.run(0.2);
  EXPECT_FALSE(measured->over.ready()) << "after a minute at a fifth, the ring still has most of its way before it";
}

TEST(Loading, a_tip_stays_beside_the_ring_when_the_phone_is_turned) {
  Stage stage({844, 390});
  StartupLoading& screen = show(stage, StartupLoading::STAGE, 0.5);
  screen.tell("Three packs of cards lie unopened.");
  const Control& tip = stage.get(StartupLoading::TIP);
  auto above_corner = [&] {
    const Rect seen = tip.on_screen();
    return (screen.beside_ring().on_screen().y - seen.bottom()) * tip.size.y / seen.height;
  };
  stage.run(0.1);
  const float lying = above_corner();
  Window::current().set_size({390, 844});
  stage.run(0.1);
  EXPECT_NEAR(above_corner(), lying, 1);
}

TEST(Loading, while_the_game_starts_any_other_screen_only_says_that_all_is_ready) {
  Stage stage;
  Handle<StartupLoading> first = show(stage, StartupLoading::START, 0);
  stage.run(0.2);
  Handle<StartupLoading> second = show(stage, StartupLoading::EXTRA, 0);
  EXPECT_FALSE(second);
  EXPECT_TRUE(first->game_ready);
}

TEST(Loading, the_pictures_take_turns_from_one_start_to_the_next) {
  files::set_user_folder(files::user("new"));  // which is not there at the first start
  Stage stage;
  std::vector<std::string> seen;
  for (int i = 0; i < 5; i++) seen.push_back(show(stage, "", -1).scene()["who"].text());
  EXPECT_EQ(seen, (std::vector<std::string>{"Jane & Joy", "Lyn", "Emily & Max", "Charlotte & Rose", "Jane & Joy"}));
  files::save(files::user("startup_loading.cfg"), "[loading]\nnext=7\n");
  EXPECT_EQ(show(stage, "", -1).scene()["who"].text(), "Charlotte & Rose");
  EXPECT_EQ(next_picture(), 0);
}

TEST(Loading, what_appears_part_by_part_comes_as_fast_as_frames_are_drawn) {
  Stage stage;
  Item& whole = stage.add<Item>();
  for (int i = 0; i < 6; i++) whole.add<Item>();
  whole.add<Item>().visible = false;  // stays so
  appear_part_by_part(whole, whole);
  std::vector<long> seen;
  for (const double seconds : {0.0, 0.02, 0.1, 0.02, 0.02}) {  // the first is for making them; in the third they were too many
    seen.push_back(std::ranges::count_if(whole.children(), [](const auto& part) { return part->as_item()->visible; }));
    clocks::advance(seconds);
    frame::drawn();
  }
  EXPECT_EQ(seen, (std::vector<long>{0, 1, 3, 4, 6}));
}

TEST(Entry, leads_from_the_logo_to_the_main_scene_with_what_was_chosen_before) {
  files::save(files::user("settings.cfg"), "[gameplay]\nlanguage=\"th\"\n[display]\nresolution=[1600, 900]\n");
  fixture::pretend_pictures();
  Stage stage;
  stage.tree().change_scene([]() -> Own<Item> { return make<EntryScene>(); });
  stage.run();
  EXPECT_EQ(Window::current().size(), Vec2(1600, 900));
  EXPECT_TRUE(stage.tree().root().find("StartLogo"));
  ASSERT_TRUE(stage.wait_for([&] { return dynamic_cast<Game*>(stage.tree().scene()); }));
  EXPECT_EQ(locale::current(), "th");
  stage.run(3);
  EXPECT_FALSE(stage.tree().root().find(StartupLoading::START));
  EXPECT_FALSE(stage.tree().root().find("StartLogo"));
}
