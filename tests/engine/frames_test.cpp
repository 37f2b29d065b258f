// What a frame costs. Only what has changed is drawn, what is hidden is left out, and pictures come and go without holding up anybody.
#include <sys/resource.h>
#include <unistd.h>
#include <chrono>
#include <fstream>
#include <thread>
#include "base/clocks.h"
#include "base/frame.h"
#include "base/random.h"
#include "engine/canvas/painter.h"
#include "engine/canvas/shapes.h"
#include "engine/canvas/spare_memory.h"
#include "engine/canvas/surface.h"
#include "engine/controls/button.h"
#include "engine/text/font.h"
#include "stage/content_folder.h"
#include "stage/drawn.h"
#include "stage/scratch.h"

using Frames = Drawn;

TEST_F(Frames, what_a_page_hides_asks_for_no_frame_and_is_seen_once_in_a_while) {
  Color ground = RED, ink = WHITE;
  Item& game = root().add<Drawing>([&ground](Canvas& canvas) { canvas.rect({0, 0, 100, 100}, ground); });
  ScreenCopy& behind = root().add<ScreenCopy>();
  behind.blur = 6;
  behind.covered = true;
  block(root(), {0, 0, 100, 100}, WHITE).material = Material::of("test_cover", "", "return vec4(screen(vec2(0.0)).rgb, 1.0);");
  Item& page = root().add<Drawing>([&ink](Canvas& canvas) { canvas.rect({40, 40, 20, 20}, ink); });
  auto frame = [this] {
    tree.advance(0.01);
    renderer->draw(tree, tree.size());
    return !renderer->costs().resting;
  };
  auto shown = [&](Color around, Color within) {
    const Image window = Painter::read(0, {100, 100});
    return shows(window, 10, 10, around) && shows(window, 50, 50, within);
  };
  frame();
  EXPECT_FALSE(frame());

  ground = GREEN;
  game.redraw();
  EXPECT_FALSE(frame());
  Opening& window = game.add<Opening>();
  window.clips = true;
  block(window, {0, 0, 100, 100}, BLUE);
  EXPECT_FALSE(frame()) << "something new behind the page";
  EXPECT_FALSE(frame());
  window.remove();
  EXPECT_FALSE(frame()) << "something has gone";
  EXPECT_TRUE(shown(RED, WHITE));

  const auto turn = [&](Color next, Color around) {
    ink = next;
    page.redraw();
    EXPECT_TRUE(frame());
    EXPECT_TRUE(shown(around, next));
  };
  turn(BLUE, GREEN);
  ground = RED;
  game.redraw();
  EXPECT_FALSE(frame());
  turn(YELLOW, GREEN);                                 // the game is not drawn again with every frame of a page that moves
  clocks::advance(1.1);
  turn(BLUE, RED);
  behind.covered = false;
  ground = GREEN;
  game.redraw();
  EXPECT_TRUE(frame()) << "a fight that goes on behind its page";
  EXPECT_TRUE(shown(GREEN, BLUE));
}

TEST_F(Frames, what_reads_the_time_goes_on_by_itself_where_it_is_seen) {
  block(root(), {0, 0, 100, 100}, RED);
  Opening& list = root().add<Opening>();
  list.clips = true;
  list.position = {0, 20};
  Item& light = block(list, {10, 20, 15, 20}, WHITE);
  light.material = Material::of("test_time", "", "return vec4(vec3(fract(time * 0.4)), 1.0);");
  const auto pictures = [this] {                       // in a second
    int count = 0;
    for (int i = 0; i < 60; i++) {
      tree.advance(1.0 / 60);
      renderer->draw(tree, tree.size());
      count += !renderer->costs().resting;
    }
    return count;
  };
  pictures();
  const Image before = Painter::read(0, {100, 100});
  EXPECT_NEAR(pictures(), 15, 1);
  EXPECT_LT(renderer->costs().drawn, 0.2) << "no more than its own place";
  EXPECT_FALSE(shows(Painter::read(0, {100, 100}), 15, 50, before.at(15, 50)));

  const auto rests = [&](const char* why) {
    pictures();
    EXPECT_EQ(pictures(), 0) << why;
  };
  light.position = {0, 200};
  rests("it was scrolled away");
  light.position = {};
  light.visible = false;
  rests("it is hidden");
  light.visible = true;
  EXPECT_NEAR(pictures(), 15, 1);
  root().add<ScreenCopy>().covered = true;
  block(root(), {0, 0, 100, 100}, WHITE);
  rests("a page lies over it");
}

TEST_F(Frames, what_is_covered_is_left_out_while_it_is) {
  block(root(), {0, 0, 100, 100}, WHITE);
  root().add<ScreenCopy>().blur = 6;
  block(root(), {0, 0, 100, 100}, RED);
  Cover& cover = root().add<Cover>();
  block(root(), {0, 0, 50, 100}, BLUE);                // less than it promises: one sees what was left out
  Color ink = BLUE;
  Item& card = root().add<Drawing>([&ink](Canvas& canvas) { canvas.rect({0, 0, 8, 100}, ink); });
  BoxStyle style = BoxStyle::flat({0, 0, 0, 0.5});
  style.glass = true;
  root().add<Drawing>([=](Canvas& canvas) { canvas.box(style, {10, 30, 30, 40}); });
  const auto shown = [&](Color next) {
    ink = next;
    card.redraw();
    tree.advance(0.01);
    renderer->forget_window();                         // all of it
    renderer->draw(tree, tree.size());
    return Painter::read(0, {100, 100});
  };
  for (Color next : {BLUE, GREEN, BLUE}) shown(next);  // the copy for the glass is made
  const Image image = shown(GREEN);
  EXPECT_TRUE(shows(image, 25, 50, {0.5, 0.5, 0.5})) << "glass still shows what was copied before";
  EXPECT_TRUE(shows(image, 4, 50, GREEN));
  EXPECT_TRUE(shows(image, 75, 50, BLACK));
  cover.visible = false;
  EXPECT_TRUE(shows(shown(BLUE), 75, 50, RED));
}

TEST_F(Frames, a_frame_like_the_last_one_costs_nothing) {
  Item& moving = block(root(), {0, 0, 10, 10}, RED);
  for (int i = 0; i < 100; i++) block(root(), {i, 50, 1, 10}, GREEN);
  renderer->draw(tree, tree.size());
  EXPECT_FALSE(renderer->costs().repeated);
  uint64_t redraws = tree.redraws();
  renderer->draw(tree, tree.size());
  EXPECT_TRUE(renderer->costs().repeated);
  EXPECT_TRUE(renderer->costs().resting);
  moving.position.x = 5;
  renderer->draw(tree, tree.size());
  EXPECT_FALSE(renderer->costs().repeated);
  EXPECT_EQ(renderer->costs().draw_calls, 1);
  EXPECT_EQ(tree.redraws(), redraws);
}

namespace {

// Draws itself anew in every frame, with all that a fight uses.
class Commotion : public Item {
 public:
  void draw(Canvas& canvas) override {
    const float r = 10 + 8 * float(std::sin(age_));
    canvas.glow({}, r, {1, 1, 1, 0.5}, {1, 1, 1, 0});
    canvas.arc({}, r, 0, 2, 4, YELLOW);
    canvas.push(Transform::of({}, age_));
    canvas.push_clip({-r, -r, r, r});
    Vec2 star[] = {{0, -r}, {3, -3}, {r, 0}, {3, 3}, {0, r}, {-3, 3}};
    canvas.polygon(star, GREEN);
    canvas.lines(star, 2, WHITE, true);
    canvas.sprite(picture_, {});
    canvas.pop_clip();
    canvas.pop();
    canvas.text("a standing text", default_font(), 12, {20, 20}, {});
  }
  void update(double seconds) override {
    age_ += seconds;
    position = Vec2::at_angle(age_, 30) + Vec2(50, 50);
    if (material) material.set("share", std::sin(age_));
    redraw();
  }

 private:
  double age_ = 0;
  Picture picture_{Image(8, 8, RED)};
};

Task wait_on(Object&) {
  for (;;) co_await next_frame();
}

}  // namespace

TEST_F(Frames, a_steady_frame_asks_for_no_memory) {
  Item& crowd = root().add<Item>();
  crowd.sort_children = true;
  crowd.clips = true;
  auto& surface = root().add<Surface>(Vec2(50, 50));
  for (Item* parent : {&root(), &crowd, static_cast<Item*>(&surface)}) {
    for (int i = 0; i < 20; i++) {
      Commotion& one = parent->add<Commotion>();
      one.z = i % 3;
      if (i % 5 == 0) one.material = Material::of("test_share", "float share = 1.0", "return vec4(color.rgb, color.a * share);");
      wait_on(one);
    }
  }
  Control& ground = root().add<Control>();
  ground.place({0, 0, 200, 200});
  ground.pointer = Pointer::STOP;
  InputEvent move;
  move.kind = InputEvent::MOVE, move.at = {10, 10};
  tree.send(move);  // the pointer rests on it
  int ticks = 0;
  every(root(), 0.01, [&ticks] { ticks++; });
  auto frames = [&](int count) {
    const size_t before = scratch::allocations();
    for (int i = 0; i < count; i++) tree.advance(0.02), renderer->draw(tree, tree.size());
    return scratch::allocations() - before;
  };
  frames(400);
  const size_t asked = frames(100);
  if (scratch::slowdown() == 1) EXPECT_EQ(asked, 0u);  // under the sanitizers a value copies on every write
  EXPECT_EQ(ticks, 500);
}

// Things come, go, move, change their order and shine through glass. Wherever only parts of a frame are drawn, it shows what a whole one does.
TEST_F(Frames, a_frame_drawn_in_parts_is_the_same_as_a_whole_one) {
  const Vec2 size{304, 264};                             // some squares, the last ones cut off
  tree.resize(size);
  sdl_window::close();
  renderer.reset();
  ASSERT_TRUE(sdl_window::open(sdl_window::Place::MEMORY, "", size));
  renderer = std::make_unique<Renderer>();
  Random dice(scratch::asked_for("DRAWN_SEED", 5));
  Image ground(300, 260);
  for (int y = 0; y < 260; y++) for (int x = 0; x < 300; x++) ground.set(x, y, Color(x % 50 / 50.0, y % 40 / 40.0, 0.5));
  Item& backdrop = root().add<Drawing>([picture = Picture(ground)](Canvas& canvas) { canvas.picture(picture, {0, 0, 300, 260}); });
  // One that is too large for the atlas lies where another one lay.
  const Picture large[] = {Picture(Image(600, 20, RED)), Picture(Image(600, 20, BLUE))};
  size_t which = 0;
  Item& strip = root().add<Drawing>([&](Canvas& canvas) { canvas.picture(large[which], {0, 225, 304, 12}); });
  Item& world = root().add<Item>();
  std::vector<Vec2> flies(20);                           // a swarm in one drawing, of which some rest
  Item& swarm = root().add<Drawing>([&flies](Canvas& canvas) { for (Vec2 at : flies) canvas.disc(at, 5, YELLOW); });
  root().add<SceneEnd>();
  ScreenCopy& copy = root().add<ScreenCopy>();
  copy.blur = 5;
  BoxStyle glass = BoxStyle::flat({1, 1, 1, 0.4}, 12);
  glass.glass = true;
  root().add<Drawing>([=](Canvas& canvas) { canvas.box(glass, {20, 150, 120, 60}), canvas.text("glass", default_font(), 20, {40, 190}, {}); });
  Item& above = root().add<Item>();
  Opening& hole = above.add<Opening>();
  hole.clips = true, hole.clip_radius = 8;
  const auto come = [&dice](Item& parent) {
    const Color color(dice.unit(), dice.unit(), dice.unit(), 0.7);
    BoxStyle style = BoxStyle::flat(color, 6);
    style.shadow = {0, 0, 0, 0.5}, style.shadow_size = 5, style.rainbow = dice.chance(0.1), style.border_width = 2;
    Item& one = parent.add<Drawing>([=](Canvas& canvas) { canvas.box(style, {-15, -10, 30, 20}), canvas.disc({0, 14}, 4, WHITE); });
    one.position = {dice.real(0, 300), dice.real(0, 260)};
    if (dice.chance(0.2)) one.material = Material::of("test_time", "float share = 1.0", "return vec4(color.rgb * (0.6 + 0.4 * sin(time)), color.a * share);");
  };
  Item& page = root().add<Item>();
  page.visible = false;
  page.add<Cover>();
  block(page, {0, 0, 304, 264}, GREEN);
  for (Item* parent : {&world, &world, &above, static_cast<Item*>(&hole), &page}) come(*parent);
  constexpr float ROUNDED = 4.5f / 255;                  // a window rounds in another way than a picture
  int in_parts = 0, coarse = 0;
  for (int frame = 0; frame < 400; frame++) {
    Item& parent = page.visible && dice.chance(0.5) ? page : dice.chance(0.5) ? world : dice.chance(0.7) ? above : hole;
    const auto& all = parent.children();
    const size_t first = &parent == &page ? 2 : 0;
    Item* one = all.size() <= first ? nullptr : all[size_t(dice.whole(int64_t(first), int64_t(all.size()) - 1))]->as_item();
    if (dice.chance(page.visible ? 0.2 : 0.03)) page.visible = !page.visible;
    switch (dice.whole(0, 12)) {
      case 0: come(parent); break;
      case 1: if (one && one != &hole) one->remove_now(); break;
      case 2: if (one) one->z = int(dice.whole(-1, 1)); break;
      case 3: if (one) one->visible = !one->visible; break;
      case 4: if (one) one->tint = WHITE.alpha(dice.unit()); break;
      case 5: if (one && one->material) one->material.set("share", dice.unit()); break;
      case 6: copy.blur = float(dice.real(1, 16)); break;
      case 7: hole.position = {dice.real(0, 100), dice.real(0, 100)}; break;
      case 8: if (dice.chance(0.5)) which = 1 - which, strip.redraw(); break;  // else a frame like the last one
      case 9: flies.resize(size_t(dice.whole(5, 30))), swarm.redraw(); break;
      case 10: for (Vec2& at : flies) if (dice.chance(0.3)) at = {dice.real(0, 300), dice.real(0, 260)}, swarm.redraw(); break;
      case 11: backdrop.tint = WHITE.mix(BLACK, dice.unit()); break;  // all of it
      default: if (one) one->position = one->position + Vec2(dice.real(-9, 9), dice.real(-9, 9));
    }
    const bool all_moves = frame % 100 > 70;             // for so long that nobody looks for what has stayed
    if (all_moves) backdrop.tint = WHITE.mix(BLACK, dice.unit());
    clocks::advance(frame < 200 ? 0.02 : 0.15);          // then frames are slow, and the world gets fewer pixels
    tree.advance(0.02);
    renderer->draw(tree, size);
    coarse += renderer->costs().fine < 1 && renderer->costs().drawn < 1;
    in_parts += !renderer->costs().resting && renderer->costs().drawn < 1;
    if (all_moves || dice.chance(0.5)) continue;                      // parts upon parts, or upon a whole one
    renderer->draw(tree, size);                          // letters that have moved are sharp again
    const Image parts = Painter::read(0, size);
    const double fine = renderer->costs().fine;
    renderer->forget_window();
    renderer->draw(tree, size);
    if (renderer->costs().fine != fine) continue;        // from this frame on
    const Image whole = Painter::read(0, size);
    for (int y = 0; y < 264; y++) for (int x = 0; x < 304; x++) ASSERT_TRUE(shows(parts, x, y, whole.at(x, y), ROUNDED)) << "frame " << frame;
    if (dice.chance(0.1)) renderer->capture(tree, {150, 130});
  }
  EXPECT_GT(in_parts, 70);
  EXPECT_GT(coarse, 20);
}

TEST_F(Frames, a_theme_given_late_redraws_only_what_it_reaches) {
  auto theme = std::make_shared<Theme>();
  theme->set("Button", "normal", BoxStyle::flat(RED));
  Item& page = root().add<Item>();
  for (int i = 0; i < 50; i++) page.add<Button>("").place({0, 50, 10, 10});
  Button& card = root().add<Button>("");
  card.place({20, 0, 50, 50});
  card.add<Button>("").place({10, 10, 10, 10});
  look();
  const uint64_t before = tree.redraws();
  card.theme = theme;
  EXPECT_TRUE(shows(look(), 60, 40, RED));
  look();
  EXPECT_EQ(tree.redraws() - before, 2u);
}

TEST_F(Frames, pages_that_come_and_go_leave_nothing_behind) {
  auto open_and_close = [&](int round) {
    Item& page = root().add<Item>();
    for (int i = 0; i < 100; i++) {
      Picture picture(Image(30 + i % 7, 30, GREEN));
      page.add<Drawing>([=](Canvas& canvas) { canvas.rect({i, round, 5, 5}, RED), canvas.picture(picture, {i, 50, 15, 15}); });
    }
    for (int frame = 0; frame < 9; frame++) tree.advance(0.02), renderer->draw(tree, tree.size());
    page.remove();
  };
  for (int i = 0; i < 3; i++) open_and_close(i);
  size_t shapes = shapes::slots().shapes.size(), textures = renderer->texture_bytes();
  for (int i = 0; i < 60; i++) open_and_close(i);
  EXPECT_EQ(shapes::slots().shapes.size(), shapes);
  EXPECT_EQ(renderer->texture_bytes(), textures);
}

TEST_F(Frames, nothing_blinks_when_room_is_made_for_other_pictures) {
  ContentFolder content;
  auto show = [&](const char* file, int size, const Material& material = {}) -> Item& {
    const Picture picture = pictures::load(content.paint(file, Image(size, size, RED)));
    Item& item = root().add<Drawing>([picture](Canvas& canvas) { canvas.picture(picture, {0, 0, 40, 40}); });
    item.material = material;
    return item;
  };
  auto frame = [this] {
    pictures::poll();
    tree.advance(0.02);
    renderer->draw(tree, tree.size());
    return renderer->costs().vertices;
  };
  // A walking figure: its steps are parts of one sheet, and each is seen again after a while.
  const Picture steps = pictures::load(content.paint("steps.png", Image(600, 300, BLUE)));
  int step = 0;
  Item& figure = root().add<Drawing>([&](Canvas& canvas) { canvas.picture(steps.part({step % 6 * 100, 0, 100, 300}), {0, 0, 50, 150}); });
  auto walk = [&] { return step++, figure.redraw(), frame(); };
  Item& unseen = show("unseen.png", 40);
  show("icon.png", 40);
  for (int i = 0; i < 2000 && walk() < 12; i++) std::this_thread::sleep_for(std::chrono::milliseconds(1));
  for (int i = 0; i < 6; i++) walk();
  unseen.remove();
  for (int i = 0; i < 4; i++) frame::begin(10), walk();  // by now pixels are let go

  // So many large cuttings, each with a place of its own, are more than there is room for.
  const Picture sheet(Image(512, 512, BLUE));
  const size_t all_there_is = 8 * 2048 * 2048 * 4;
  int blinked = 0, room_made = 0;
  for (int i = 0; i < 150; i++) {
    Item& other = root().add<Drawing>([cutting = sheet.part({i % 13, i / 13, 500, 500})](Canvas& canvas) { canvas.picture(cutting, {0, 50, 500, 500}); });
    const bool full = renderer->texture_bytes() == all_there_is;
    for (int times = 0; times < 3; times++) blinked += walk() < 12 || renderer->costs().resting;
    room_made += full && renderer->texture_bytes() < all_there_is;
    other.remove();
  }
  EXPECT_EQ(blinked, 0);
  EXPECT_GT(room_made, 0) << "there was room for all";
  EXPECT_TRUE(pictures::in_memory("unseen.png")) << "a page that opens again would not be whole at once";
}

constexpr double FILM = 11e6;                    // pixels

bool fulfilled() { return !spare_memory::wishes().give_back && !spare_memory::wishes().set_aside; }

TEST_F(Frames, what_a_fight_needed_is_given_back_after_it) {
  constexpr size_t LAYER = 2048 * 2048 * 4;
  auto frame = [this] {
    tree.advance(0.02);
    renderer->draw(tree, tree.size());
    return renderer->texture_bytes() / LAYER;
  };
  auto soon = [&frame] {                         // memory is fetched beside the game
    frame();
    for (int i = 0; i < 5000 && !fulfilled(); i++) std::this_thread::sleep_for(std::chrono::milliseconds(1)), frame();
    EXPECT_TRUE(fulfilled());
    return frame();
  };
  ContentFolder content;
  const Picture sheet = pictures::load(content.paint("sheet.png", Image(1000, 1000, RED)));
  block(root(), {50, 0, 50, 50}, BLUE);
  Item& fight = root().add<Drawing>([&sheet](Canvas& canvas) {
    for (int i = 0; i < 60; i++) canvas.picture(sheet.part({i, 0, 500, 500}), {0, 0, 500, 500});
  });
  for (int i = 0; i < 2000 && frame() < 4; i++) std::this_thread::sleep_for(std::chrono::milliseconds(1)), pictures::poll();
  ASSERT_EQ(frame(), 4u);
  spare_memory::set_aside(FILM);
  const size_t ready = soon();
  EXPECT_GE(ready, 6u) << "a hero's film needs more than two";
  spare_memory::set_aside(FILM);
  EXPECT_EQ(soon(), ready) << "there is room already";
  for (int i = 0; i < 4; i++) frame::begin(10), pictures::poll(), frame();  // the sheet's pixels are let go
  fight.remove();
  frame();
  spare_memory::give_back();
  EXPECT_GE(soon(), 4u) << "the next fight may be the same";
  frame::begin(60);
  spare_memory::give_back();
  EXPECT_EQ(soon(), 2u);
  EXPECT_TRUE(shows(look(), 75, 25, BLUE));
}

// A driver without a graphics card keeps textures in the program's memory; others refuse those that are too large.
TEST_F(Frames, what_is_shown_stays_when_there_is_no_memory_for_more) {
  if (scratch::slowdown() > 1) GTEST_SKIP() << "the sanitizers need all the memory that there is";
  block(root(), {50, 0, 50, 50}, BLUE);
  const Picture sheet(Image(512, 512, RED));
  root().add<Drawing>([&sheet](Canvas& canvas) { canvas.picture(sheet, {0, 0, 40, 40}); });
  auto frame = [this] { tree.advance(0.02), renderer->draw(tree, tree.size()); };
  renderer->warm_up();
  for (int i = 0; i < 10; i++) frame();
  const size_t before = renderer->texture_bytes();

  long pages = 0;
  std::ifstream("/proc/self/statm") >> pages;
  rlimit free{}, little{};
  ASSERT_EQ(::getrlimit(RLIMIT_AS, &free), 0);
  little = free;
  little.rlim_cur = rlim_t(pages * ::sysconf(_SC_PAGESIZE)) + before * 3 / 2;  // a larger one does not fit in beside it
  ASSERT_EQ(::setrlimit(RLIMIT_AS, &little), 0);
  spare_memory::set_aside(FILM);
  for (int i = 0; i < 5; i++) frame();
  Item& many = root().add<Drawing>([&sheet](Canvas& canvas) {
    for (int i = 0; i < 30; i++) canvas.picture(sheet.part({i, 0, 400, 400}), {0, 0, 400, 400});
  });
  for (int i = 0; i < 5; i++) frame();
  many.remove();
  frame();
  ASSERT_EQ(::setrlimit(RLIMIT_AS, &free), 0);
  const Image seen = look();
  EXPECT_TRUE(shows(seen, 75, 25, BLUE));
  EXPECT_TRUE(shows(seen, 20, 20, RED));
}

TEST_F(Frames, a_picture_comes_when_it_has_been_read_and_holds_up_no_frame) {
  ContentFolder content;
  Picture red = pictures::load(content.paint("red.png", Image(40, 40, RED)));
  EXPECT_EQ(red.size(), Vec2(40, 40));
  EXPECT_FALSE(pictures::in_memory("red.png"));
  root().add<Drawing>([=](Canvas& canvas) { canvas.picture(red, {0, 0, 40, 40}); });

  auto frame = [this] {
    pictures::poll();
    tree.advance(0.01);
    renderer->draw(tree, tree.size());
    return renderer->costs().vertices;
  };
  EXPECT_EQ(frame(), 0);
  for (int i = 0; i < 2000 && !frame(); i++) std::this_thread::sleep_for(std::chrono::milliseconds(1));
  EXPECT_EQ(frame(), 4);
  for (int i = 0; i < 10; i++) frame();
  EXPECT_TRUE(renderer->costs().resting);

  // A large one is seen at once without its material, and through another, also when its pixels have been let go since.
  for (const auto& [size, before, after] : {std::tuple{1200, materials::grey(), Material()}, std::tuple{1200, Material(), materials::grey()}, std::tuple{400, Material(), materials::grey()}}) {
    const std::string file = content.paint("large" + std::to_string(size) + ".png", Image(size, size, RED));
    Drawing& large = root().add<Drawing>([large = pictures::load(file), size = size * 0.8](Canvas& canvas) { canvas.picture(large, {0, 0, size, size}); });
    large.material = before;
    for (int i = 0; i < 2000 && frame() < 8; i++) std::this_thread::sleep_for(std::chrono::milliseconds(1));
    frame::begin(frame::time() + 60), frame();
    large.material = after;
    EXPECT_EQ(frame(), 8);
    large.remove();
    frame();
  }

  // A page is seen when it is whole. What comes too late for that does not hold it up.
  constexpr int MANY = 40;
  for (int i = 0; i < MANY; i++) content.paint("part" + std::to_string(i) + ".png", Image(300, 300, BLUE));
  tree.show_whole();
  root().add<Drawing>([](Canvas& canvas) {
    for (int i = 0; i < MANY; i++) canvas.picture(pictures::load("part" + std::to_string(i) + ".png"), {i, 50, 20, 20});
  });
  const int before = frame();
  EXPECT_TRUE(renderer->costs().resting) << "the window shows what it did";
  renderer->forget_window();
  frame();
  EXPECT_FALSE(renderer->costs().resting) << "it shows nothing that could stay";
  frame();
  for (int i = 0; i < 2000 && renderer->costs().resting; i++) std::this_thread::sleep_for(std::chrono::milliseconds(1)), pictures::poll(), tree.advance(0), renderer->draw(tree, tree.size());
  EXPECT_GE(renderer->costs().vertices, before + MANY * 4);
  tree.show_whole();
  content.paint("damaged.png", Image(300, 300, BLUE));
  root().add<Drawing>([late = pictures::load("damaged.png")](Canvas& canvas) {
    const Vec2 corners[] = {{0, 50}, {20, 50}, {0, 70}}, places[] = {{0, 0}, {1, 0}, {0, 1}};
    canvas.polygon(corners, places, late);
  });
  int rested = 0;
  for (int i = 0; i < 50; i++) tree.advance(0.01), renderer->draw(tree, tree.size()), rested += renderer->costs().resting;  // nobody hands over what has been read
  EXPECT_GT(rested, 10);
  EXPECT_LT(rested, 50);

  // What is captured waits for all of its pictures.
  root().add<Drawing>([green = pictures::load(content.paint("green.png", Image(40, 40, GREEN)))](Canvas& canvas) { canvas.picture(green, {50, 50, 40, 40}); });
  EXPECT_TRUE(shows(look(), 60, 60, GREEN));
  Surface& surface = root().add<Surface>(Vec2(40, 40));
  surface.add<Drawing>([blue = pictures::load(content.paint("blue.png", Image(40, 40, BLUE)))](Canvas& canvas) { canvas.picture(blue, {0, 0, 40, 40}); });
  Later<Image> pixels = surface.read();
  frame();
  EXPECT_TRUE(shows(pixels.value(), 20, 20, BLUE));
}
