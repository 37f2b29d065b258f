// What a player is told of: only what they have, can use now and gain from.
#include <gtest/gtest.h>
#include "base/clocks.h"
#include "game/rules/collection_rules.h"
#include "game/rules/expedition_rules.h"
#include "game/rules/first_letters.h"
#include "game/rules/gear.h"
#include "game/rules/lies_unused.h"
#include "game/rules/mail_rules.h"
#include "stage/fixture.h"

namespace {

std::string places_of(const PlayerProfile& profile) {
  static const Value content = game_data::read_all();
  std::string all;
  for (const lies_unused::Find& find : lies_unused::all(profile, content, package::document("data/combat.json"))) all += std::string(all.empty() ? "" : " ") + find.place;
  return all;
}

// Whoever has put into the book what there is, and opened and drawn everything.
Own<PlayerProfile> tidy() {
  auto profile = fixture::player();
  for (const char* category : {"Cards", "Materials", "Monsters"}) collection_rules::register_all(*profile, category);
  profile->state.set("tickets", 0);
  return profile;
}

}  // namespace

TEST(LiesUnused, names_what_waits_and_helps_and_nothing_else) {
  fixture::pretend_pictures();
  struct Case { const char* places; std::function<void(PlayerProfile&)> gives; };
  const Case cases[] = {
    {"",                 [](PlayerProfile&) {}},
    {"",                 [](PlayerProfile& p) { p.state.set("pick_axes", 9), p.state.set("tickets", 9), p.state.set("crystals", 50); }},
    {"gems",             [](PlayerProfile& p) { p.state.set("pick_axes", 10); }},
    {"",                 [](PlayerProfile& p) { p.state.set("cards", "max", "rare", 1); }},
    {"",                 [](PlayerProfile& p) { for (const Value& boss : expedition_rules::bosses().items()) p.state.set("materials", boss["material"].text(), 1); }},
    {"collection",       [](PlayerProfile& p) { p.state.set("cards", "max", dict_of("rare", 1, "common", 1)); }},
    {"packs",            [](PlayerProfile& p) { p.state.set("item_inventory", "card_box_ssr", 1); }},
    {"gacha",            [](PlayerProfile& p) { p.state.set("tickets", 10); }},
    {"talents",          [](PlayerProfile& p) { p.state.set("account", "talent_points", 5); }},
    {"items",            [](PlayerProfile& p) { p.state.set("gear", "new", fixture::piece("vest", "rare")); }},
    {"",                 [](PlayerProfile& p) { p.state.set("gear", "new", fixture::piece("vest", "rare")), p.equip_gear("jane", "new"); }},
    {"enhance",          [](PlayerProfile& p) { p.state.set("crystals", 60); }},
    {"gems talents enhance", [](PlayerProfile& p) { p.state.set("crystals", 60), p.state.set("account", "talent_points", 5), p.state.set("pick_axes", 86); }},
  };
  for (const Case& one : cases) {
    auto profile = tidy();
    one.gives(*profile);
    EXPECT_EQ(places_of(*profile), one.places);
  }
}

TEST(LiesUnused, better_gear_is_called_what_the_bag_calls_it) {
  fixture::pretend_pictures();
  auto profile = tidy();
  profile->state.set("gear", "new", fixture::piece("vest", "rare"));
  const std::string name = gear::look_name(profile->state["gear"]["new"]);
  EXPECT_NE(name, gear::slot_name("vest"));
  const std::vector<lies_unused::Find> finds = lies_unused::all(*profile, game_data::read_all(), package::document("data/combat.json"));
  ASSERT_EQ(finds.size(), 1u);
  EXPECT_EQ(finds[0].words.shown(), "Better gear lies in your bag: " + name + ".");
}

TEST(LiesUnused, iron_for_an_upgrade_counts_once_a_piece_is_worn) {
  fixture::pretend_pictures();
  auto profile = tidy();
  profile->state.set("gear", "vest", fixture::piece("vest", "rare"));
  profile->equip_gear("jane", "vest");
  for (const char* key : {"coins", "iron"}) profile->state.set(key, 100'000);
  EXPECT_EQ(places_of(*profile), "upgrade");
  profile->state.set("gear", "vest", "potential", 0);
  EXPECT_EQ(places_of(*profile), "") << "nothing is left to upgrade it with";
}

TEST(FirstLetters, come_once_a_day_while_something_waits_and_three_at_most) {
  fixture::pretend_pictures();
  const Value content = game_data::read_all(), data = package::document("data/combat.json");
  auto profile = tidy();
  Value& state = profile->state;
  state.set("pick_axes", 86), state.set("tickets", 20), state.set("account", "talent_points", 5), state.set("crystals", 500);
  const auto next_day = [&] {
    clocks::advance(clocks::DAY);
    const bool came = first_letters::deliver(*profile, content, data);
    EXPECT_FALSE(first_letters::deliver(*profile, content, data)) << "one a day";
    EXPECT_TRUE(mail_rules::valid(state));
    return came ? state["mail"][state["mail"].size() - 1]["id"].text() : "";
  };
  EXPECT_EQ(next_day(), "") << "who has not fought yet has enough to discover";
  state.push("claimed_runs", "first");
  for (const char* id : {"camp_gems", "camp_gacha", "camp_talents", ""}) EXPECT_EQ(next_day(), id);
  state.set("mail", Value::list());
  state.set("account", "level", 3);
  EXPECT_EQ(next_day(), "") << "no newcomer any more";
}
