#include "engine/app.h"
#include <gtest/gtest.h>
#include <cstdlib>
#include "base/edition.h"
#include "base/frame.h"
#include "engine/canvas/canvas.h"
#include "engine/system/window.h"

namespace {

int play(const char* driver, int* drawn) {
  setenv("SDL_VIDEODRIVER", driver, 1);
  edition().display = true;
  App app;
  app.open("Test");
  return app.run([=]() -> Own<Item> {
    Own<Item> scene = make<Drawing>([=](Canvas& canvas) { (*drawn)++, canvas.disc({50, 50}, 20, WHITE); });
    after(*scene, 0.05, [] { machine::quit(7); });
    return scene;
  });
}

}  // namespace

TEST(App, runs_until_it_is_told_to_quit) {
  int drawn = 0;
  EXPECT_EQ(play("offscreen", &drawn), 7);
  if (drawn) EXPECT_EQ(drawn, 1) << "one that stays as it is draws itself once";
}

TEST(App, runs_without_drawing_where_there_is_no_display) {
  int drawn = 0;
  EXPECT_EQ(play("no-such-thing", &drawn), 7);
  EXPECT_EQ(drawn, 0);
}

TEST(Machine, opens_only_addresses_of_the_web) {
  machine::pretend().on = true;
  EXPECT_TRUE(machine::open_url("https://example.org/a?b=c"));
  for (const char* url : {"file:///etc/passwd", "javascript:alert(1)", "", "-rf", "https://example.org/ --help", "https://a\nb"}) EXPECT_FALSE(machine::open_url(url)) << url;
  EXPECT_EQ(machine::pretend().opened.size(), 1u);
}

TEST(Machine, starts_programs_from_a_list_without_a_shell) {
  EXPECT_GT(machine::start({"true", "; false"}), 0);
  EXPECT_EQ(machine::start({"no-such-program-here"}), 0);
  EXPECT_EQ(machine::start({}), 0);
}
