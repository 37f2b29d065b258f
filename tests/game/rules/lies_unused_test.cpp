// What a player is told of: only what they have, can use now and gain from.
#include <gtest/gtest.h>
#include "game/rules/collection_rules.h"
#include "game/rules/lies_unused.h"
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
    {"collection",       [](PlayerProfile& p) { p.state.set("cards", "max", "rare", 1); }},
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
