// How the game sits in its window, and what follows the hours: bars, cursors, the time of day, backdrops.
#include <thread>
#include "base/clocks.h"
#include "engine/system/current_window.h"
#include "game/hub/game.h"
#include "game/look/aspect_bars.h"
#include "game/look/canvas_layer.h"
#include "game/look/day_cycle.h"
#include "game/hub/game_cursors.h"
#include "game/look/icon_trim.h"
#include "game/look/mirrored_sides.h"
#include "game/look/ui_backdrop.h"
#include "game/rules/game_clock.h"
#include "game/rules/player_profile.h"
#include "stage/fixture.h"
#include "stage/content_folder.h"
#include "stage/stage.h"

namespace {

// Paints the given part white and leaves the rest as a new image is. The right and bottom edges
// are not painted themselves: a spot at 20 that is 50 wide fills columns 20 to 69.
Image spot(int side, Rect at) {
  Image image(side, side);
  for (int y = int(at.y); y < int(at.bottom()); y++) for (int x = int(at.x); x < int(at.right()); x++) image.set(x, y, WHITE);
  return image;
}

// Gives the strips that are shown, in the order of the tree. It also expects exactly one overlay
// under the root, so it fails if the bars were never made or were made twice.
std::vector<Rect> bars_of(Stage& stage) {
  std::vector<Rect> bars;
  int overlays = 0;
  for (auto& child : stage.tree().root().children()) {
    if (child->name != aspect_bars::NAME) continue;
    overlays++;
    for (auto& strip : child->children()) if (Control* s = strip->as_control(); s && s->shown()) bars.push_back(s->rect());
  }
  EXPECT_EQ(overlays, 1);
  return bars;
}

}  // namespace

// The canvas keeps 16:9 and stays in the middle. In 2560 x 1080 it is 1920 wide, which leaves 640,
// or 320 on each side. In 1000 x 1000 it is 562.5 high, which leaves 437.5, or 218.75 above and
// below.
TEST(Screen, a_canvas_above_the_game_follows_the_window) {
  Stage stage({2560, 1080});
  CanvasLayer& layer = stage.add<CanvasLayer>(120);
  stage.run();
  EXPECT_EQ(layer.canvas().on_screen(), Rect(320, 0, 1920, 1080));
  Window::current().set_size({1000, 1000});
  stage.run();
  EXPECT_EQ(layer.canvas().on_screen(), Rect(0, 218.75, 1000, 562.5));
}

// A window of 1920 x 1200 has 120 too many in height, so 60 above and 60 below; one of 2560 x 1080
// has 320 on each side, and the right bar begins at 2560 - 320 = 2240.
TEST(Screen, bars_cover_what_the_picture_leaves_free) {
  struct Case { Vec2 window; std::vector<Rect> bars; };
  for (const Case& c : {Case{{1920, 1080}, {}}, Case{{1920, 1200}, {{0, 0, 1920, 60}, {0, 1140, 1920, 60}}}, Case{{2560, 1080}, {{0, 0, 320, 1080}, {2240, 0, 320, 1080}}}}) {
    Stage stage;
    Game& game = stage.add<Game>();
    aspect_bars::ensure(game);
    stage.run();
    // The window changes after the bars were made, so they have to follow it and not just start
    // out right.
    Window::current().set_size(c.window);
    stage.run();
    EXPECT_EQ(bars_of(stage), c.bars) << c.window.x << " x " << c.window.y;
  }
}

TEST(Screen, a_lamp_glows_wherever_the_scene_beside_the_canvas_shows_it) {
  Stage stage;
  const MirroredSides& sides = stage.add<MirroredSides>(stage.add<PictureArea>(), 100);
  std::vector<float> seen;
  sides.wherever_seen({60, 10}, [&](Vec2 at) { seen.push_back(at.x); });
  // Besides 60 itself, 2500 is 60 mirrored at 1280 (2 * 1280 - 60), -60 is 60 mirrored at 0, and
  // -140 is that -60 mirrored once more at -100.
  EXPECT_EQ(seen, (std::vector<float>{60, 2500, -60, -140}));
}

TEST(Screen, a_scene_that_goes_on_around_the_canvas_takes_the_place_of_the_bars) {
  // The first window is too wide and leaves 210 free on each side, the second is too high and
  // leaves about 312 above and below, so both directions are tried.
  for (const Vec2 window : {Vec2(2340, 1080), Vec2(810, 1080)}) {
    Stage stage(window);
    Game& game = stage.add<Game>();
    aspect_bars::ensure(game);
    MirroredSides& sides = game.add<MirroredSides>(game.add<PictureArea>());
    stage.run();
    EXPECT_EQ(bars_of(stage), std::vector<Rect>{});
    sides.visible = false;                             // another page without one covers it
    stage.run();
    EXPECT_EQ(bars_of(stage).size(), 2);
  }
}

namespace {

// A window that shows nothing and writes down what it is told about cursors: the path and hot spot
// last given for each, and the shape chosen last. Its size is fixed at 1280 x 720, whatever is
// asked of it.
struct WatchedWindow : Window {
  std::map<Cursor, std::string> pictures;
  std::map<Cursor, Vec2> hot_spots;
  Cursor shape = Cursor::ARROW;
  Mode mode() const override { return WINDOWED; }
  void set_mode(Mode, Vec2) override {}
  Vec2 size() const override { return {1280, 720}; }
  Vec2 points() const override { return size(); }
  void set_size(Vec2) override {}
  Vec2 position() const override { return {}; }
  Screen screen() const override { return {}; }
  void set_picture_size(Vec2) override {}
  void set_cursor(Cursor cursor) override { shape = cursor; }
  void set_cursor_picture(Cursor cursor, const Picture& picture, Vec2 hot_spot) override { pictures[cursor] = picture.path(), hot_spots[cursor] = hot_spot; }
  void set_text_input(bool, Rect) override {}
};

}  // namespace

TEST(Screen, the_cursor_says_what_a_press_would_do) {
  ContentFolder pictures;
  for (const char* id : {"normal", "harvest", "water", "busy"}) pictures.paint("assets/ui/v0842/cursor_" + std::string(id) + ".png", Image(32, 32, WHITE));
  auto owned = std::make_unique<WatchedWindow>();
  // The reference is taken before the ownership goes away, and it is used no longer than the block
  // below lasts.
  WatchedWindow& window = *owned;
  set_current_window(std::move(owned));
  {
    Stage stage;
    Game& game = stage.add<Game>();
    fixture::Server server;
    game.profile->online = &server;
    // Looks at the picture for ARROW even while the shape is HAND, as the meaning of a press is to
    // show on that one too.
    auto shown = [&] { return window.pictures[Cursor::ARROW]; };
    Button& plot = game.button(game, exact("Plot"), {0, 0, 200, 200}, {});
    Control& carrot = plot.add<Control>();
    // The carrot covers the whole plot and asks for the hand, while the mark is set on the plot
    // beneath it. One hover has to bring both.
    carrot.size = {200, 200}, carrot.pointer = Pointer::PASS, carrot.cursor = Cursor::HAND;
    stage.run();
    EXPECT_EQ(shown(), "assets/ui/v0842/cursor_normal.png");
    EXPECT_EQ(window.hot_spots[Cursor::ARROW], Vec2(4, 4));
    plot.marks.set(GameCursors::PLOT_HOVER, "ready");
    stage.hover(Vec2(100, 100));
    stage.run();
    EXPECT_EQ(shown(), "assets/ui/v0842/cursor_harvest.png");
    EXPECT_EQ(window.hot_spots[Cursor::HAND], Vec2(16, 16));
    EXPECT_EQ(window.shape, Cursor::HAND);
    // The pointer still rests on the ripe plot, so waiting for the server has to win over the
    // harvest.
    server.waits = true;
    stage.run();
    EXPECT_EQ(shown(), "assets/ui/v0842/cursor_busy.png");
    server.waits = false;
    stage.hover(Vec2(600, 600));
    stage.run();
    EXPECT_EQ(shown(), "assets/ui/v0842/cursor_normal.png");
  }
  set_current_window(nullptr);
}

TEST(Screen, the_day_has_seven_phases) {
  // The cases stand on the edges: the first second of a phase, and the last one of night and of
  // dusk.
  struct Case { int hour, minute, second; const char* phase; };
  for (auto [hour, minute, second, phase] : {Case{3, 59, 59, "night"}, {4, 0, 0, "predawn"}, {6, 0, 0, "morning"}, {9, 0, 0, "noon"}, {12, 0, 0, "afternoon"},
                                             {16, 0, 0, "evening"}, {18, 0, 0, "dusk"}, {20, 59, 59, "dusk"}, {21, 0, 0, "night"}}) {
    // Whole days, then the time of day, less the zone: that makes it the given hour where the game
    // is, not at UTC.
    double moment = 86'400.0 * 20'000 + hour * 3600 + minute * 60 + second - clocks::GAME_ZONE;
    // The 0.9 checks that parts of a second do not round up: 3:59:59.9 is still night.
    EXPECT_EQ(day_cycle::phase_at(moment + 0.9), phase) << hour;
  }
  // Midnight UTC is later in the game's zone, and there it has to fall into the morning, from 6:00
  // to before 9:00.
  EXPECT_EQ(day_cycle::phase_at(0), "morning");
}

TEST(Screen, the_lobby_changes_its_light_with_the_hour) {
  ContentFolder pictures;
  for (const char* phase : {"night", "dusk"}) pictures.paint("assets/art_v0827/" + std::string(phase) + ".png", Image(4, 4, WHITE));
  Stage stage;
  Game& game = stage.add<Game>();
  // Set before the DayCycle is added, so that dusk is its first picture; night is then two seconds
  // away.
  game_clock::sync(86'400.0 * 20'000 + 20 * 3600 + 3598 - clocks::GAME_ZONE);  // 20:59:58
  PictureArea& background = named(day_cycle::BACKGROUND, game.add<PictureArea>());
  game.add<DayCycle>(game, game, game);
  stage.run();
  EXPECT_TRUE(stage.shows("20:59:58"));
  EXPECT_EQ(background.picture->path(), "assets/art_v0827/dusk.png");
  stage.run(3);
  // The frames do not wait for the loader, so this gives it real time, a millisecond a turn. After
  // 2000 turns it gives up, and the check below tells which picture stood there.
  for (int i = 0; i < 2000 && background.picture->path() != "assets/art_v0827/night.png"; i++) {  // it comes from a loader thread
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
    stage.run();
  }
  EXPECT_EQ(background.picture->path(), "assets/art_v0827/night.png");
}

TEST(Screen, icons_with_wide_borders_are_cut_to_a_square_around_what_is_seen) {
  ContentFolder pictures;
  pictures.paint("a/small.png", spot(100, {20, 30, 50, 30}));
  pictures.paint("a/full.png", spot(100, {2, 3, 95, 93}));
  pictures.paint("a/empty.png", Image(100, 100));
  Picture small = icon_trim::trimmed(pictures::load("a/small.png"));
  // The spot is 50 x 30 with its middle at (45, 45). The longer side and 2 on either end make 54,
  // and 45 - 27 = 18 is where the square begins.
  EXPECT_EQ(small.region(), Rect(18, 18, 54, 54));
  EXPECT_EQ(icon_trim::trimmed(pictures::load("a/small.png")), small);
  // One spot fills nearly all of its image and the other image has none, so both come back uncut.
  for (const char* path : {"a/full.png", "a/empty.png"}) EXPECT_EQ(icon_trim::trimmed(pictures::load(path)), pictures::load(path)) << path;
}

TEST(Screen, a_backdrop_covers_its_place_without_stretching) {
  ContentFolder pictures;
  pictures.paint("assets/ui_bg/stages/stage_01_2_s.jpg", Image(200, 100, WHITE));
  pictures.paint("assets/ui_bg/stages/boss_stage_01.jpg", Image(200, 100, WHITE));
  EXPECT_EQ(ui_backdrop::stage_path("stage_01", 2, true), "assets/ui_bg/stages/stage_01_2_s.jpg");
  // Nothing was painted for stage_99, and the answer is an empty path instead of one that leads
  // nowhere.
  EXPECT_EQ(ui_backdrop::stage_path("stage_99", 1), "");
  EXPECT_EQ(ui_backdrop::boss_path("stage_99", true), "");
  Stage stage;
  Game& game = stage.add<Game>();
  EXPECT_FALSE(ui_backdrop::add(game, {0, 0, 50, 50}, "assets/ui_bg/nothing.jpg"));
  PictureArea* backdrop = ui_backdrop::add(game, {10, 20, 50, 50}, ui_backdrop::boss_path("stage_01"));
  ASSERT_TRUE(backdrop);
  // The place is square and the picture 200 x 100, so a square of 100 is cut from its middle,
  // which begins at (200 - 100) / 2 = 50.
  EXPECT_EQ(backdrop->picture->region(), Rect(50, 0, 100, 100));
  game_clock::sync(86'400.0 * 20'000 + 22 * 3600 - clocks::GAME_ZONE);
  EXPECT_EQ(ui_backdrop::portrait_path(), "assets/ui_bg/portrait_08.jpg");
}
