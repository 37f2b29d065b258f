// Which picture files show a hero and its cards. No picture is opened here.
#include <gtest/gtest.h>
#include "base/json.h"
#include "base/options.h"
#include "base/package.h"
#include "game/rules/card_art.h"
#include "game/rules/hero_manifest.h"

namespace {
constexpr int STILL = hero_manifest::STILL;
void pretend_file(const std::string& path) { package::pretend(path, Value::dict()); }
}  // namespace

TEST(HeroFrames, show_by_time_by_progress_or_by_their_own_timings) {
  const Value loop = json::read_object(R"({"fps": 10, "loop": true})"), once = json::read_object(R"({"fps": 10})");
  // At 10 frames a second, 0.15 s is 1.5 frames and shows frame 1. At 0.4 s the index would be 4
  // of 4: the loop wraps to 0, the other clip holds its last frame, 3. A negative time counts as
  // the start.
  for (auto [elapsed, looped, held] : {std::tuple(0.0, 0, 0), {0.15, 1, 1}, {0.3, 3, 3}, {0.4, 0, 3}, {-1.0, 0, 0}}) {
    EXPECT_EQ(hero_manifest::frame(loop, 4, elapsed), looped) << elapsed;
    EXPECT_EQ(hero_manifest::frame(once, 4, elapsed), held) << elapsed;
  }
  EXPECT_EQ(hero_manifest::frame(once, 0, 1), STILL);
  // Progress is spread over the frames, so 4 x 0.25 begins frame 1, while progress 1 would give 4
  // and is held at the last frame.
  EXPECT_EQ(hero_manifest::fitted_frame(4, 1), 3);
  EXPECT_EQ(hero_manifest::fitted_frame(4, 0.25), 1);

  const Value posed = json::read_object(R"({"pose_starts": [0.1, 0.3, 0.6, 0.9]})");
  // Three frames have four times, the last of which ends the final pose. A start belongs to its
  // own pose, so 0.3 is already pose 1. Before the first start the two functions differ:
  // posed_frame shows frame 0, reload_sample gives STILL.
  for (auto [progress, frame, reload] : {std::tuple(0.05, 0, STILL), {0.3, 1, 1}, {0.89, 2, 2}, {0.9, STILL, STILL}}) {
    EXPECT_EQ(hero_manifest::posed_frame(posed, 3, progress), frame) << progress;
    EXPECT_EQ(hero_manifest::reload_sample(posed, 3, progress).first, reload) << progress;
  }
  // Without pose_starts the sample names two neighbouring frames and a weight, which is 0 exactly
  // half way and above 0 by 0.6.
  const auto half = hero_manifest::reload_sample(once, 3, 0.5);
  EXPECT_EQ(half.first, 1);
  EXPECT_EQ(half.second, 2);
  EXPECT_EQ(half.weight, 0);
  EXPECT_GT(hero_manifest::reload_sample(once, 3, 0.6).weight, 0);
  EXPECT_EQ(hero_manifest::reload_sample(once, 3, 0).first, STILL);
}

TEST(HeroFrames, what_a_manifest_lacks_is_said) {
  pretend_file("a.png");
  Value manifest = json::read_object(
      R"({"schema_version": 1, "portrait": {"clips": {"idle": {"fps": 5, "frames": ["a.png"]}, "blink": {"frames": ["a.png", "b.png"]}}},
    "field": {"clips": {"reload": {"fps": 5, "frames": ["a.png", "a.png", "a.png"], "pose_starts": [0.0, 0.4, 0.4, 1.0]}}}})");
  auto found = hero_manifest::check(manifest);
  // blink lacks its fps, only a.png was pretended, and the reload poses repeat 0.4. The lists are
  // compared whole, so the order of the messages matters too.
  EXPECT_EQ(found.errors, (std::vector<std::string>{"portrait/blink has invalid FPS", "Missing frame: b.png",
                                                    "Pose timings must increase within normalized reload duration"}));
  EXPECT_EQ(found.warnings.size(), 6u);  // four clips, the poses, the card
  EXPECT_EQ(found.warnings[0], "field/idle: final frames pending");
  // Unfinished parts are warnings until the status says final; then they also bring an error,
  // added last.
  manifest.set("status", "final");
  EXPECT_EQ(hero_manifest::check(manifest).errors.back(), "Final package cannot contain missing clips or poses");
}

TEST(HeroFrames, smaller_copies_are_used_for_a_whole_clip_or_not_at_all) {
  const Value clip = json::read_object(R"({"frames": ["assets/heroes/jane/1.png", "assets/heroes/jane/2.png"]})");
  options::set("hero_quality", "saver");
  pretend_file("assets/heroes_lite/jane/1.png");
  // Only the first frame has a smaller copy so far, and even that one still comes from the full
  // folder.
  EXPECT_EQ(hero_manifest::clip_sources("field", clip)[0], "assets/heroes/jane/1.png");
  pretend_file("assets/heroes_lite/jane/2.png");
  EXPECT_EQ(hero_manifest::clip_sources("field", clip)[1], "assets/heroes_lite/jane/2.png");
  EXPECT_EQ(hero_manifest::clip_sources("portrait", clip)[1], "assets/heroes/jane/2.png");
}

TEST(CardArt, the_copy_fits_the_size_on_screen) {
  // Twice the window doubles the need: 181 becomes 362 and takes 400, while 300 becomes 600 and
  // gets 512 all the same. A window of half the size still gets 208.
  EXPECT_EQ(card_art::fit_width(181, 1280, 720), 208);
  EXPECT_EQ(card_art::fit_width(181, 2560, 1440), 400);
  EXPECT_EQ(card_art::fit_width(300, 2560, 1440), 512);
  EXPECT_EQ(card_art::fit_width(181, 640, 360), 208);

  const std::string card = "assets/cards/soft_glass_v1/nobody_ur.png";
  EXPECT_EQ(card_art::fit_path(card, 208), "");
  EXPECT_EQ(card_art::small_path(card), "");
  for (const char* folder : {"fit_v082/w208", "display_v082", "thumbnails_v082"})
    pretend_file("assets/cards/" + std::string(folder) + "/nobody_ur.png");
  EXPECT_EQ(card_art::fit_path(card, 208), "assets/cards/fit_v082/w208/nobody_ur.png");
  EXPECT_EQ(card_art::full_path(card), "assets/cards/display_v082/nobody_ur.png");
  EXPECT_EQ(card_art::small_path(card), "assets/cards/thumbnails_v082/nobody_ur.png");
  for (const std::string& copy : {card_art::fit_path(card, 208), card_art::full_path(card), card_art::small_path(card)})
    EXPECT_EQ(card_art::source_path(copy), card);
  EXPECT_EQ(card_art::source_path("assets/other.png"), "");
  // The hero comes from the real data, so the category read from a card's path has to agree with
  // the hero's primary stat.
  const Value jane = package::document("data/core/heroes.json")["heroes"][0];
  EXPECT_EQ(card_art::category(jane["assets"]["cards"]["ur"].text()), jane["primary_stat"].text());
}
