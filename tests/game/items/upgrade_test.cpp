// The pages on which gear and cards become better.
#include "base/format.h"
#include "base/text.h"
#include "game/goods/gear_stat_text.h"
#include "game/items/enhance_page.h"
#include "game/items/items_page.h"
#include "game/items/reroll_page.h"
#include "game/items/upgrade_page.h"
#include "game/rules/gear_sets.h"
#include "stage/stash.h"
#include "stage/stage.h"

namespace {

constexpr const char *STRIKE = "UpgradeGearConfirm", *MOMENT = "ForgeFeedback";

struct Forge {
  Forge() {
    fill_stash(game, 80);
    for (const char* id : {"coins", "iron", "crystals"}) state.set(id, 100'000);
    for (const char* id : {"mithril", "aetherite", "set_stone"}) state.set("item_inventory", id, 5);
  }
  void level(const std::string& uid, int level) {
    state.set("gear", uid, "level", level);
    state.set("gear", uid, "forge_attempts", level);
  }
  int64_t level(const std::string& uid) const { return state["gear"][uid]["level"].whole(); }
  bool disabled(const char* name) { return stage.get<Button>(name).disabled; }
  std::vector<std::string> words_in(const char* name) {
    std::vector<std::string> words;
    stage.get(name).each([&](Node& node) {
      if (const auto* label = dynamic_cast<Label*>(&node)) words.push_back(label->text->shown());
    });
    return words;
  }

  Stage stage;
  Game& game = stage.add<Game>();
  Value& state = game.profile->state;
  const std::string uid = stash_uid(0);
};

}  // namespace

TEST(UpgradePage, the_hammer_comes_down_before_the_player_knows_and_keeps_nobody_waiting) {
  Forge t;
  t.level(t.uid, 3);
  upgrade_page::open(t.game, {.uid = t.uid});
  t.stage.run(0.5);
  const std::vector<std::string> before = t.words_in("ForgeStats");
  t.stage.press(STRIKE);
  t.stage.press(STRIKE);                               // as a trembling finger does
  EXPECT_EQ(t.level(t.uid), 4);
  EXPECT_EQ(t.state["coins"].whole(), 99'900);
  t.stage.run(0.5);
  EXPECT_EQ(t.words_in("ForgeStats"), before) << "the page must not tell it before the hammer does";
  EXPECT_EQ(t.words_in(("LoadoutItem_" + t.uid).c_str()).front(), "+3");
  EXPECT_FALSE(t.stage.shows("SUCCESS") || t.stage.shows("Gloves +4"));
  t.stage.run(0.6);
  EXPECT_TRUE(t.stage.shows("SUCCESS") && t.stage.shows("Gloves +4"));
  EXPECT_EQ(t.words_in(("LoadoutItem_" + t.uid).c_str()).front(), "+4");

  // "STR", "+5%", "→", "+5.5%": what was promised is what it has now.
  const std::vector<std::string> after = t.words_in("ForgeStats");
  ASSERT_EQ(after.size(), before.size());
  for (size_t i = 1; i + 3 < before.size(); i += 4) EXPECT_EQ(after[i + 1], before[i + 3]);
  t.stage.press(STRIKE);                               // in the middle of it
  EXPECT_EQ(t.level(t.uid), 5);
  t.stage.run(2.5);
  EXPECT_FALSE(t.stage.has(MOMENT) || t.stage.shows("SUCCESS"));
  t.game.modal->each([](Node& node) { if (const Item* item = node.as_item()) EXPECT_EQ(item->tint.r, item->tint.g) << "it has stayed dark: " << node.name; });

  t.stage.press(STRIKE);
  EXPECT_TRUE(t.stage.has(MOMENT));
  t.game.close_modal();
  EXPECT_FALSE(t.stage.has(MOMENT));
}

TEST(UpgradePage, a_failure_takes_no_level_and_mithril_is_used_up_only_while_it_is_chosen) {
  Forge t;
  t.level(t.uid, 60);
  t.game.rng = Random(1);
  upgrade_page::open(t.game, {.uid = t.uid});
  t.stage.run(0.3);
  EXPECT_TRUE(t.stage.shows("10%"));
  int failures = 0;
  for (int i = 0; i < 5; i++) {
    const int64_t level = t.level(t.uid);
    t.stage.press(STRIKE);
    t.stage.run(1.2);
    const bool better = t.level(t.uid) > level;
    failures += !better;
    EXPECT_EQ(t.stage.shows("NOT YET"), !better);
    EXPECT_EQ(t.stage.shows("SUCCESS"), better);
  }
  EXPECT_GT(failures, 0);
  EXPECT_EQ(t.state["item_inventory"]["mithril"].whole(), 5);
  t.stage.press("MithrilToggle");
  EXPECT_TRUE(t.stage.shows("30%"));
  t.stage.press(STRIKE);
  EXPECT_EQ(t.state["item_inventory"]["mithril"].whole(), 4);
}

TEST(UpgradePage, a_sure_upgrade_takes_no_mithril) {
  Forge t;
  t.level(t.uid, 9);
  upgrade_page::open(t.game, {.uid = t.uid, .mithril = true});  // as it was chosen for another piece
  t.stage.run(0.3);
  EXPECT_TRUE(t.disabled("MithrilToggle"));
  t.stage.press(STRIKE);
  EXPECT_EQ(t.level(t.uid), 10);
  EXPECT_EQ(t.state["item_inventory"]["mithril"].whole(), 5);
  t.stage.run(1.2);
  EXPECT_FALSE(t.disabled("MithrilToggle")) << "the next one can fail";
}

TEST(UpgradePage, its_buttons_rest_where_the_rules_would_refuse) {
  struct Case { const char* what; std::function<void(Forge&)> change; bool mithril, strikes, renews; };
  const Case cases[] = {
    {"all is there", [](Forge&) {}, true, true, true},
    {"no potential", [](Forge& t) { t.state.set("gear", t.uid, "potential", 0); }, false, false, true},
    {"no gold", [](Forge& t) { t.state.set("coins", 99); }, false, false, true},
    {"no iron", [](Forge& t) { t.state.set("iron", 99); }, false, false, true},
    {"no mithril, wanted", [](Forge& t) { t.level(t.uid, 60), t.state.set("item_inventory", "mithril", 0); }, true, false, true},
    {"no mithril, wanted where it adds nothing", [](Forge& t) { t.state.set("item_inventory", "mithril", 0); }, true, true, true},
    {"no mithril", [](Forge& t) { t.state.set("item_inventory", "mithril", 0); }, false, true, true},
    {"no aetherite", [](Forge& t) { t.state.set("item_inventory", "aetherite", 0); }, false, true, false},
    {"renewed three times", [](Forge& t) { t.state.set("gear", t.uid, "potential_resets", 3); }, false, true, false},
    {"a run", [](Forge& t) { t.game.profile->loadout_locked = true; }, false, false, false},
  };
  for (const Case& one : cases) {
    Forge t;
    one.change(t);
    upgrade_page::open(t.game, {.uid = t.uid, .mithril = one.mithril});
    t.stage.run();
    EXPECT_EQ(t.disabled(STRIKE), !one.strikes) << one.what;
    EXPECT_EQ(t.disabled("RePotential"), !one.renews) << one.what;
    if (one.renews) {
      t.stage.run(0.3);
      t.stage.press("RePotential");
      EXPECT_TRUE(t.stage.shows("Potential restored")) << one.what;
      EXPECT_GE(t.state["gear"][t.uid]["potential"].whole(), 70) << one.what;
    }
  }
}

TEST(UpgradePage, a_piece_is_chosen_by_a_press_or_dropped_into_the_forge) {
  Forge t;
  upgrade_page::open(t.game);
  t.stage.run(0.5);
  EXPECT_TRUE(t.stage.shows("Select equipment to upgrade"));
  t.stage.drag("LoadoutItem_" + stash_uid(7), "UpgradeDropTarget");
  EXPECT_TRUE(t.stage.has(STRIKE));
  t.stage.press("UpgradeFilter_hat");
  t.game.modal->each([&t](Node& node) {
    if (text::begins(node.name, "LoadoutItem_")) EXPECT_EQ(t.state["gear"][node.name.substr(12)]["slot"].text(), "hat");
  });
  EXPECT_TRUE(t.stage.has(STRIKE)) << "the piece stays in the forge";
  t.stage.press("UpgradeFilter_hat");
  EXPECT_TRUE(t.stage.has("LoadoutItem_" + stash_uid(6)));
  t.stage.press("LoadoutItem_" + stash_uid(6));
  t.stage.press("UpgradeCardTab");
  t.stage.press("UpgradeEquipmentTab");
  EXPECT_TRUE(t.stage.shows(gear::look_name(t.state["gear"][stash_uid(6)]))) << "back to the piece it came from";
}

// It has the keyboard then, too.
TEST(UpgradePage, the_way_there_is_golden_while_something_can_be_upgraded) {
  struct { int iron, potential; bool golden; } const cases[] = {{100'000, 3, true}, {0, 3, false}, {100'000, 0, false}};
  for (const auto& [iron, potential, golden] : cases) {
    Forge t;
    t.state.set("iron", iron);
    const Value all = t.state["gear"];
    for (const auto& [uid, piece] : all.entries()) t.state.set("gear", uid, "potential", potential);
    items_page::open(t.game);
    t.stage.run(0.5);
    EXPECT_EQ(t.stage.get<Button>("LoadoutUpgrade").focused(), golden) << iron << " iron, potential " << potential;
  }
}

TEST(UpgradePage, ways_lead_there_from_gear_and_things_and_back) {
  Forge t;
  const std::string other = stash_uid(8);
  t.level(other, 2);
  items_page::open(t.game);
  t.stage.run(0.5);
  t.stage.press("LoadoutUpgrade");
  EXPECT_TRUE(t.stage.shows("Select equipment to upgrade"));
  t.stage.press("LoadoutItem_" + other);
  t.stage.press("LoadoutItem_" + other, {.button = PointerButton::RIGHT});
  t.stage.run(0.3);
  t.stage.press("Upgrade");
  EXPECT_TRUE(t.stage.has(STRIKE));
  t.stage.press("LoadoutItem_" + other, {.button = PointerButton::RIGHT});
  t.stage.run(0.3);
  t.stage.press("GearSalvage");
  t.stage.press("QuestionYes");
  t.stage.run(0.4);
  EXPECT_TRUE(t.stage.has("EquipSlot_gloves")) << "whatever is done with a piece leads to the items";
  EXPECT_TRUE(t.stage.shows("Rewards Received")) << "its iron";
  t.stage.press("RewardPopup");
  t.stage.run(0.3);

  items_page::open(t.game, {.tab = items_page::Tab::THINGS});
  t.stage.run(0.5);
  t.stage.press("InventoryItem_set_stone");
  t.stage.press("OpenInventoryItem");
  t.stage.press("LoadoutItem_" + t.uid);
  EXPECT_EQ(t.stage.get<Button>("RerollConfirm").text->shown(), "Reroll set");
}

TEST(RerollPage, rolls_what_is_ticked_and_shows_what_came_of_it) {
  Forge t;
  t.state.set("gear", t.uid, "potential", 13);
  const Value before = t.state["gear"][t.uid]["common_options"];
  ASSERT_EQ(before.size(), 5u);
  reroll_page::open(t.game, {.uid = t.uid});
  t.stage.run(0.5);
  EXPECT_TRUE(t.disabled("RerollConfirm") && t.stage.has("RerollTickHint"));
  t.stage.press("RerollOption_3");
  EXPECT_TRUE(t.stage.shows("/ 1,000"));
  t.stage.press("RerollOption_1");
  EXPECT_TRUE(t.stage.shows("/ 800"));
  auto captions = [&t] {
    std::vector<std::string> found;
    for (int i = 0; i < 5; i++) found.push_back(t.stage.get<Button>("RerollOption_" + std::to_string(i)).text->shown());
    return found;
  };
  const std::vector<std::string> old = captions();
  t.stage.press("RerollConfirm");
  EXPECT_EQ(t.state["iron"].whole(), 99'200);
  const std::vector<std::string> told = captions();
  t.stage.press("RerollOption_0");                     // what was told is told once
  const std::vector<std::string> now = captions();
  for (size_t i = 0; i < 5; i++) {
    const bool rolled = i == 1 || i == 3;
    if (!rolled) EXPECT_EQ(t.state["gear"][t.uid]["common_options"][i], before[i]);
    EXPECT_EQ(told[i], !rolled ? old[i] : now[i] == old[i] ? now[i] + " (same value)" : old[i] + " → " + now[i]);
  }
  t.stage.press("RerollConfirm");
  EXPECT_TRUE(t.disabled("RerollConfirm")) << "3 of its potential are left";
}

TEST(RerollPage, another_set_costs_a_stone) {
  Forge t;
  const std::string before = t.state["gear"][t.uid]["set_id"].text();
  reroll_page::open(t.game, {.uid = t.uid, .ticked = {0}});
  t.stage.run(0.5);
  t.stage.press("FolderTabReroll set");
  const Value sets = gear_sets::config();
  EXPECT_TRUE(t.stage.shows(format::fill("%s (0/6)", sets[before]["name"])));
  t.stage.press("RerollConfirm");
  const std::string after = t.state["gear"][t.uid]["set_id"].text();
  EXPECT_NE(after, before);
  EXPECT_TRUE(t.stage.shows(format::fill("%s (0/6)", sets[after]["name"])));
  EXPECT_EQ(t.state["item_inventory"]["set_stone"].whole(), 4);
  t.stage.press("FolderTabReroll options");
  EXPECT_TRUE(t.stage.has("RerollTickHint"));
}

TEST(RerollPage, a_double_click_rolls_nothing_away_unseen) {
  Forge t;
  auto click_twice = [&t](const char* name) {
    const Vec2 at = t.stage.get(name).on_screen().middle();
    t.stage.press(at);
    t.stage.run(0.1);
    t.stage.press(at, {.twice = true});
    t.stage.run(0.5);
  };
  reroll_page::open(t.game, {.uid = t.uid, .ticked = {0, 1}});
  t.stage.run(0.5);
  click_twice("RerollConfirm");
  EXPECT_EQ(t.state["iron"].whole(), 99'200);
  upgrade_page::open(t.game, {.uid = t.uid});
  t.stage.run(0.5);
  click_twice("RePotential");
  EXPECT_EQ(t.state["item_inventory"]["aetherite"].whole(), 4);
  t.stage.press("RePotential");
  EXPECT_EQ(t.state["item_inventory"]["aetherite"].whole(), 3) << "a click of its own counts";
}

TEST(EnhancePage, says_what_a_level_costs_and_gives_up_to_the_highest) {
  struct Case { int level; const char *price, *bonus; };
  for (const Case& one : {Case{0, "10", "+1%"}, {5, "60", "+1.5%"}, {12, "130", "+2.5%"}, {19, "200", "+3%"}}) {
    Forge t;
    t.state.set("enhancement", "jane", one.level);
    enhance_page::open(t.game, {.hero = "somebody else's"});
    t.stage.run(0.5);
    EXPECT_EQ(t.stage.get<Button>("EnhanceCardConfirm").text->shown(), one.price);
    EXPECT_TRUE(t.stage.shows(one.bonus)) << one.level;
    t.stage.press("EnhanceCardConfirm");
    EXPECT_EQ(t.game.profile->enhancement_level("jane"), one.level + 1);
    EXPECT_EQ(t.state["crystals"].whole(), 100'000 - 10 * (one.level + 1));
    EXPECT_EQ(t.disabled("EnhanceCardConfirm"), one.level == 19);
    EXPECT_EQ(t.stage.has("UpgradeNextGlow"), one.level != 19);
  }
  Forge poor;
  poor.state.set("crystals", 9);
  enhance_page::open(poor.game);
  poor.stage.run();
  EXPECT_TRUE(poor.disabled("EnhanceCardConfirm"));
}
