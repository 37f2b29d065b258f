// The stash, the item inventory, the gold page's exchanges and the mailbox.
#include <gtest/gtest.h>
#include "base/json.h"
#include "game/rules/gear_lock.h"
#include "game/rules/inventory_rules.h"
#include "game/rules/mail_rules.h"
#include "game/rules/market_items.h"
#include "game/rules/material_inventory.h"
#include "game/rules/outpost_shop.h"
#include "game/rules/stash_rules.h"
#include "stage/fixture.h"

namespace {

Value mail(const std::string& id, const char* rewards, Value attachments = Value::list()) {
  return dict_of("id", id, "title", "", "body", "", "claimed", false, "rewards", json::read_object(rewards), "attachments", attachments);
}

}  // namespace

TEST(Stash, the_limit_spares_what_is_protected) {
  Value state = fixture::player()->state;
  fixture::give_gear(state, 700);
  for (int i = 680; i < 700; i++) state.set("gear", "g" + std::to_string(i), "locked", true);
  state.set("gear_equipped", "shared", "gloves", "g678");
  state.set("gear_order", list_of("gone", "g650", "g1", "g650"));
  state.set("stash_pages", 12);
  EXPECT_TRUE(stash_rules::exceeds_limit(state));
  stash_rules::enforce(state);
  EXPECT_FALSE(stash_rules::exceeds_limit(state));
  EXPECT_EQ(state["gear"].size(), 640u);
  EXPECT_EQ(state["gear_order"].size(), 640u);
  EXPECT_EQ(state["gear_order"][0].text(), "g650");  // listed first, so it stays
  for (const char* kept : {"g650", "g678", "g699", "g617"}) EXPECT_TRUE(state["gear"].has(kept)) << kept;
  for (const char* gone : {"g618", "g679"}) EXPECT_FALSE(state["gear"].has(gone)) << gone;
  EXPECT_EQ(state["gear_equipped"]["shared"]["gloves"].text(), "g678");

  for (int i = 0; i < 650; i++)
    state.set("gear", "locked" + std::to_string(i), fixture::piece("hat")), state.set("gear", "locked" + std::to_string(i), "locked", true);
  stash_rules::enforce(state);
  EXPECT_EQ(state["gear"].size(), 671u);  // protected pieces stay, even when they alone are too many
}

TEST(Stash, what_is_unlocked_stays_though_more_was_locked_than_it_holds) {
  auto profile = fixture::player();
  auto& state = profile->state;
  fixture::give_gear(state, 650);
  for (int i = 0; i < 650; i++) state.set("gear", "g" + std::to_string(i), "locked", true);
  for (int i = 0; i < 20; i++) EXPECT_TRUE(gear_lock::set_locked(*profile, "g" + std::to_string(i), false));
  state_rules::initialize(state);                 // as the next start does
  EXPECT_EQ(state["gear"].size(), 650u);
  EXPECT_FALSE(stash_rules::exceeds_limit(state));
  EXPECT_TRUE(PlayerProfile::valid(state));

  const Value previous = state;
  for (int i = 0; i < 15; i++) state.erase("gear", "g" + std::to_string(i));
  ASSERT_TRUE(profile->commit(previous));
  fixture::give_gear(state, 700);
  stash_rules::enforce(state);
  EXPECT_EQ(state["gear"].size(), 640u) << "fewer pieces need no more places";
}

TEST(Inventory, a_server_exchanges_only_what_the_shop_shows) {
  auto profile = fixture::player();
  profile->state.set("coins", 6000);
  const Value before = profile->state, hidden = package::document("data/shop.json")["hidden_offers"];
  ASSERT_TRUE(hidden.lists("diamonds") && hidden.lists("iron"));
  Random dice(1);
  operations::ServerSide server{.player = "us"};
  auto ask = [&](const std::string& id) { return operations::run(*profile, {}, dice, "inventory_rules.exchange", list_of(id, 1), &server).flag(); };
  for (const auto& id : hidden.items()) EXPECT_FALSE(ask(id.text())) << id.text();
  EXPECT_EQ(profile->state, before);
  EXPECT_TRUE(ask("card_box_ssr"));
  EXPECT_TRUE(inventory_rules::exchange(*profile, "iron", 3)) << "in a game of one's own a page leaves it off, no more";
  EXPECT_EQ(profile->state["iron"].whole(), 3000);
}

TEST(Inventory, exchanges_pay_once_and_stop_at_the_limit) {
  struct Case { const char* id; int64_t quantity; const char* pays; int64_t balance; bool done; };
  const Case CASES[] = {
    {"iron", 3, "coins", 3, true},
    {"iron", 4, "coins", 3, false},
    {"card_box_ssr", 1, "coins", 4999, false},
    {"card_box_ssr", 1, "coins", 5000, true},
    {"tickets", 0, "coins", 10, false},
    {"tickets", 1'000'001, "coins", 2'000'000, false},
    {"nothing", 1, "coins", 10, false},
  };
  for (const auto& c : CASES) {
    auto profile = fixture::player();
    profile->state.set(c.pays, c.balance);
    const Value before = profile->state;
    EXPECT_EQ(inventory_rules::exchange(*profile, c.id, c.quantity), c.done) << c.id << c.quantity;
    if (!c.done) {
      EXPECT_EQ(profile->state, before) << c.id;
    }
  }
  auto profile = fixture::player();
  profile->state.set("coins", 10), profile->state.set("iron", state_rules::MOST - 1000);
  EXPECT_TRUE(inventory_rules::exchange(*profile, "iron", 1));
  EXPECT_FALSE(inventory_rules::exchange(*profile, "iron", 1));
  EXPECT_EQ(profile->state["coins"].whole(), 9);
  profile->loadout_locked = true;
  EXPECT_FALSE(inventory_rules::exchange(*profile, "tickets", 1));
}

TEST(Inventory, old_boxes_become_items_unless_there_is_no_room) {
  Value state = json::read_object(R"({"reward_boxes": {"rare_sr": 2, "ssr": 3}, "item_inventory": {"card_box_ssr": 999999999999}})");
  inventory_rules::initialize(state);
  EXPECT_EQ(state, json::read_object(R"({"reward_boxes": {"ssr": 3}, "item_inventory": {"card_box_ssr": 999999999999, "card_box_rare_sr": 2}})"));
  EXPECT_FALSE(inventory_rules::add(state, "mithril", 0));
  EXPECT_FALSE(inventory_rules::add(state, "no such item", 1));
}

TEST(Shop, sells_pages_pass_and_licence_once_each_and_tickets_by_the_hundred) {
  package::pretend("data/shop.json", json::read_object(R"({"stash_prices": [1000, 2000], "cash_offers": [
    {"id": "pass", "kind": "premium_pass", "cost": 700}, {"id": "licence", "kind": "market_license"},
    {"id": "tickets", "receive": "tickets", "cost": 3, "amount": 10}, {"id": "one", "receive": "pick_axes", "cost": 5},
    {"id": "gold", "receive": "coins", "cost": 1, "amount": 1}, {"id": "top_up", "receive": "tickets", "cost": 0, "link": "https://…"}]})"));
  auto profile = fixture::player();
  auto& state = profile->state;
  state.set("coins", 3000), state.set("cash_market", 100), state.set("diamonds", 4705), state.set("tickets", 0);
  auto buy = [&](const char* id, int count = 1) { return outpost_shop::buy_cash_offer(*profile, id, count); };

  EXPECT_TRUE(outpost_shop::buy_stash(*profile));
  EXPECT_TRUE(outpost_shop::buy_stash(*profile));
  EXPECT_EQ(outpost_shop::stash_price(state), -1);
  EXPECT_FALSE(outpost_shop::buy_stash(*profile));
  EXPECT_EQ(state["stash_pages"].whole(), 3);
  EXPECT_EQ(state["coins"].whole(), 0);

  EXPECT_TRUE(buy("licence"));
  EXPECT_FALSE(buy("licence"));
  EXPECT_EQ(outpost_shop::cash_total(state), 3305);
  EXPECT_TRUE(buy("pass", 7));  // one is all there is
  EXPECT_FALSE(buy("pass"));
  EXPECT_TRUE(buy("tickets", 100));
  EXPECT_TRUE(buy("one"));
  EXPECT_EQ(state["tickets"].whole(), 1000);
  EXPECT_EQ(state["pick_axes"].whole(), 1);
  const Value before = state;
  for (const char* id : {"gold", "top_up", "nothing"}) EXPECT_FALSE(buy(id)) << id;
  for (int count : {0, -1, 1001}) EXPECT_FALSE(buy("one", count)) << count;
  profile->loadout_locked = true;
  EXPECT_FALSE(buy("one"));
  EXPECT_EQ(state, before);
}

TEST(Mail, is_claimed_whole_or_not_at_all) {
  auto profile = fixture::player();
  auto& state = profile->state;
  fixture::give_gear(state, 63);
  auto gear = [](const char* uid) { return dict_of("kind", "gear", "uid", uid, "gear", fixture::piece("hat")); };
  state.set("mail", list_of(
    mail("two hats", R"({"tickets": 5})", list_of(gear("a"), gear("b"))),
    mail("one hat", R"({"mithril": 2, "tickets": 5})", list_of(gear("a"))),
    mail("too much", R"({"coins": 5, "iron": 999999999999})"),
    mail("known", "{}", list_of(gear("g1")))));
  state.set("iron", 5);
  ASSERT_TRUE(PlayerProfile::valid(state));
  EXPECT_TRUE(mail_rules::pending(*profile));

  for (const char* refused : {"two hats", "known"}) {
    const Value before = state;
    profile->error.clear();
    EXPECT_FALSE(mail_rules::claim(*profile, refused)) << refused;
    EXPECT_EQ(profile->error, "Not enough storage space");
    EXPECT_EQ(state, before);
  }
  const Value before = state;
  EXPECT_FALSE(mail_rules::claim(*profile, "too much"));
  EXPECT_FALSE(mail_rules::claim(*profile, "no such mail"));
  EXPECT_EQ(state, before);

  EXPECT_TRUE(mail_rules::claim(*profile, "one hat"));
  EXPECT_FALSE(mail_rules::claim(*profile, "one hat"));
  EXPECT_EQ(inventory_rules::count(state, "mithril"), 2);
  EXPECT_EQ(state["tickets"].whole(), before["tickets"].whole() + 5);
  EXPECT_EQ(stash_rules::ordered_ids(state).back(), "a");
}

TEST(Mail, a_piece_from_an_older_game_is_brought_up_to_date) {
  auto profile = fixture::player();
  auto& state = profile->state;
  Value old = json::read_object(R"({"slot": "hat", "tier": "common", "level": 3, "options": [{"stat": "satk", "value": 5}]})");
  ASSERT_TRUE(gear::valid(old));
  state.push("mail", mail("from long ago", "{}", list_of(dict_of("kind", "gear", "uid", "a", "gear", old))));
  ASSERT_TRUE(PlayerProfile::valid(state));
  ASSERT_TRUE(mail_rules::claim(*profile, "from long ago"));
  EXPECT_TRUE(PlayerProfile::valid(state)) << json::write(state["gear"]["a"]);
  EXPECT_EQ(state["gear"]["a"]["common_options"].size(), 1u);
  const Value delivered = state;
  state_rules::initialize(state);  // as the next start does
  EXPECT_EQ(state, delivered);
}

TEST(Mail, only_known_things_may_be_attached) {
  const std::string crop = package::document("data/farm.json")["crops"].name_at(0),
                    boss = package::document("data/boss_parts.json")["bosses"].name_at(0);
  const std::string part = package::document("data/boss_parts.json")["parts"][0].text();
  struct Case { Value item; bool valid; };
  const Case CASES[] = {
    {dict_of("kind", "produce", "crop", crop, "quantity", 1'000'000'000), true},
    {dict_of("kind", "produce", "crop", crop, "quantity", 1'000'000'001), false},
    {dict_of("kind", "produce", "crop", "stone", "quantity", 1), false},
    {dict_of("kind", "material", "id", "iron", "quantity", 1), true},
    {dict_of("kind", "material", "id", "iron", "quantity", 1.5), false},
    {dict_of("kind", "boss_part", "boss", boss, "part", part, "quantity", 1000), true},
    {dict_of("kind", "boss_part", "boss", boss, "part", part, "quantity", 1001), false},
    {dict_of("kind", "boss_part", "boss", boss, "part", "tail of a cat", "quantity", 1), false},
    {dict_of("kind", "gear", "uid", "", "gear", fixture::piece("hat")), false},
    {fixture::piece("hat"), false},  // a bare piece has a kind only for its name and picture
    {Value("iron"), false},
  };
  Value state = fixture::player()->state;
  for (const auto& c : CASES) {
    EXPECT_EQ(market_items::attachment_valid(c.item), c.valid) << json::write(c.item);
    EXPECT_EQ(market_items::deliver(state, c.item), c.valid) << json::write(c.item);
    if (c.valid) EXPECT_FALSE(market_items::title(c.item).empty());
  }
  EXPECT_EQ(market_items::kind(fixture::piece("hat")), "gear");
  EXPECT_TRUE(PlayerProfile::valid(state));
  state.push("mail", mail("a", R"({"gold": 5})"));
  EXPECT_FALSE(PlayerProfile::valid(state));
}

TEST(Materials, only_what_is_held_is_listed) {
  Value state = fixture::player()->state;
  const auto& boss = package::document("data/bosses.json")[2];
  state.set("item_inventory", "mithril", 3);
  state.set("materials", boss["material"].text(), 2);
  const auto entries = material_inventory::entries(state);
  ASSERT_EQ(entries.size(), 2u);
  EXPECT_EQ(entries[0].id, boss["material"].text());
  EXPECT_EQ(entries[0].note, "Boss material / " + boss["name"].text());
  EXPECT_EQ(entries[1].id, "mithril");
  EXPECT_TRUE(material_inventory::is_boss_material(entries[0].id));
  EXPECT_EQ(material_inventory::icon_path("iron"), "assets/items/materials/iron.png");
  EXPECT_EQ(material_inventory::icon_path("account_exp"), "assets/items/v081/account_exp.png");
}
