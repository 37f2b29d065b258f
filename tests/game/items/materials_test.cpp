#include "base/package.h"
#include "game/hub/game.h"
#include "game/items/box_opening.h"
#include "game/items/items_page.h"
#include "game/goods/material_tab.h"
#include "game/rules/expedition_rules.h"
#include "game/rules/player_profile.h"
#include "game/settings/user_settings.h"
#include "stage/stage.h"

TEST(Materials, the_tab_shows_what_is_held_and_frames_what_bosses_leave) {
  Stage stage;
  Game& game = stage.add<Game>();
  std::string boss = expedition_rules::bosses()[0]["material"].text();
  game.profile->state.set("iron", 48'215);
  game.profile->state.set("materials", boss, 2);
  material_tab::build(game, game, {100, 100});
  stage.run();
  auto frame = [&](const std::string& id) { return stage.get<Panel>("Material_" + id).style->border; };
  EXPECT_NE(frame(boss), frame("iron"));
  EXPECT_TRUE(stage.shows("48,215"));
  EXPECT_FALSE(stage.has("Material_mithril"));
  EXPECT_TRUE(stage.has("MaterialEmpty_2") && stage.has("MaterialEmpty_63"));
  EXPECT_EQ(stage.get<Panel>("MaterialEmpty_8").position, Vec2(100, 164.5));
}

namespace {

struct Boxes {
  Boxes() {
    game.profile->state.set("item_inventory", "card_box_rare_sr", 100);
    game.settings->auto_skip = true;
  }
  size_t waiting() const { return game.profile->state["box_reveal"].size(); }
  int cards() {
    int count = 0;
    while (stage.has("RevealCard_" + std::to_string(count))) count++;
    return count;
  }
  // All of them, and past every moment of an SR card.
  void see_all() {
    stage.run(0.1);
    stage.press("GachaOpenAll");
    stage.run(1);
    while (game.gacha_animating) {
      for (const char* name : {"CutsceneSkip", "CelebrationContinue"}) if (stage.has(name)) stage.get<Button>(name).press();
      stage.run();
    }
    stage.run(0.4);
  }

  Stage stage;
  Game& game = stage.add<Game>();
};

}  // namespace

TEST(Boxes, cards_come_ten_at_a_time_until_all_were_seen) {
  Boxes t;
  box_opening::open(t.game, "rare_sr", 25);
  for (int count : {10, 10, 5}) {
    t.see_all();
    EXPECT_EQ(t.cards(), count);
    EXPECT_EQ(t.stage.shows("Next"), count == 10);
    t.stage.press("GachaBack");
  }
  EXPECT_EQ(t.waiting(), 0u);
  EXPECT_TRUE(t.stage.has("ItemInventoryScroll"));
}

TEST(Boxes, leaving_early_keeps_the_cards_for_later) {
  for (const char* way : {"ModalClose", "MenuBack"}) {
    Boxes t;
    box_opening::open(t.game, "rare_sr", 12);
    t.see_all();
    t.stage.press(way);
    EXPECT_EQ(t.waiting(), 12u);
    t.stage.press("Continue opening");
    t.see_all();
    EXPECT_EQ(t.cards(), 10);
  }
}

TEST(Boxes, too_few_boxes_or_a_run_under_way_open_nothing) {
  Boxes t;
  box_opening::open(t.game, "ssr");
  t.game.profile->loadout_locked = true;
  box_opening::open(t.game, "rare_sr");
  EXPECT_FALSE(t.game.modal);
  EXPECT_EQ(t.game.profile->state["item_inventory"]["card_box_rare_sr"].whole(), 100);
  t.game.profile->state.set("box_reveal", list_of(dict_of("hero_id", "jane", "tier_id", "common")));
  items_page::open(t.game, {.tab = items_page::Tab::THINGS});
  t.stage.run();
  EXPECT_TRUE(t.stage.get<Button>("Continue opening").disabled);
}
