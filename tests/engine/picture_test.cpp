#include <gtest/gtest.h>
#include <chrono>
#include <filesystem>
#include <thread>
#include "base/edition.h"
#include "base/files.h"
#include "base/frame.h"
#include "engine/canvas/animation.h"
#include "engine/canvas/picture_source.h"
#include "engine/canvas/spare_memory.h"
#include "engine/canvas/unpacking.h"
#include "engine/tree/tree.h"
#include "stage/content_folder.h"

namespace {

std::string png_of(const Image& image) {
  const std::string file = files::user("a/new/folder/picture.png");
  EXPECT_TRUE(image.save_png(file));
  EXPECT_EQ(files::read(file), image.png());
  return image.png();
}

void wait_for(std::string_view path) {
  for (int i = 0; i < 2000 && pictures::state(path) == pictures::State::LOADING; i++) std::this_thread::sleep_for(std::chrono::milliseconds(1)), pictures::poll();
}

// Until nobody remembers what was shown.
void let_time_pass() { for (int i = 0; i < 2; i++) frame::begin(150), pictures::poll(); }

}  // namespace

TEST(Picture, a_png_comes_back_as_it_was_written) {
  Image image(3, 2, {1, 0.4, 0, 0.6});
  image.set(2, 1, {0, 1, 1, 0});
  auto read = Image::decode(png_of(image));
  ASSERT_TRUE(read);
  ASSERT_EQ(read->width(), 3);
  ASSERT_EQ(read->height(), 2);
  for (int y = 0; y < 2; y++) for (int x = 0; x < 3; x++) EXPECT_TRUE(read->at(x, y) == image.at(x, y)) << x << ", " << y;
}

TEST(Picture, damaged_and_monstrous_files_are_refused) {
  std::string good = png_of(Image(40, 40, {1, 0, 0, 1})), huge = good;
  huge[18] = huge[22] = '\x7f';  // it claims 32,000 pixels each way
  for (const std::string& bytes : {std::string(), std::string("not a picture"), good.substr(0, good.size() / 2), good.substr(0, 20), huge}) {
    EXPECT_FALSE(pictures::decode(bytes)) << bytes.size();
  }
  EXPECT_TRUE(pictures::decode(good));
  for (size_t length = 0; length < good.size(); length++) ASSERT_FALSE(pictures::decode(good.substr(0, length))) << length;
}

TEST(Picture, an_svg_is_as_large_as_it_says_and_no_larger_than_others) {
  auto svg = [](std::string sides) { return "<svg xmlns='http://www.w3.org/2000/svg'" + sides + "><rect width='900' height='900' fill='#ff0000'/></svg>"; };
  auto good = pictures::decode(svg(" width=\"30\" height=\"20\""));
  ASSERT_TRUE(good);
  EXPECT_EQ(good->size(), Vec2(30, 20));
  EXPECT_TRUE(good->image().at(15, 10) == Color(1, 0, 0, 1));
  for (const char* sides : {"", " width=\"30\"", " width=\"1e9\" height=\"20\"", " width=\"12000\" height=\"12000\"", " width=\"nan\" height=\"20\"", " width=\"-5\" height=\"5\""}) {
    EXPECT_FALSE(pictures::decode(svg(sides))) << sides;
  }
}

// A server may send what it likes: no frame waits for it, and no page keeps more of it than it can show.
TEST(Picture, from_the_network_is_unpacked_beside_the_game) {
  Later<Picture> large = unpacking::begin(png_of(Image(5000, 10, {0, 1, 0, 1}))), broken = unpacking::begin("not a picture");
  EXPECT_FALSE(large.ready());
  for (int i = 0; i < 2000 && !(large.ready() && broken.ready()); i++) std::this_thread::sleep_for(std::chrono::milliseconds(1)), pictures::poll();
  ASSERT_TRUE(large.ready() && broken.ready());
  EXPECT_EQ(large.value().size(), Vec2(1250, 2));
  EXPECT_FALSE(broken.value());
}

TEST(Picture, shrinking_keeps_edges_clean) {
  Image image(64, 64, {0, 0, 0, 0});  // what cannot be seen is black
  for (int y = 16; y < 48; y++) for (int x = 16; x < 48; x++) image.set(x, y, {1, 1, 1, 1});
  Image small = image.resized(20, 20);
  EXPECT_EQ(small.width(), 20);
  EXPECT_EQ(small.at(10, 10).a, 1);
  EXPECT_LT(small.at(1, 1).a, 0.02f);
  for (int i = 0; i < 20; i++) if (small.at(i, 10).a > 0.05f) EXPECT_GT(small.at(i, 10).r, 0.98f) << i;
  Rect seen = image.opaque_bounds();
  EXPECT_TRUE(seen == Rect(16, 16, 32, 32));
  EXPECT_TRUE(Image(5, 5).opaque_bounds().empty());
}

TEST(Picture, one_picture_over_another_and_parts_past_the_edge) {
  Image ground(4, 4, {1, 0, 0, 1});
  ground.blend(Image(4, 4, {0, 0, 1, 0.5}), 2, -2);
  EXPECT_TRUE(ground.at(1, 0) == Color(1, 0, 0, 1));
  EXPECT_NEAR(ground.at(3, 1).b, 0.5f, 0.01f);
  Image part = ground.part({-1, 3, 3, 3});
  EXPECT_EQ(part.at(0, 0).a, 0);
  EXPECT_TRUE(part.at(1, 0) == Color(1, 0, 0, 1));
  EXPECT_EQ(part.at(1, 1).a, 0);
}

TEST(Picture, a_large_one_lets_go_of_its_pixels_until_they_are_wanted) {
  ContentFolder content;
  content.paint("large.png", Image(400, 400, {0, 1, 0, 1}));
  Picture picture = pictures::load("large.png");
  picture.image();
  std::filesystem::rename(content.file("large.png"), content.file("moved.png"));
  frame::begin(10), pictures::poll();
  EXPECT_TRUE(picture.image().at(5, 5) == Color(0, 1, 0, 1));  // still there
  frame::begin(30), pictures::poll();
  std::filesystem::rename(content.file("moved.png"), content.file("large.png"));
  EXPECT_TRUE(picture.part({5, 5, 2, 2}).image().at(1, 1) == Color(0, 1, 0, 1));  // read again
  frame::begin(30), pictures::poll();
  std::filesystem::remove(content.file("large.png"));
  EXPECT_EQ(picture.image().at(5, 5).a, 0);  // gone for good: nothing to see, and no crash
}

TEST(Picture, one_that_was_read_ahead_keeps_its_pixels_until_it_is_shown) {
  ContentFolder content;
  content.paint("ahead.png", Image(400, 400, {0, 1, 0, 1}));
  Later<Picture> ahead = pictures::request("ahead.png");
  wait_for("ahead.png");
  std::filesystem::remove(content.file("ahead.png"));
  frame::begin(60), pictures::poll();
  ASSERT_TRUE(ahead.ready());
  EXPECT_EQ(ahead.value().image().at(5, 5).g, 1);
}

TEST(Picture, a_sharp_one_has_smaller_copies_down_to_a_pixel) {
  const Picture picture = pictures::sharp(Image(9, 2, WHITE));
  std::vector<Vec2> sizes;
  for (const Image& copy : PictureMaker::source(picture)->smaller) sizes.emplace_back(copy.width(), copy.height());
  EXPECT_EQ(sizes, (std::vector<Vec2>{{4, 1}, {2, 1}, {1, 1}}));
}

TEST(Picture, loads_without_threads_one_in_each_frame) {
  ContentFolder content;
  edition().threads = false;
  content.paint("a.png", Image(8, 8, {0, 1, 0, 1})), content.paint("b.png", Image(8, 8));
  Later<Picture> a = pictures::request("a.png"), b = pictures::request("b.png");
  pictures::poll();
  EXPECT_NE(a.ready(), b.ready());
  pictures::poll();
  EXPECT_TRUE(a.ready() && b.ready());
}

TEST(Picture, those_that_came_first_wait_for_the_last_however_slow_the_device) {
  ContentFolder content;
  edition().threads = false;
  const std::vector<std::string> files = {"a.png", "b.png", "c.png"};
  for (const std::string& file : files) content.paint(file, Image(400, 300, {0, 1, 0, 1})), pictures::request(file);
  for (size_t i = 0; i < files.size(); i++) frame::begin(15), pictures::poll();
  for (const std::string& file : files) EXPECT_TRUE(pictures::in_memory(file)) << file;
  // Nobody takes them. They go one by one, or a film of a hundred would hold up a frame.
  const auto left = [&files] { return std::count_if(files.begin(), files.end(), pictures::in_memory); };
  let_time_pass();
  for (const long expected : {1, 0}) {
    EXPECT_EQ(left(), expected);
    frame::begin(0.01), pictures::poll();
  }
}

TEST(Picture, one_that_is_not_wanted_any_more_goes_at_once_unless_it_is_asked_for_again) {
  ContentFolder content;
  const std::vector<std::string> files = {"a.png", "b.png", "c.png"};
  for (const std::string& file : files) content.paint(file, Image(400, 300, {0, 1, 0, 1})), pictures::request(file);
  for (const std::string& file : files) wait_for(file);
  for (const char* file : {"b.png", "c.png"}) spare_memory::forget(file);
  const Later<Picture> again = pictures::request("c.png");
  for (int i = 0; i < 3; i++) frame::begin(0.01), pictures::poll();
  EXPECT_TRUE(pictures::in_memory("a.png"));
  EXPECT_FALSE(pictures::in_memory("b.png"));
  EXPECT_TRUE(pictures::in_memory("c.png"));
}

TEST(Picture, those_that_nobody_takes_do_not_wait_for_what_a_browser_still_fetches) {
  ContentFolder content;
  content.paint("here.png", Image(400, 300, {0, 1, 0, 1}));
  package::expect(dict_of("late.png", list_of(30, 20)));
  pictures::request("late.png"), pictures::request("here.png");
  wait_for("here.png");
  let_time_pass();
  EXPECT_FALSE(pictures::in_memory("here.png"));
  content.paint("late.png", Image(30, 20));
  frame::begin(1), pictures::poll();
  wait_for("late.png");
  EXPECT_TRUE(pictures::in_memory("late.png"));
}

TEST(Picture, loads_in_the_background_and_is_kept_while_somebody_holds_it) {
  ContentFolder content;
  content.paint("leaf.png", Image(400, 300, {0, 1, 0, 1}));
  EXPECT_EQ(pictures::state("leaf.png"), pictures::State::UNKNOWN);
  Later<Picture> leaf = pictures::request("leaf.png"), none = pictures::request("none.png");
  EXPECT_EQ(pictures::state("leaf.png"), pictures::State::LOADING);
  wait_for("leaf.png"), wait_for("none.png");
  ASSERT_TRUE(leaf.ready() && none.ready());
  EXPECT_FALSE(none.value());
  EXPECT_EQ(pictures::state("none.png"), pictures::State::FAILED);
  {
    Picture picture = pictures::load("leaf.png");
    EXPECT_TRUE(picture == leaf.value());
    EXPECT_EQ(picture.path(), "leaf.png");
    EXPECT_TRUE(picture.size() == Vec2(400, 300));
  }
  leaf = {};
  frame::begin(6), pictures::poll();
  EXPECT_FALSE(pictures::in_memory("leaf.png"));
}

TEST(Picture, is_remembered_for_a_page_that_opens_again) {
  ContentFolder content;
  content.paint("leaf.png", Image(40, 30, {0, 1, 0, 1}));
  pictures::load("leaf.png").image();
  frame::begin(60), pictures::poll();
  EXPECT_TRUE(pictures::in_memory("leaf.png"));
  let_time_pass();
  EXPECT_FALSE(pictures::in_memory("leaf.png"));
}

TEST(Picture, of_those_that_nobody_shows_the_oldest_go_when_they_are_too_many) {
  ContentFolder content;
  const std::vector<std::string> files = {"oldest.png", "older.png", "newest.png"};
  for (const std::string& file : files) {
    content.paint(file, Image(2400, 2400));
    pictures::load(file).image();
    frame::begin(6), pictures::poll();
  }
  EXPECT_FALSE(pictures::in_memory("oldest.png"));
  EXPECT_TRUE(pictures::in_memory("newest.png"));
}

TEST(FrameClip, shows_its_frames_round_and_round_or_stays_on_the_last) {
  ContentFolder content;
  for (int number : {1, 2, 4}) content.paint("spark_0" + std::to_string(number) + ".png", Image(number, 1, WHITE));
  EXPECT_TRUE(FrameClip::load("spark_%02d.png", 1, 4, 10).frames.empty());  // one is missing
  FrameClip clip = FrameClip::load("spark_%02d.png", 1, 4, 10, true, true);
  ASSERT_EQ(clip.frames.size(), 3u);
  EXPECT_EQ(clip.at(0.25).size().x, 4);
  EXPECT_EQ(clip.at(0.35).size().x, 1);
  clip.loop = false;
  EXPECT_EQ(clip.at(99).size().x, 4);
  EXPECT_FALSE(FrameClip().at(1));

  FrameClip cells = FrameClip::cut(Picture(Image(40, 20)), 4, 2);
  ASSERT_EQ(cells.frames.size(), 8u);
  EXPECT_EQ(cells.frames[5].region(), Rect(10, 10, 10, 10));
}
