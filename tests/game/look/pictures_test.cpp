// Pictures of heroes: the frames of the one who fights, and cards at any size.
#include "base/edition.h"
#include "base/files.h"
#include "base/options.h"
#include "base/package.h"
#include "engine/system/window.h"
#include "game/look/card_textures.h"
#include "game/look/hero_assets.h"
#include "stage/content_folder.h"
#include "stage/stage.h"

namespace {

// A hero of plain frames, each with a size of its own choice.
struct Studio : ContentFolder {
  // The default of 40 x 20 is also the canvas that hero() declares, so frames painted without a
  // size fit their manifest.
  std::string paint(const std::string& path, int width = 40, int height = 20, Color color = WHITE) { return ContentFolder::paint(path, Image(width, height, color)); }
  // Paints the frames as name0.png, name1.png and so on. At 10 frames a second each lasts 0.1
  // seconds, which the tests of moments count on.
  Value clip(const std::string& name, int frames, const std::string& root = "assets/heroes/nobody/") {
    Value paths = Value::list();
    for (int i = 0; i < frames; i++) paths.push(paint(root + name + std::to_string(i) + ".png"));
    return dict_of("frames", paths, "fps", 10);
  }
  // The trim rectangle starts at (10, 4) and measures 20 x 16 within the 40 x 20 canvas. Every
  // manifest goes under the same name, so a test must be done with one hero before it makes the
  // next.
  std::string hero(Value clips) {
    Value manifest = dict_of("schema_version", 1);
    manifest.set("field", dict_of("canvas", list_of(40, 20), "trim_rect", list_of(10, 4, 20, 16), "clips", clips));
    package::pretend("nobody.json", manifest);
    return "nobody.json";
  }
};

// Cards of one hero, without any copies: each is a new picture whenever its badge is drawn on.
Value hero_of(const std::vector<std::string>& paths) {
  Value cards = Value::dict();
  for (const std::string& path : paths) cards.set(path, path);
  // The primary stat decides which badge is drawn: "int" leads to attribute_int.png.
  return dict_of("heroes", list_of(dict_of("id", "stranger", "primary_stat", "int", "assets", dict_of("cards", cards))));
}

// The copies of a card share its file name and differ by folder, as in
// assets/cards/fit_v082/w208/stranger_ur.png.
std::string card_in(const std::string& folder, const std::string& name = "stranger_ur") { return "assets/cards/" + folder + "/" + name + ".png"; }

bool holds(const std::vector<std::string>& texts, const std::string& one) { return std::find(texts.begin(), texts.end(), one) != texts.end(); }

}  // namespace

TEST(HeroAssets, frames_are_trimmed_and_answer_for_their_moment) {
  Studio studio;
  HeroAssets hero;
  Value shield = studio.clip("shield", 1);
  // This entry makes the clip one that is drawn over the hero, so its frames keep the full 40 x 20
  // canvas instead of being trimmed.
  shield.set("overlay_center", list_of(0.3, 0.4));
  ASSERT_TRUE(hero.read(studio.hero(dict_of("reload", studio.clip("reload", 3), "shield", shield))));
  const auto& reload = hero.textures("field", "reload");
  ASSERT_EQ(reload.size(), 3u);
  EXPECT_EQ(reload[0].region(), Rect(10, 4, 20, 16));
  EXPECT_EQ(hero.textures("field", "shield")[0].size(), Vec2(40, 20));  // drawn over the hero: as it is

  const Picture still(Image(1, 1));
  // At 10 frames a second, 0.15 falls into the second frame, which runs from 0.1 to 0.2. A moment
  // of 1 second is past the end of three frames and holds the last one, and a clip that is not
  // there gives the still picture.
  EXPECT_TRUE(hero.frame("field", "reload", 0.15, still) == reload[1]);
  EXPECT_TRUE(hero.fitted_frame("field", "reload", 1, still) == reload[2]);
  EXPECT_TRUE(hero.frame("field", "fire", 0.15, still) == still);
  // Gives two neighbouring pictures instead of one: at 0.6 the second and third frames, while at 0
  // the first of the pair is still the standing picture.
  const auto half = hero.reload_sample(0.6, still);
  EXPECT_TRUE(half.first == reload[1] && half.second == reload[2]);
  EXPECT_TRUE(hero.reload_sample(0, still).first == still);

  // A failed read leaves nothing of the hero before: the errors are only its own, and the old
  // frames are gone.
  EXPECT_FALSE(hero.read("data/gear.json"));  // not a hero's
  EXPECT_EQ(hero.errors, std::vector<std::string>{"Invalid hero visual manifest"});
  EXPECT_TRUE(hero.textures("field", "reload").empty());
}

TEST(HeroAssets, what_is_wrong_with_a_frame_is_told_and_the_others_show) {
  Studio studio;
  Value clip = studio.clip("fire", 2);
  // Frames 0 and 1 are good; these three add one of the wrong size, one that does not exist and
  // one that is no picture.
  clip.set("frames", 2, studio.paint("assets/heroes/nobody/large.png", 80, 20));
  clip.set("frames", 3, "assets/heroes/nobody/none.png");
  clip.set("frames", 4, "assets/heroes/nobody/text.png");
  // The file has to exist, or it would be reported as missing and not as something other than a
  // texture.
  ASSERT_EQ(files::save(studio.file("assets/heroes/nobody/text.png"), "no picture"), 0);
  HeroAssets hero;
  EXPECT_FALSE(hero.read(studio.hero(dict_of("fire", clip))));
  // The two good frames and the large one, which is reported twice but still shown. The missing
  // file and the text give no texture.
  EXPECT_EQ(hero.textures("field", "fire").size(), 3u);
  for (const char* error : {"Inconsistent frame canvas: assets/heroes/nobody/large.png", "Frame does not match channel canvas: assets/heroes/nobody/large.png",
                            "Missing frame: assets/heroes/nobody/none.png", "Not a texture: assets/heroes/nobody/text.png"}) EXPECT_TRUE(holds(hero.errors, error)) << error;
}

TEST(HeroAssets, a_saver_copy_is_cut_in_its_own_measure) {
  Studio studio;
  const std::string manifest = studio.hero(dict_of("idle", studio.clip("idle", 1)));
  // The copy is 26 / 40 = 0.65 of the full size, so the trim rectangle shrinks with it: 10 x 0.65
  // = 6.5 from the left and 16 x 0.65 = 10.4 high.
  studio.paint("assets/heroes_lite/nobody/idle0.png", 26, 13);
  options::set("hero_quality", "saver");
  HeroAssets hero;
  EXPECT_TRUE(hero.read(manifest)) << hero.errors[0];
  const Rect part = hero.textures("field", "idle")[0].region();
  EXPECT_NEAR(part.x, 6.5, 0.01);
  EXPECT_NEAR(part.height, 10.4, 0.01);
}

TEST(HeroAssets, loading_screens_ask_ahead_and_let_go_of_what_nobody_took) {
  Studio studio;
  Stage stage;
  const std::string manifest = studio.hero(dict_of("idle", studio.clip("idle", 2), "fire", studio.clip("fire", 1)));
  HeroAssets::prefetch(manifest);
  HeroAssets::prefetch(manifest);  // asked twice, loaded once
  // Two frames of "idle" and one of "fire"; asking again has added nothing.
  EXPECT_EQ(HeroAssets::prefetched().size(), 3u);
  ASSERT_TRUE(stage.wait_for([] { return !HeroAssets::prefetching(); }));
  EXPECT_TRUE(HeroAssets::fetch("assets/heroes/nobody/fire0.png"));
  // A fetched picture leaves the waiting ones. Reading the hero then takes the other two, so
  // nothing is left over.
  EXPECT_EQ(HeroAssets::prefetched().size(), 2u);
  HeroAssets hero;
  ASSERT_TRUE(hero.read(manifest));
  EXPECT_TRUE(HeroAssets::prefetched().empty());
  EXPECT_TRUE(pictures::in_memory("assets/heroes/nobody/fire0.png"));

  const std::string other = studio.hero(dict_of("cast", studio.clip("cast", 1)));
  HeroAssets::prefetch(other);
  HeroAssets::drop_unused();  // still on its way
  EXPECT_EQ(HeroAssets::prefetched().size(), 1u);
  // Only a picture that has finished loading can be dropped, so the second drop has to come after
  // this wait.
  ASSERT_TRUE(stage.wait_for([] { return !HeroAssets::prefetching(); }));
  HeroAssets::drop_unused();
  EXPECT_TRUE(HeroAssets::prefetched().empty());
}

TEST(HeroAssets, every_hero_of_the_game_is_complete) {
  for (const Value& record : package::document("data/core/heroes.json")["heroes"].items()) {
    const std::string manifest = record["assets"]["animation_manifest"].text();
    // Skipping ends the whole test at the first hero whose manifest is absent, not just this turn
    // of the loop.
    if (!package::has(manifest)) GTEST_SKIP() << "The pictures are not baked";
    for (const char* quality : {"high", "saver"}) {
      // Set before reading, because the quality decides which files the hero is read from.
      options::set("hero_quality", quality);
      HeroAssets hero;
      EXPECT_TRUE(hero.read(manifest)) << record["id"].text() << ": " << (hero.errors.empty() ? "" : hero.errors[0]);
      // Compares two truths, so it checks both ways: saver frames must be narrower than 300, and
      // high ones at least 300.
      EXPECT_EQ(hero.textures("field", "fire")[0].size().x < 300, quality == std::string("saver"));
    }
  }
}

TEST(CardTextures, the_copy_grows_with_the_window_and_another_width_finds_the_same_card) {
  Studio studio;
  // The card and its two copies have different sizes, and the tests tell by the path which of them
  // was taken.
  const std::string card = studio.paint(card_in("soft_glass_v1"), 60, 90), fit208 = studio.paint(card_in("fit_v082/w208"), 20, 30), fit400 = studio.paint(card_in("fit_v082/w400"), 40, 60);
  Window::current().set_size({1280, 720});
  const Picture small = card_textures::fit(card, 181);
  EXPECT_EQ(small.path(), fit208);
  // Starts from the small copy and still finds the other one, so the card is recognised from the
  // path of any of its copies.
  EXPECT_EQ(card_textures::refit(small, 390).path(), fit400);
  EXPECT_EQ(card_textures::fit(card, 100).path(), card);  // no such copy
  Window::current().set_size({2560, 1440});
  // The window is twice as large, so 181 needs 362 pixels. The copy of 208 is too small for that
  // and the one of 400 is taken.
  EXPECT_EQ(card_textures::fit(card, 181).path(), fit400);
  const Picture made(Image(3, 3));
  // A picture made in memory belongs to no card, so it comes back unchanged, and an empty one
  // stays empty.
  EXPECT_TRUE(card_textures::refit(made, 181) == made);
  EXPECT_FALSE(card_textures::refit({}, 181));
}

TEST(CardTextures, a_card_without_copies_gets_the_badge_of_its_hero) {
  Studio studio;
  // A black card under a white badge, so the red channel alone tells whether a pixel belongs to
  // the badge.
  const std::string card = studio.paint(card_in("soft_glass_v1"), 200, 300, BLACK);
  package::pretend("data/core/heroes.json", hero_of({card}));
  studio.paint("assets/gems/v080/attribute_int.png", 50, 50, WHITE);
  // The points checked below are two opposite corners of the badge, (9, 35) and (49, 75), and four
  // points one pixel beyond its left, right, upper and lower edge.
  const Image shown = card_textures::full(card).image();
  ASSERT_EQ(shown.width(), 200);
  // 41 pixels wide, from (9, 35) on.
  for (auto [x, y, white] : {std::tuple(9, 35, true), {49, 75, true}, {8, 50, false}, {50, 50, false}, {20, 34, false}, {20, 76, false}}) EXPECT_EQ(shown.at(x, y).r > 0.5f, white) << x << ", " << y;
  EXPECT_EQ(pictures::load(card).image().at(20, 50).r, 0);  // the card itself stays as it was
}

TEST(CardTextures, ninety_large_ones_are_kept_and_the_first_goes_first) {
  Studio studio;
  std::vector<std::string> cards;
  // Runs to 90 inclusive, which makes 91 cards, one more than are kept.
  for (int i = 0; i <= 90; i++) cards.push_back(studio.paint(card_in("soft_glass_v1", std::to_string(i)), 20, 30));
  package::pretend("data/core/heroes.json", hero_of(cards));
  std::vector<Picture> seen;
  for (int i = 0; i < 90; i++) seen.push_back(card_textures::full(cards[size_t(i)]));
  // The same picture comes back, so it was kept and not drawn again.
  EXPECT_TRUE(card_textures::full(cards[0]) == seen[0]);  // which does not renew it
  // The ninety-first card pushes out the first, although that one was asked for a moment ago.
  card_textures::full(cards[90]);
  // Has to be asked before cards[0]: that one is made anew when asked for and would push out
  // cards[1] in its turn.
  EXPECT_TRUE(card_textures::full(cards[1]) == seen[1]);
  EXPECT_FALSE(card_textures::full(cards[0]) == seen[0]);
}
