// How the player's things look, wherever they are shown.
#include "base/format.h"
#include "base/text.h"
#include "game/goods/gear_stat_text.h"
#include "game/goods/monster_card.h"
#include "game/goods/power_chip.h"
#include "game/goods/small_glows.h"
#include "game/goods/weapon_words.h"
#include "game/look/rating_stars.h"
#include "game/look/enemy_frames.h"
#include "game/look/ui_fonts.h"
#include "game/rules/card_rewards.h"
#include "game/rules/combat_power.h"
#include "game/rules/gear.h"
#include "game/rules/monster_cards.h"
#include "stage/stash.h"
#include "stage/stage.h"

TEST(MonsterCard, has_its_picture_and_name_for_ids_and_letters) {
  Stage stage;
  Game& game = stage.add<Game>();
  EXPECT_TRUE(monster_card::picture("ratking", "SSR", 100));
  // The tier may be written in capitals or small letters and must lead to the same picture.
  EXPECT_EQ(monster_card::picture("ratking", "SSR", 100), monster_card::picture("ratking", "ssr", 100));
  EXPECT_FALSE(monster_card::picture("nobody", "ssr", 100));
  const std::vector<std::string> sheets = enemy_frames::sheet_files(monster_cards::monster("ratking")["sheet"].text());
  // A tier without a painted card falls back on one of the monster's own sheets, so a known
  // monster always has a picture here.
  const std::string itself = monster_card::picture("ratking", "not painted yet", 100).path();
  EXPECT_NE(std::find(sheets.begin(), sheets.end(), itself), sheets.end()) << itself;
  EXPECT_EQ(monster_card::name("nobody").shown(), "nobody");
  PictureArea& card = monster_card::add(game, game, "ratking", "ur", {100, 100, 90, 135});
  stage.run();
  const Label& name = *card.child<Label>("CardName");
  EXPECT_EQ(name.text->shown(), monster_card::short_name("ratking").shown());
  // Even the short name may be too wide, so the size chosen for the label has to make it fit.
  EXPECT_LE(text_width(name.text, name.font(), name.text_size), name.size.x);
  // An unknown monster still gives back a card that can be used as a reference, only with nothing
  // in it.
  EXPECT_TRUE(monster_card::add(game, game, "nobody", "ur", {0, 0, 90, 135}).children().empty());
}

TEST(SmallGlows, a_button_glows_while_rare_cards_wait) {
  Stage stage;
  Game& game = stage.add<Game>();
  Button& button = game.button(game, "Rewards", {100, 100, 200, 50}, {});
  small_glows::rewards(game, button);
  // Called twice on purpose: the second call must not add another glow, or the count at the end
  // would be 2.
  small_glows::rewards(game, button);
  auto glows = [&] {
    stage.run(0.3);
    int seen = 0;
    button.each([&](Node& node) { seen += node.name == "RewardsAttention" && node.as_item()->visible; });
    return seen;
  };
  EXPECT_EQ(glows(), 0);
  // Nothing tells the button about the new card; the glow has to find it in the profile within the
  // 0.3 seconds that glows() lets pass.
  card_rewards::receive(game.profile->state, "jane", "ssr", "draw", list_of("jane"));
  EXPECT_EQ(glows(), 1);
}

TEST(PowerChip, tells_what_a_piece_would_change_and_what_is_wanted) {
  Stage stage;
  Game& game = stage.add<Game>();
  fill_stash(game, 40);
  const int64_t power = combat_power::hero(*game.profile, game.content, "jane", game.data);
  PowerChip& plain = power_chip(game, game, {0, 0, 234, 54});
  PowerChip& last = final_power_chip(game, game, {0, 60, 234, 66}, "jane", 10 * power);
  auto shown = [](PowerChip& chip) { return chip.child<Label>("Preview")->text->shown(); };
  for (int i = 0; i < 40; i++) {
    // Measured against the power before any change, so a weaker piece gives a number below zero.
    // The sign is then written by hand in front of the absolute value, and no change at all gives
    // no words.
    const int64_t change = combat_power::preview_gear(*game.profile, game.content, "jane", stash_uid(i), game.data) - power;
    const std::string words = change ? (change > 0 ? "+" : "-") + combat_power::text(std::abs(change)) : "";
    plain.preview(stash_uid(i));
    last.preview(stash_uid(i));
    // The first six pieces, which the gear page draws as worn, must preview as nothing whatever
    // was worked out for them.
    EXPECT_EQ(shown(plain), i < 6 ? "" : words) << i;
    EXPECT_EQ(shown(last), words.empty() || i < 6 ? "" : "If equipped " + words) << i;
  }
  plain.preview("");
  EXPECT_EQ(shown(plain), "");
  // The same power is drawn in another colour when ten times as much is wanted than when exactly
  // this much is.
  EXPECT_NE(last.child<Label>("Value")->ink->hex(), final_power_chip(game, game, {0, 60, 234, 66}, "jane", power).child<Label>("Value")->ink->hex());
  EXPECT_NE(plain.with_tip({10, 10}), nullptr);

  // Without a hero there is no power to compare with, so the chip has to show 0 and leave the
  // preview empty instead of failing.
  game.profile->state.set("owned_heroes", Value::list());
  PowerChip& nobody = power_chip(game, game, {0, 200, 234, 54});
  EXPECT_EQ(nobody.power(), 0);
  nobody.preview(stash_uid(9));
  EXPECT_EQ(shown(nobody), "");
}

TEST(SmallGlows, what_was_found_rises_and_is_gone_within_a_second) {
  Stage stage;
  Game& game = stage.add<Game>();
  // The kind "crystals" gives a node named with "crystal", and a kind that is not known adds no
  // node at all.
  for (const char* kind : {"crystals", "silver", "exp", "iron", "nothing that is known"}) small_glows::loot(game, {300, 300}, kind);
  EXPECT_FALSE(stage.has("LootIcon_nothing that is known"));
  const float from = stage.get("LootIcon_crystal").rect().middle().y;
  EXPECT_EQ(from, 300);
  // The icon starts with its middle on the given point and must be more than 40 higher after 0.6
  // seconds; at 0.9 it is already removed.
  stage.run(0.6);
  EXPECT_LT(stage.get("LootIcon_crystal").rect().middle().y, from - 40);
  stage.run(0.3);
  for (const char* kind : {"crystal", "silver", "exp", "iron"}) EXPECT_FALSE(stage.has(std::string("LootIcon_") + kind)) << kind;
}

TEST(SmallGlows, a_card_that_is_drawn_anew_has_the_letters_of_its_tier) {
  Stage stage;
  struct Case { const char *tier, *letters; int size; };
  // The size goes by the tier and not by the number of letters: SR and UR both have two, yet one
  // is 81 and the other 66.
  for (const auto& [tier, letters, size] : {Case{"common", "C", 81}, {"sr", "SR", 81}, {"ssr", "SSR", 66}, {"ur", "UR", 66}}) {
    Control& card = stage.add<Control>();
    small_glows::tier_marks(card, tier, ui_fonts::bold());
    const Label& badge = *card.child<Label>("CardBadge");
    EXPECT_EQ(badge.text->shown(), letters);
    EXPECT_EQ(badge.text_size, size) << tier;
    EXPECT_TRUE(card.child("CardStars"));
  }
}

TEST(GearStatText, tells_all_of_a_piece_or_a_part_of_it) {
  // The flag on the strength line puts it under the common stats; the line without it goes under
  // the fixed ones.
  const gear::Definition piece{.modifiers = {{Stat::STR, 0.0525, "rare", true}, {Stat::REGEN_FLAT, 12, "common"}}, .potential = 73, .potential_resets = 1};
  // Stars are turned into asterisks before the tags are stripped, otherwise they would vanish with
  // the tags and the ratings could not be checked.
  auto read = [](const std::string& markup) { return text::without_tags(text::replace(markup, rating_stars::bbcode(1), "*")); };
  EXPECT_EQ(read(gear_stat_text::text(piece)), "Common Stats\nSTR  +5.25%  ***\n\nFixed Stats\nHP Regen / sec  +12 HP/s  *\n\nPotential: 73\nRe-Potential: 1 / 3");
  EXPECT_TRUE(text::ends(gear_stat_text::text({.potential = 0, .potential_resets = 3}), "Potential: 0\nRe-Potential: 3 / 3")) << "also when it is used up";
  EXPECT_TRUE(text::ends(gear_stat_text::text({}), "Fixed Stats[/u][/b]\n\n")) << "old pieces have none";
  // The step is read from the gear rules, so the test still holds when they are rebalanced.
  const std::string after_upgrade = format::fixed(5.25 + gear::common_scale_of(gear::config()), 2);
  EXPECT_EQ(read(gear_stat_text::text(piece, true, gear_stat_text::Part::COMMON)), "Common Stats\nSTR  +5.25% → " + after_upgrade + "%  ***\n\n");
}

TEST(WeaponWords, tell_the_attack_and_what_is_added_to_it) {
  StatLedger ledger;
  ledger.setup(Stats(dict_of("atk", 1000)));
  const Value plain, shotgun = dict_of("damage_coefficient", 0.5, "shot_pattern", dict_of("pellets", 5));
  // A weapon without a coefficient counts as 1, so the full 1,000 is shown, and a bonus of zero is
  // still written out.
  EXPECT_EQ(weapon_words::colored_damage(ledger, plain), "1,000 [color=#23863e]+0[/color]");
  ledger.add_bonus("gear", Stat::ATK, 0.25, Modifier::PERCENT);
  // The coefficient scales both parts: 1,000 × 0.5 is 500, and a quarter of that is 125. The five
  // pellets are only named behind it and not multiplied in.
  EXPECT_EQ(weapon_words::colored_damage(ledger, shotgun), "500 [color=#23863e]+125[/color] ×5");
}
