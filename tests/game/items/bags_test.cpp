// The pages of gear, with a stash as full as it can be.
#include <map>
#include "base/format.h"
#include "base/text.h"
#include "game/goods/gear_card.h"
#include "game/goods/new_marks.h"
#include "game/goods/power_chip.h"
#include "game/goods/power_toast.h"
#include "game/items/bonus_list.h"
#include "game/items/gear_page.h"
#include "game/items/items_page.h"
#include "game/items/pack_page.h"
#include "game/items/things_tab.h"
#include "game/online/sign_in.h"
#include "game/rules/combat_power.h"
#include "game/rules/fusion_rules.h"
#include "game/rules/gear_lock.h"
#include "game/rules/gear_presets.h"
#include "game/rules/gear_salvage.h"
#include "game/rules/gear_sets.h"
#include "game/rules/market_rules.h"
#include "game/rules/operations.h"
#include "game/settings/user_settings.h"
#include "stage/stash.h"
#include "stage/stage.h"

namespace {

struct Bags {
  explicit Bags(int pieces = 640) { fill_stash(game, pieces); }
  int64_t power() const { return combat_power::hero(*game.profile, game.content, "jane", game.data); }
  std::string worn(const char* slot) const { return game.profile->shared_gear()[slot].text(); }
  size_t tiles() {
    size_t count = 0;
    game.modal->each([&](Node& node) { count += text::begins(node.name, "LoadoutItem_"); });
    return count;
  }
  // The page's list; a stat that a piece would take away is there as nothing.
  std::map<std::string, std::string> stats() {
    std::map<std::string, std::string> found;
    stage.get("StatsList").each([&](Node& node) {
      if (!text::begins(node.name, "StatRow_")) return;
      std::string amount = dynamic_cast<Label&>(*node.find_kind<Label>()).text->shown();
      for (const char* change : {"▲ ", "▼ "}) amount = text::replace(amount, change, "");  // of a forecast
      if (amount != "+0%") found[node.name] = amount;
    });
    return found;
  }

  Stage stage;
  Game& game = stage.add<Game>();
  Value& state = game.profile->state;
};

// The last card is the piece's own; what is worn stands before it.
std::string last_words(const Control& cards, const char* name) {
  std::string words;
  cards.each([&](Node& node) {
    if (node.name == name) words = static_cast<Label&>(node).text->shown();
  });
  return words;
}

}  // namespace

// Hundreds of pieces are looked at and then really put on, one over the other, now and then where nothing is worn.
TEST(HoverCard, says_what_happens) {
  Bags t;
  items_page::open(t.game);
  t.stage.run();
  Random dice(11);
  int forecasts = 0;
  for (int round = 0; round < 400; round++) {
    const std::string uid = stash_uid(int(dice.whole(0, 639)));
    const Value piece = t.state["gear"][uid];
    if (dice.chance(0.15) && t.game.profile->unequip_gear("jane", piece["slot"].text())) {
      items_page::open(t.game);
      t.stage.run();
    }
    const Value before = gear_sets::counts(t.state);
    const std::string slot = piece["slot"].text(), other_set = gear_card::worn_in(t.game, slot)["set_id"].text();
    if (t.worn(slot.c_str()) == uid) continue;
    Control& tile = t.game.add<Control>();
    gear_card::attach(t.game, tile, piece, {.uid = uid});
    const Own<Control> cards = tile.build_tip();
    tile.remove();
    BonusList& list = t.stage.get<BonusList>("StatsScroll");
    list.compare(uid);
    PowerChip& chip = t.stage.get<PowerChip>("CombatPowerChip");
    chip.preview(uid);
    t.stage.run();
    const std::map<std::string, std::string> foretold = t.stats();
    const int64_t strongest = chip.power();
    const std::string change = chip.child<Label>("Preview")->text->shown();
    const int64_t power = t.power();
    std::string forecast;
    if (const Node* box = cards->find("SetForecast")) forecast = dynamic_cast<Label&>(*box->children().front()).text->shown();

    ASSERT_TRUE(t.game.profile->equip_gear("jane", uid));
    items_page::open(t.game);
    t.stage.run();
    const int64_t now = t.power();
    EXPECT_EQ(last_words(*cards, "Power"), format::grouped(now)) << uid;
    EXPECT_EQ(last_words(*cards, "PowerChange"), now == power ? "" : (now > power ? "▲ " : "▼ ") + format::grouped(std::abs(now - power))) << uid;
    EXPECT_EQ(foretold, t.stats()) << uid;
    const int64_t stronger = t.stage.get<PowerChip>("CombatPowerChip").power() - strongest;
    EXPECT_EQ(change, stronger ? power_toast::signed_text(stronger) : "") << uid;
    const std::string& set = piece["set_id"].text();
    ASSERT_EQ(forecast.empty(), set == other_set || other_set.empty()) << uid;
    if (forecast.empty()) continue;
    const Value after = gear_sets::counts(t.state), sets = gear_sets::config();
    auto steps = [&](const std::string& id) { return format::fill("%s %d→%d", sets[id]["name"], before[id].whole(), after[id].whole()); };
    EXPECT_NE(forecast.find(steps(other_set) + " · " + steps(set)), std::string::npos) << forecast;
    EXPECT_EQ(forecast.find("unlocks") != std::string::npos, after[set].whole() % 2 == 0) << forecast;
    forecasts++;
  }
  EXPECT_GT(forecasts, 200);
}

TEST(HoverCard, somebody_elses_piece_is_compared_and_leaves_no_trace) {
  Bags t(12);
  const Value piece = t.state["gear"][stash_uid(6)], before = t.state;
  const int64_t wearing = gear_card::power(t.game, piece, stash_uid(6)).then;
  EXPECT_EQ(gear_card::power(t.game, piece, "").then, wearing);
  EXPECT_TRUE(t.state.same_as(before));
  EXPECT_EQ(gear_card::power(t.game, t.state["gear"][stash_uid(0)], stash_uid(0)).then, -1);  // it is worn
}

TEST(ItemsPage, a_press_puts_on_and_takes_off_and_a_run_holds_all_as_it_is) {
  Bags t(20);
  items_page::open(t.game);
  t.stage.run(0.5);
  EXPECT_EQ(t.tiles(), 14u);                           // what is worn is not in the bag
  const std::string other = stash_uid(6);              // gloves as well
  t.stage.press("LoadoutItem_" + other);
  EXPECT_EQ(t.worn("gloves"), other);
  EXPECT_TRUE(t.stage.has("LoadoutItem_" + stash_uid(0)));
  t.stage.drag("LoadoutItem_" + stash_uid(0), "EquipSlot_boots");
  EXPECT_EQ(t.worn("gloves"), stash_uid(0)) << "dropped on the hero, it finds its own place";
  t.stage.press("EquipSlot_gloves");
  EXPECT_EQ(t.worn("gloves"), "");
  EXPECT_TRUE(t.stage.get<Button>("EquipSlot_gloves").disabled);

  t.stage.press("GearPreset_1");                       // nothing is kept in it yet
  EXPECT_EQ(t.worn("boots"), "");
  EXPECT_FALSE(t.stage.has("LoadoutItem_" + stash_uid(5))) << "what another preset keeps is not in the bag";
  t.stage.press("GearPreset_0");
  EXPECT_EQ(t.worn("boots"), stash_uid(5));

  t.stage.press("FolderTabInventory");
  t.stage.press("GearPreset_1");
  EXPECT_TRUE(t.stage.has("ItemCategory_all")) << "another preset leaves the bag that is open";
  t.stage.press("GearPreset_0");
  t.stage.press("EquipSlot_hat");
  EXPECT_TRUE(t.stage.has("InventorySort")) << "what was taken off lies with the gear";

  t.game.profile->loadout_locked = true;
  items_page::open(t.game);
  t.stage.run();
  EXPECT_TRUE(t.stage.get<Button>("GearPreset_1").disabled);
  EXPECT_TRUE(t.stage.get<Button>("EquipSlot_boots").disabled);
  t.stage.press("LoadoutItem_" + other);
  EXPECT_EQ(t.worn("gloves"), "");
}

TEST(GearBag, pages_follow_what_was_bought_and_what_there_is) {
  struct Case { int pieces, bought, page; std::vector<const char*> tabs; size_t tiles; };
  for (const Case& one : {Case{64 + 6, 1, 0, {"1", "+"}, 64}, Case{64 + 6, 1, 1, {"1", "+"}, 0}, Case{150 + 6, 2, 2, {"1", "2", "Overflow 1", "+"}, 22},
                          Case{640, 10, 9, {"1", "9", "10"}, 58}, Case{6, 1, 0, {"1", "+"}, 0}}) {
    Bags t(one.pieces);
    t.state.set("stash_pages", one.bought);
    items_page::open(t.game);
    t.stage.run(0.5);
    t.stage.press("StashTab_" + std::to_string(one.page));
    EXPECT_EQ(t.tiles(), one.tiles) << one.pieces;
    for (const char* tab : one.tabs) EXPECT_TRUE(t.stage.shows(tab)) << one.pieces << " " << tab;
    EXPECT_EQ(t.stage.shows("Locked Stash / coming soon"), one.tiles == 0 && one.page >= one.bought) << one.pieces;
    t.stage.press("StashTab_0");
  }
}

TEST(GearBag, filter_and_orders_hold_on_every_page) {
  Bags t;
  items_page::open(t.game);
  t.stage.run(0.5);
  t.stage.press("InventoryFilter");
  t.stage.press("GearFilterChip_red_comet");
  t.stage.press("GearFilterChip_int");
  t.stage.press("GearFilterDone");
  EXPECT_TRUE(t.stage.shows("INT · Red Comet"));
  EXPECT_GT(t.tiles(), 10u);
  auto all_match = [&t] {
    t.game.modal->each([&t](Node& node) {
      if (!text::begins(node.name, "LoadoutItem_")) return;
      const Value& piece = t.state["gear"][node.name.substr(12)];
      EXPECT_EQ(piece["set_id"].text(), "red_comet");
      bool has = false;
      for (const char* list : {"common_options", "options"}) for (const Value& option : piece[list].items()) has = has || option["stat"].text() == "int" || option["stat"].text() == "satk";
      EXPECT_TRUE(has) << node.name;
    });
  };
  all_match();
  t.game.close_modal();
  items_page::open(t.game);
  t.stage.run(0.5);
  all_match();

  t.stage.press("InventoryCPOrder");
  t.stage.run(0.2);
  std::vector<int64_t> powers;
  t.game.modal->each([&](Node& node) {
    if (text::begins(node.name, "LoadoutItem_")) powers.push_back(combat_power::preview_gear(*t.game.profile, t.game.content, "jane", node.name.substr(12), t.game.data));
  });
  EXPECT_GT(powers.size(), 10u);
  EXPECT_TRUE(std::is_sorted(powers.rbegin(), powers.rend()));
  t.stage.press("InventoryFilter");
  t.stage.press("GearFilterClear");
  t.stage.press("GearFilterDone");
  t.stage.press("InventorySort");
}

TEST(GearPage, a_finger_that_rests_on_a_tile_opens_it_and_what_is_kept_cannot_be_given_away) {
  Bags t(30);
  const std::string free = stash_uid(8), locked = stash_uid(7);
  for (const std::string& uid : {free, locked, stash_uid(1)}) t.state.set("gear", uid, "level", 3);
  items_page::open(t.game);
  t.stage.run(0.5);
  InputEvent touch;
  touch.kind = InputEvent::TOUCH_DOWN;
  touch.at = t.stage.get("LoadoutItem_" + free).on_screen().middle();
  t.stage.send(touch);
  t.stage.run(0.7);
  touch.kind = InputEvent::TOUCH_UP;
  t.stage.send(touch);
  t.stage.run(0.3);
  ASSERT_TRUE(t.stage.has("GearPage"));
  EXPECT_EQ(t.worn("shirt"), stash_uid(2)) << "the touch must not press as well";
  EXPECT_FALSE(t.stage.get<Button>("GearSalvage").disabled);
  t.stage.press("GearLock");
  EXPECT_TRUE(t.state["gear"][free]["locked"].flag());
  EXPECT_TRUE(t.stage.get<Button>("GearSalvage").disabled);
  EXPECT_TRUE(t.stage.shows("This item is locked."));
  t.stage.press("GearLock");
  t.stage.press("GearSalvage");
  t.stage.press("QuestionYes");
  t.stage.run(0.3);
  EXPECT_FALSE(t.state["gear"].has(free));
  EXPECT_TRUE(t.stage.has("EquipSlot_gloves")) << "back to the bag it came from";

  for (const std::string& uid : {locked, stash_uid(1)}) {
    gear_page::open(t.game, uid);
    t.stage.run();
    EXPECT_TRUE(t.stage.get<Button>("GearSalvage").disabled) << uid;
    EXPECT_TRUE(t.stage.get<Button>("SellOnMarket").disabled) << uid;
  }
}

TEST(GearPage, any_caller_can_ask_whether_a_piece_is_to_be_melted_down) {
  Bags t(30);
  const std::string free = stash_uid(8);
  t.state.set("gear", free, "level", 3);
  gear_page::confirm_salvage(t.game, "gone since");
  EXPECT_FALSE(t.game.modal);
  gear_page::confirm_salvage(t.game, free);
  t.stage.run(0.3);
  t.stage.press("QuestionNo");
  t.stage.run(0.3);
  EXPECT_TRUE(t.stage.has("GearPage") && t.state["gear"].has(free));
  t.stage.press("Close");
  EXPECT_TRUE(t.stage.has("EquipSlot_gloves"));
}

TEST(Things, are_counted_and_opened_by_their_keys) {
  Bags t(0);
  t.state.set("item_inventory", dict_of("mithril", 4, "card_box_ssr", 2));
  t.state.set("monster_cards", "rat", "ssr", 3);
  t.state.set("farm", "foods", "carrot_soup", 5);
  struct Case { const char* key; int count; const char* shows; };
  for (const auto& [key, count, shows] : {Case{"mithril", 4, "OpenInventoryItem"}, {"card_box_ssr", 2, "CardPackOpen"}, {"monster:rat:ssr", 3, "CollectionInsert_monster_rat_ssr"}, {"nothing", 0, ""}}) {
    EXPECT_EQ(things_tab::count(t.game, key), count) << key;
    t.game.close_modal();
    t.stage.run();
    things_tab::open_thing(t.game, key);
    t.stage.run(0.2);
    EXPECT_EQ(bool(t.game.modal), count > 0) << key;
    if (count) EXPECT_TRUE(t.stage.has(shows)) << key;
  }
  EXPECT_EQ(things_tab::count(t.game, "food:carrot_soup"), 5);
}

// Also by a request that no page of the game would send.
TEST(KeptGear, is_neither_sold_nor_melted_down_nor_fused) {
  Bags t(60);
  for (const auto& [uid, piece] : Value(t.state["gear"]).entries()) {
    t.state.set("gear", uid, "tier", "rare");
    t.state.set("gear", uid, "level", 2);
    t.state.erase("gear", uid, "locked");
  }
  const std::string worn = stash_uid(1), locked = stash_uid(8), in_preset = stash_uid(14), free = stash_uid(20);
  t.state.set("gear", locked, "locked", true);
  t.state.set("gear_presets", list_of(Value::dict(), dict_of("shirt", in_preset), Value::dict()));
  t.state.set("gear_preset", 0);
  t.state.set("market_license", true);
  t.state.set("coins", 100'000);
  operations::ServerSide server{.player = "us"};
  auto fuse = [&t](const std::string& uid) {
    const Value selected = list_of(uid, stash_uid(21), stash_uid(22), stash_uid(23));
    return !fusion_rules::execute(*t.game.profile, t.game.content, dict_of("mode", "gear", "tier", "rare", "selected", selected, "attempts", 1, "upgraded", 4), t.game.rng, true).empty();
  };
  auto sell = [&](const std::string& uid) { return market_rules::sell(*t.game.profile, "gear", uid, 1, 100, 3, &server); };
  for (const std::string& uid : {worn, locked, in_preset, free}) {
    const bool goes = uid == free;
    const Value before = t.state;
    EXPECT_EQ(fuse(uid), goes) << uid;
    t.state = before;
    EXPECT_EQ(sell(uid), goes) << uid;
    t.state = before;
    EXPECT_EQ(gear_salvage::salvage(*t.game.profile, uid), goes) << uid;
    EXPECT_EQ(t.state["gear"].has(uid), !goes) << uid;
  }
}

TEST(GearPage, says_what_stands_between_a_piece_and_the_market) {
  Bags t(30);
  const std::string free = stash_uid(8);
  struct Online : OnlineLink {
    Value transact(const std::string&, const Value&) override { return {}; }
    void perform(Action, bool) override {}
    double server_now() const override { return 0; }
  } online;
  auto reason = [&] { return gear_page::not_for_sale(t.game, free); };
  EXPECT_EQ(reason(), "Available online only");
  t.game.profile->online = &online;
  t.game.sign_in = &t.game.add<SignIn>(t.game);
  t.game.sign_in->kind = "guest";
  t.state.set("market_license", true);
  EXPECT_TRUE(text::begins(reason(), "Link your account"));
  t.game.sign_in->kind = "password";
  EXPECT_EQ(reason(), "");
  t.state.set("market_license", false);
  EXPECT_EQ(reason(), market_rules::pass_note());
  t.state.set("gear", free, "locked", true);
  EXPECT_EQ(reason(), "This item is locked.");
  t.game.profile->online = nullptr;
}

TEST(PackPage, so_many_packs_can_be_opened_as_there_are_and_a_hundred_at_most) {
  Bags t(0);
  struct Case { int owned; const char* total; bool opens; };
  for (Case one : {Case{0, "0 packs → 0 cards", false}, Case{3, "3 packs → 3 cards", true}, Case{250, "100 packs → 100 cards", true}}) {
    t.state.set("item_inventory", "card_box_ssr", one.owned);
    pack_page::open(t.game, "card_box_ssr");
    t.stage.run(0.4);
    t.stage.press("Max");
    EXPECT_TRUE(t.stage.shows(one.total)) << one.owned;
    EXPECT_EQ(t.stage.get<Button>("OpenPacks").disabled, !one.opens) << one.owned;
    EXPECT_TRUE(t.stage.get("OpenPacks").focused()) << "Enter opens them, whatever was set before";
  }
  t.stage.press("QuantityInput");
  t.stage.type("101");
  EXPECT_TRUE(t.stage.get<Button>("OpenPacks").disabled);
  t.stage.key(Key::ENTER);
  EXPECT_TRUE(t.stage.get("OpenPacks").focused());
  t.stage.press("Max");
  t.game.profile->loadout_locked = true;
  pack_page::open(t.game, "card_box_ssr");
  t.stage.run();
  EXPECT_TRUE(t.stage.get<Button>("OpenPacks").disabled);
}

TEST(NewMarks, what_comes_in_glows_until_it_was_looked_at) {
  Bags t(20);
  new_marks::sync(t.game);
  EXPECT_FALSE(new_marks::waits(t.game, "")) << "what is there at first sight is not new";
  auto receive = [&t](auto&&... way_then_value) {
    const Value before = t.state;
    t.state.set(way_then_value...);
    ASSERT_TRUE(t.game.profile->commit(before));
  };
  receive("gear", "fresh", t.state["gear"][stash_uid(9)]);
  receive("cards", "jane", "ssr", 5);
  receive("cards", "jane", "ssr", 4);                  // fewer, but still there
  receive("item_inventory", "card_box_ssr", 1);
  receive("item_inventory", "mithril", 1);
  struct Case { const char* group; bool waits; };
  for (Case one : {Case{"", true}, {"inventory", true}, {"equipment", true}, {"heroes", true}, {"items", true}, {"items:cards", true}, {"items:food", false}, {"materials", true}, {"gems", false}, {"garden", false}})
    EXPECT_EQ(new_marks::waits(t.game, one.group), one.waits) << one.group;

  items_page::open(t.game);
  t.stage.run(0.5);
  EXPECT_TRUE(t.stage.get("LoadoutItem_fresh").find("NewItemGlow"));
  items_page::open(t.game);                            // the same page again: nothing was left
  t.stage.run();
  EXPECT_TRUE(new_marks::waits(t.game, "equipment"));
  t.game.close_modal();
  t.stage.run();
  EXPECT_FALSE(new_marks::waits(t.game, "equipment"));
  EXPECT_TRUE(new_marks::waits(t.game, "materials"));

  receive("cards", "jane", "ssr", 0);                  // spent before anybody looked
  EXPECT_FALSE(new_marks::waits(t.game, "heroes"));

  new_marks::sync(t.game, "server|somebody", 4);       // another account has marks of its own
  EXPECT_FALSE(new_marks::waits(t.game, ""));
  new_marks::sync(t.game);
  EXPECT_TRUE(new_marks::waits(t.game, "materials"));
  t.stage.run(2);
  EXPECT_EQ(t.game.settings->inventory_notices.size(), 2u);
}

TEST(NewMarks, a_damaged_record_marks_nothing) {
  for (const Value& damaged : {Value("?"), dict_of("unread", Value::dict()), dict_of("observed", 7, "unread", Value::dict(), "badges", Value::dict())}) {
    Bags t(20);
    t.game.settings->inventory_notices.set(t.game.profile->path, damaged);
    new_marks::sync(t.game);
    EXPECT_FALSE(new_marks::waits(t.game, ""));
  }
}

TEST(PowerToast, the_camps_number_is_true_from_the_first_moment_and_after_a_page_of_any_hero) {
  Bags t(20);
  auto power = [&] { return combat_power::text(combat_power::best(*t.game.profile, t.game.content, t.game.data)); };
  Label& camp = t.game.label(t.game, exact(power()), {0, 0, 200, 40}, 20);
  power_toast::follow(t.game, camp, "");
  auto take_off = [&](const char* slot, double seconds) {
    const std::string before = power();
    t.game.profile->unequip_gear("jane", slot);
    ASSERT_NE(power(), before);
    t.stage.run(seconds);
  };
  t.stage.run(1);
  take_off("vest", 1);
  EXPECT_EQ(camp.text->shown(), power());

  t.stage.run(8);
  Control& page = t.game.add<Control>();
  power_toast::watch(t.game, page, "lin");
  t.stage.run(1);
  take_off("boots", 2);
  page.remove();
  t.stage.run(2);
  EXPECT_EQ(camp.text->shown(), power());
}

TEST(PowerToast, numbers_roll_and_a_players_own_change_is_called_out) {
  Bags t(20);
  items_page::open(t.game);
  t.stage.run(9);                                      // at first it is quiet
  const int64_t before = t.power();
  t.stage.press("EquipSlot_vest");
  const int64_t after = t.power();
  ASSERT_LT(after, before);
  EXPECT_TRUE(t.stage.has("CombatPowerChange"));
  t.stage.run(1.6);
  EXPECT_TRUE(t.stage.shows("CP " + format::grouped(after) + "   -" + format::grouped(before - after)));
  EXPECT_TRUE(t.stage.shows(format::grouped(after)));
  t.stage.run(3);
  EXPECT_FALSE(t.stage.has("CombatPowerChange"));

  t.game.close_modal();
  t.game.profile->equip_gear("jane", stash_uid(3));    // not on a page: only the numbers follow
  t.stage.run(0.5);
  EXPECT_FALSE(t.stage.has("CombatPowerChange"));
}
