// How the player's things look, wherever they are shown.
#include "game/goods/monster_card.h"
#include "game/goods/power_chip.h"
#include "game/goods/small_glows.h"
#include "game/rules/card_rewards.h"
#include "game/rules/combat_power.h"
#include "game/stash.h"
#include "stage/stage.h"

TEST(MonsterCard, has_its_picture_and_name_for_ids_and_letters) {
  Stage stage;
  Game& game = stage.add<Game>();
  EXPECT_TRUE(monster_card::picture("ratking", "SSR", 100));
  EXPECT_EQ(monster_card::picture("ratking", "SSR", 100), monster_card::picture("ratking", "ssr", 100));
  EXPECT_FALSE(monster_card::picture("nobody", "ssr", 100));
  EXPECT_EQ(monster_card::name("nobody").shown(), "nobody");
  PictureArea& card = monster_card::add(game, game, "ratking", "ur", {100, 100, 90, 135});
  stage.run();
  const Label& name = *card.child<Label>("CardName");
  EXPECT_EQ(name.text->shown(), monster_card::short_name("ratking").shown());
  EXPECT_LE(text_width(name.text, name.font(), name.text_size), name.size.x);
  EXPECT_TRUE(monster_card::add(game, game, "nobody", "ur", {0, 0, 90, 135}).children().empty());
}

TEST(SmallGlows, a_button_glows_while_rare_cards_wait) {
  Stage stage;
  Game& game = stage.add<Game>();
  Button& button = game.button(game, "Rewards", {100, 100, 200, 50}, {});
  small_glows::rewards(game, button);
  small_glows::rewards(game, button);
  auto glows = [&] {
    stage.run(0.3);
    int seen = 0;
    button.each([&](Node& node) { seen += node.name == "RewardsAttention" && node.as_item()->visible; });
    return seen;
  };
  EXPECT_EQ(glows(), 0);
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
    const int64_t change = combat_power::preview_gear(*game.profile, game.content, "jane", stash_uid(i), game.data) - power;
    const std::string words = change ? (change > 0 ? "+" : "-") + combat_power::text(std::abs(change)) : "";
    plain.preview(stash_uid(i));
    last.preview(stash_uid(i));
    EXPECT_EQ(shown(plain), i < 6 ? "" : words) << i;
    EXPECT_EQ(shown(last), words.empty() || i < 6 ? "" : "If equipped " + words) << i;
  }
  plain.preview("");
  EXPECT_EQ(shown(plain), "");
  EXPECT_NE(last.child<Label>("Value")->ink->hex(), final_power_chip(game, game, {0, 60, 234, 66}, "jane", power).child<Label>("Value")->ink->hex());
  EXPECT_NE(plain.with_tip({10, 10}), nullptr);

  game.profile->state.set("owned_heroes", Value::list());
  PowerChip& nobody = power_chip(game, game, {0, 200, 234, 54});
  EXPECT_EQ(nobody.power(), 0);
  nobody.preview(stash_uid(9));
  EXPECT_EQ(shown(nobody), "");
}
