#include "base/package.h"
#include "game/hub/game.h"
#include "game/items/box_opening.h"
#include "game/goods/material_tab.h"
#include "game/rules/expedition_rules.h"
#include "game/rules/player_profile.h"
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
  EXPECT_TRUE(stage.shows("48215"));
  EXPECT_FALSE(stage.has("Material_mithril"));
  EXPECT_TRUE(stage.has("MaterialEmpty_2") && stage.has("MaterialEmpty_63"));
  EXPECT_EQ(stage.get<Panel>("MaterialEmpty_8").position, Vec2(100, 164.5));
}

namespace {

// Card boxes with stand-ins for the two pages that the opening leads to.
struct Boxes {
  Boxes() {
    game.content = dict_of("heroes", dict_of("jane", dict_of("id", "jane", "display_name", "Jane")));
    game.profile->state.set("item_inventory", "card_box_rare_sr", 100);
    box_opening::set_pages({[this](Game& game, const Value& cards, Action back) {
                              Panel& body = game.open_modal("CARDS RECEIVED");
                              named("GachaBack", game.button(body, "Back", {30, 380, 200, 44}, back));
                              shown.push_back(int(cards.size()));
                            },
                            [this](Game& game) { game.close_modal(), inventory++; }});
  }
  size_t waiting() const { return game.profile->state["box_reveal"].size(); }

  Stage stage;
  Game& game = stage.add<Game>();
  std::vector<int> shown;
  int inventory = 0;
};

}  // namespace

TEST(Boxes, cards_come_ten_at_a_time_until_all_were_seen) {
  Boxes t;
  box_opening::open(t.game, "rare_sr", 25);
  t.stage.run();
  EXPECT_EQ(t.waiting(), 25u);
  t.stage.press("Next");
  t.stage.press("Next");
  EXPECT_EQ(t.shown, (std::vector<int>{10, 10, 5}));
  EXPECT_EQ(t.inventory, 0);
  t.stage.press("Back");
  EXPECT_EQ(t.waiting(), 0u);
  EXPECT_EQ(t.inventory, 1);
}

TEST(Boxes, leaving_early_keeps_the_cards_for_later) {
  for (const char* way : {"ModalClose", "MenuBack"}) {
    Boxes t;
    box_opening::open(t.game, "rare_sr", 12);
    t.stage.run();
    t.stage.press(way);
    EXPECT_EQ(t.waiting(), 12u);
    EXPECT_EQ(t.inventory, 1);
    box_opening::open(t.game, "pending");
    EXPECT_EQ(t.shown, (std::vector<int>{10, 10}));
  }
}

TEST(Boxes, too_few_boxes_or_a_run_under_way_open_nothing) {
  Boxes t;
  box_opening::open(t.game, "ssr");
  t.game.profile->loadout_locked = true;
  box_opening::open(t.game, "rare_sr");
  EXPECT_TRUE(t.shown.empty() && !t.game.modal);
  EXPECT_EQ(t.game.profile->state["item_inventory"]["card_box_rare_sr"].whole(), 100);
}
