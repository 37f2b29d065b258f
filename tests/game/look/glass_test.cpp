// Themes, styles and icons are those that were designed.
#include <gtest/gtest.h>
#include "engine/canvas/material_inside.h"
#include "engine/canvas/picture.h"
#include "game/hub/game.h"
#include "game/look/by_day.h"
#include "game/look/menu_icons.h"
#include "game/look/rarity_ui.h"
#include "game/look/ui_fonts.h"
#include "game/look/ui_theme.h"
#include "game/look/warm_glint.h"
#include "stage/stage.h"

namespace {

using namespace warm_glass;

// Compares colour and opacity apart: the colour must match to the hex digit, the opacity within
// 0.003, since it is a float. On failure it tells what was found, not what was wanted.
testing::AssertionResult looks(Color is, uint32_t hex, double opacity) {
  if (is.hex() == rgb(hex).hex() && std::abs(is.a - opacity) < 0.003) return testing::AssertionSuccess();
  return testing::AssertionFailure() << is.hex() << " at " << is.a;
}

TEST(Theme, derives_every_tone_from_its_few_colours) {
  ui_theme::apply("lavender_light");
  EXPECT_TRUE(looks(NORMAL, 0xf1eef8, 0.72));
  EXPECT_TRUE(looks(SELECTED, 0xfadfe9, 0.88));
  EXPECT_TRUE(looks(PRESSED, 0xe0dcea, 0.86));
  EXPECT_TRUE(looks(PANEL, 0xf5f3fa, 0.9));
  EXPECT_TRUE(looks(HOVER_SHADOW, 0x635a79, 0.16));
  ui_theme::apply("lavender_dark");
  EXPECT_TRUE(looks(BORDER, 0xd9ccf5, 0.42));
  EXPECT_TRUE(looks(HOVER, 0x696086, 0.94));
  EXPECT_TRUE(looks(SELECTED, 0x816f89, 0.94));
  EXPECT_TRUE(looks(PRESSED, 0x3d3850, 0.92));
  EXPECT_TRUE(looks(ui_theme::SUCCESS_RIM, 0x93c4b0, 1));
  ui_theme::apply("honey_dark");
  EXPECT_TRUE(looks(ui_theme::PRIMARY_HOVER, 0xf6e3b0, 1)) << "honey has accents of its own";
  EXPECT_TRUE(ui_theme::is_dark());
}

TEST(Theme, an_unknown_one_is_the_built_in_look) {
  // Starts from a known theme that is not the default, so that falling back to honey_light can be
  // told from simply keeping the last one.
  ui_theme::apply("mint_dark");
  ui_theme::apply("neon_light");
  EXPECT_EQ(ui_theme::current(), "honey_light");
  EXPECT_EQ(palette, Palette());
}

TEST(Theme, names_itself_in_both_languages) {
  EXPECT_EQ(ui_theme::captions()[5].shown(), "Mint Soda (Dark)");
  locale::set("th");
  EXPECT_EQ(ui_theme::captions()[5].shown(), "มิ้นต์โซดา (มืด)");
}

// A fill that is almost white can be exchanged for a tone of the theme, while a real colour such
// as 0xf3dea7 passes unchanged by day and by night. The faint white at 0.04 stays white by day and
// becomes PAPER at the same opacity in sky_dark. Borders are treated alike: white at 0.9 becomes
// BORDER with its opacity times 0.9, and a green one is kept.
TEST(Surface, near_white_takes_the_colour_of_its_place) {
  EXPECT_TRUE(looks(surface(NORMAL, BORDER, 16, true).fill, 0xfff8ec, 0.5184));
  EXPECT_EQ(surface(WHITE.alpha(0.04), BORDER, 16, true).fill, WHITE.alpha(0.04));
  EXPECT_EQ(surface(rgb(0xf3dea7)).fill, rgb(0xf3dea7));
  ui_theme::apply("sky_dark");
  EXPECT_EQ(surface(WHITE.alpha(0.04), BORDER, 16, true).fill, PAPER.alpha(0.04));
  EXPECT_EQ(surface(rgb(0xf3dea7)).fill, rgb(0xf3dea7));
  EXPECT_NEAR(surface(WHITE, WHITE.alpha(0.9)).border.a, 0.9 * BORDER.a, 1e-5);
  EXPECT_EQ(surface(WHITE, rgb(0x299d49)).border, rgb(0x299d49));
}

TEST(Theme, gains_and_losses_are_told_apart_by_night) {
  for (std::string_view theme : ui_theme::IDS) {
    ui_theme::apply(theme);
    // Both ways of turning a day ink into one for the current theme must keep gain green and loss
    // red, and a gain must be light on dark themes and dark on light ones.
    for (auto ink : {inked, lit}) {
      const Color gain = ink(GOOD_INK), loss = ink(BAD_INK);
      EXPECT_GT(gain.g - gain.r, 0.2f) << theme;
      EXPECT_GT(loss.r - loss.g, 0.2f) << theme;
      EXPECT_EQ(gain.light() > 0.5f, ui_theme::is_dark()) << theme;
    }
  }
}

TEST(GlassButton, keeps_its_margins_when_it_is_chosen) {
  Button button("All");
  apply_button(button);
  apply_button(button);
  EXPECT_TRUE(button.behaviour<WarmGlint>());
  BoxStyle wide = button.style(Look::NORMAL);
  // The margin set by hand must outlive select_button: choosing exchanges the fill and leaves 31
  // as it was. A select_button that wrote a whole new style would lose it.
  wide.margin.left = 31;
  button.set_style(Look::NORMAL, wide);
  select_button(button);
  EXPECT_EQ(button.style(Look::NORMAL).fill, SELECTED);
  EXPECT_EQ(button.style(Look::NORMAL).margin.left, 31);
  EXPECT_EQ(button.style(Look::DISABLED).border_width.bottom, 1);
}

TEST(GlassButton, is_not_taken_for_chosen_because_the_pointer_rests_on_it) {
  for (const char* theme : {"honey_light", "honey_dark", "mint_light", "sky_dark"}) {
    ui_theme::apply(theme);
    const BoxStyle pointed_at = button_style(Look::HOVER);
    // A chosen button is compared at rest and under the pointer, because both must differ from an
    // ordinary button that is pointed at: in fill, in border colour and by a thicker border.
    for (Look look : {Look::NORMAL, Look::HOVER}) {
      const BoxStyle chosen = button_style(look, 16, true);
      EXPECT_NE(chosen.fill, pointed_at.fill) << theme;
      EXPECT_NE(chosen.border, pointed_at.border) << theme;
      EXPECT_GT(chosen.border_width.left, pointed_at.border_width.left) << theme;
    }
  }
}

TEST(GlassButton, glints_under_the_pointer) {
  Stage stage;
  Game& game = stage.add<Game>();
  Button& button = game.button(game, "Play", {100, 100, 160, 50}, {});
  stage.hover(button);
  stage.run(0.2);
  // The amount is compared exactly, so the glint must arrive at 1 within 0.2 seconds and stop
  // there; the way back to 0 is as quick.
  EXPECT_EQ(button.behaviour<WarmGlint>()->amount(), 1);
  stage.hover(Vec2(600, 600));
  stage.run(0.2);
  EXPECT_EQ(button.behaviour<WarmGlint>()->amount(), 0);
}

TEST(TickIcon, is_drawn_once_for_each_look) {
  EXPECT_EQ(tick_icon(true, false, 22), tick_icon(true, false, 22));
  Picture light = tick_icon(false);
  // The theme belongs to what tells one icon from another: the same arguments after a change of
  // theme must give a new picture, with a dark pixel at (14, 14).
  ui_theme::apply("honey_dark");
  EXPECT_FALSE(tick_icon(false) == light);
  EXPECT_LT(tick_icon(false).image().at(14, 14).light(), 0.3f);
}

TEST(MenuIcons, follow_the_caption) {
  const std::string actions = "assets/ui/glass_ink_v085/actions/", glyphs = "assets/ui/imagegen_v0769/";
  struct Case { const char* caption; std::string path; };
  // The first entry has to spell out Case: the element type of the list is deduced from it, and
  // the bare braces after it follow. Counts, points and line breaks in a caption must not hide its
  // icon, and an unknown caption gives an empty path, for which no picture is looked up.
  for (const Case& c : {Case{"Talent", actions + "talent.png"}, {"Guild Skills", actions + "talent.png"}, {"Sort: Level", actions + "sort.png"}, {"Learn · 3 Points", actions + "learn.png"},
                        {"Rewards (4)", actions + "gift.png"}, {"Challenge / 2 left", actions + "shield.png"}, {"Claim All", actions + "gift.png"}, {"Confirm", glyphs + "check.png"},
                        {"Daily\nQuest", glyphs + "base/daily.png"}, {"x", glyphs + "close.png"}, {"Stats  +", glyphs + "plus.png"}, {"−", actions + "minus.png"}, {"Achievement", glyphs + "base/achievement.png"},
                        {"Equipment", glyphs + "base/loadout.png"}, {"Something else", ""}}) {
    EXPECT_EQ(menu_icons::path(c.caption), c.path) << c.caption;
    EXPECT_TRUE(c.path.empty() || pictures::has(c.path)) << c.path;
  }
}

TEST(MenuIcons, leave_room_for_the_caption) {
  struct Case { float width, icon, gap, margin; };
  for (Case c : {Case{80, 13, 4, 5}, {120, 18, 5, 10}, {200, 24, 10, 10}, {0, 24, 10, 10}}) {
    Button button("Settings");
    button.size.x = c.width;
    apply_button(button);
    menu_icons::apply(button, "Settings");
    EXPECT_EQ(button.icon_width, c.icon);
    EXPECT_EQ(button.icon_gap, c.gap);
    EXPECT_EQ(button.style(Look::HOVER).margin.left, c.margin);
  }
  Button close("X");
  menu_icons::apply(close, "X");
  EXPECT_TRUE(close.text->empty());
  EXPECT_EQ(close.tip.words(), "Close");
}

TEST(Fonts, the_family_changes_everywhere_at_once) {
  Stage stage;
  Game& game = stage.add<Game>();
  Label& label = game.label(game, "Combat Power", {0, 0, 200, 30});
  Button& button = game.button(game, Text(), {0, 50, 200, 60}, {});
  Label& on_button = game.label(button, "Price", {0, 0, 90, 30});
  Label& count = game.label(button, "9", {0, 30, 90, 30});
  ui_fonts::item_count(count);
  EXPECT_EQ(&on_button.font(), &ui_fonts::bold());
  EXPECT_EQ(&count.font(), &ui_fonts::counter());
  float itim = label.block()->extent.x;
  ui_fonts::apply("mitr");
  EXPECT_NE(label.block()->extent.x, itim);
  // An unknown family falls back to itim, which is why the width measured before must come back
  // exactly. label.block() is asked again after each change, as the layout is made anew.
  ui_fonts::apply("papyrus");
  EXPECT_EQ(ui_fonts::current(), "itim");
  EXPECT_EQ(label.block()->extent.x, itim);
}

TEST(Fonts, show_what_players_write_on_their_phones) {
  Stage stage;
  stage.add<Game>();
  for (const char* family : {"itim", "mitr"}) {
    ui_fonts::apply(family);
    const Font& font = ui_fonts::regular();
    for (uint32_t sign : {0x1f600, 0x1f44d, 0x2764, 0x1f389}) EXPECT_TRUE(font.has(sign)) << family << ' ' << sign;
    EXPECT_EQ(text_width(exact("👍🏽"), font, 20), text_width(exact("👍"), font, 20)) << "a hand keeps its colour to itself";
  }
}

TEST(Rarity, every_hue_of_the_rainbow_can_be_read) {
  Game game;
  for (std::string_view theme : {"honey_light", "honey_dark"}) {
    ui_theme::apply(theme);
    float ink = game.label(game, "UR", {}, 20, rarity_ui::ur_tint).ink->luminance(), paper = ui_theme::is_dark() ? warm_glass::PAPER.luminance() : 1;
    for (double hue = 0; hue < 1; hue += 0.05) {
      float word = Color::even_hue(hue, 0.8, ink).luminance();
      // The contrast ratio known from web accessibility: lighter over darker, with 0.05 added to
      // both. On white paper (luminance 1) a ratio above 3 needs a word darker than 1.05 / 3 -
      // 0.05 = 0.30.
      EXPECT_GT((std::max(word, paper) + 0.05) / (std::min(word, paper) + 0.05), 3) << theme << " " << hue;
    }
  }
}

TEST(Rarity, colours_a_caption_and_keeps_its_place) {
  EXPECT_EQ(rarity_ui::text("ssr", exact("Ember")), "[color=#be881b]Ember[/color]");
  EXPECT_EQ(rarity_ui::text("mythic", exact("Ember")), "[color=#808985]Ember[/color]");
  // The tint is a marker as much as a colour: is_ur wants the exact hex value and ignores opacity,
  // and a label made with ur_tint turns to the rainbow. Setting ink to another colour ends the
  // rainbow.
  EXPECT_TRUE(rarity_ui::is_ur(rgb(0xdb6388, 0.3)));
  EXPECT_FALSE(rarity_ui::is_ur(rgb(0xdb6389)));
  Game game;
  EXPECT_EQ(rarity_ui::label(game, game, "ur", "[center]Ember[/center]", {}).text->words(), "[center][rainbow freq=0.35 sat=0.8 val=0.8]Ember[/rainbow][/center]");
  Label& label = game.label(game, "UR", {}, 20, rarity_ui::ur_tint);
  EXPECT_TRUE(label.in_all_hues());
  label.ink = rarity_ui::color("rare");
  EXPECT_FALSE(label.in_all_hues()) << "whoever recolours it means it";
  EXPECT_TRUE(game.style(WHITE, rarity_ui::ur_tint).rainbow);
}

TEST(Rarity, the_frame_of_a_ur_card_goes_on_slowly_while_it_is_shown) {
  Stage stage;
  PictureArea& card = rarity_ui::card(stage.add<Game>(), Picture(), "ur", {0, 0, 50, 70});
  // Holds on to the rainbow material itself, so its count of changes can still be read after the
  // card has been given another.
  const Material hues = card.material;
  const auto changes = [&] {                           // in a second
    int count = 0;
    for (int i = 0; i < 60; i++) {
      const uint64_t before = hues.inside()->changed;
      stage.run();
      count += hues.inside()->changed != before;
    }
    return count;
  };
  EXPECT_NEAR(changes(), 5, 1);
  card.visible = false;
  EXPECT_EQ(changes(), 0);
  card.visible = true;
  card.material = materials::grey();
  EXPECT_EQ(changes(), 0) << "it has been covered with another";
}

}  // namespace
