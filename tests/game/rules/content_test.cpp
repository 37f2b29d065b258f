// The catalogue: what the shipped content must be, and what is said of content that is not.
#include <gtest/gtest.h>
#include "base/json.h"
#include "base/package.h"
#include "game/rules/game_data.h"
#include "game/rules/skill_balance.h"
#include "game/rules/skill_description.h"
#include "stage/fixture.h"

namespace {

Value skill(const char* effect, const char* id = "some_skill") { return dict_of("id", id, "kind", "active", "effect", json::read_object(effect)); }
bool says(const Value& lines, std::string_view words) {
  for (const auto& line : lines.items()) if (line.text() == words) return true;
  return false;
}

// The core documents with one of them changed.
template <class... Way> Value with(const char* document, Way&&... way_then_value) {
  Value changed = package::document(std::string("data/core/") + document + ".json");
  changed.set(std::forward<Way>(way_then_value)...);
  package::pretend(std::string("data/core/") + document + ".json", changed);
  return game_data::read_all();
}

}  // namespace

TEST(Content, the_shipped_documents_fit_together) {
  fixture::pretend_pictures();
  const Value content = game_data::read_all();
  EXPECT_TRUE(content["ok"].flag()) << json::write(content["errors"], json::Layout::BLANKS);
  EXPECT_EQ(content["heroes"].size(), content["documents"]["heroes"]["heroes"].size());
  EXPECT_EQ(content["stages"].size(), 5u);
  EXPECT_EQ(content["heroes"].name_at(0), content["documents"]["heroes"]["heroes"][0]["id"].text());
}

TEST(Content, every_mistake_is_named) {
  fixture::pretend_pictures();
  const Value hero = package::document("data/core/heroes.json")["heroes"][0], tier = package::document("data/core/card_tiers.json")["tiers"][5];
  const Value floor = package::document("data/core/stages.json")["difficulty_floors"][3];
  const std::string id = hero["id"].text();
  struct Case { const char* document; Value changed; std::string error; };
  auto changed = [](const char* name, auto&&... way_then_value) {
    Value document = package::document(std::string("data/core/") + name + ".json");
    document.set(way_then_value...);
    return document;
  };
  Value twin = hero;
  twin.set("id", " " + id + " ");
  const Case CASES[] = {
    {"heroes", changed("heroes", "active_hero_id", "nobody"), "active_hero_id 'nobody' does not reference a hero"},
    {"heroes", changed("heroes", "heroes", 0, "weapon_id", "spoon"), "Hero " + id + " references an unknown weapon"},
    {"heroes", changed("heroes", "heroes", 0, "assets", "field", "nowhere.png"), "Hero " + id + " is missing required field asset"},
    {"heroes", changed("heroes", "heroes", 0, "assets", "portrait", ""), "Hero " + id + " is missing required portrait asset"},
    {"heroes", changed("heroes", "heroes", 0, "skill_tier_effects", "sr", hero["skill_slots"][0].text(), "atk", 0), "Hero " + id + " has an invalid sr atk skill upgrade"},
    {"heroes", changed("heroes", "heroes", 1, twin), "Duplicate hero id: " + id},
    {"heroes", changed("heroes", "schema_version", 2), "Unsupported schema_version in data/core/heroes.json"},
    {"skills", Value("no object"), "Invalid JSON object: data/core/skills.json"},
    {"card_tiers", changed("card_tiers", "tiers", 2, tier), "Card tiers must be ordered common, uncommon, rare, sr, ssr, ur"},
    {"card_tiers", changed("card_tiers", "tiers", 5, "gold_to_next", 3), "UR must be the terminal card tier"},
    {"card_tiers", changed("card_tiers", "tiers", 0, "copies_to_next", 1), "Card tier common needs a valid upgrade recipe"},
    {"stages", changed("stages", "difficulty_floors", 4, floor), "Difficulty floor ids must be 1 through 5"},
    {"stages", changed("stages", "stages", 0, "map_id", ""), "Enabled stage stage_01 has no map_id"},
    {"weapons", changed("weapons", "categories", 0, "id", "sling"), "Missing weapon category: assault_rifle"},
    {"weapons", changed("weapons", "weapons", Value("none")), "Weapon collection must be an array"},
  };
  for (const auto& c : CASES) {
    const std::string path = std::string("data/core/") + c.document + ".json";
    const Value before = package::document(path);
    package::pretend(path, c.changed);
    const Value content = game_data::read_all();
    EXPECT_FALSE(content["ok"].flag());
    EXPECT_TRUE(says(content["errors"], c.error)) << c.error << "\n" << json::write(content["errors"]);
    package::pretend(path, before);
  }
}

TEST(Content, missing_showcase_pictures_only_warn) {
  fixture::pretend_pictures();
  with("heroes", "heroes", 0, "assets", "card", "");
  const Value content = with("heroes", "heroes", 0, "assets", "full_body", Value::list());
  EXPECT_TRUE(content["ok"].flag());
  EXPECT_EQ(content["warnings"].size(), 2u);
}

TEST(Skills, grow_with_the_cards_tier) {
  package::pretend("data/skill_balance_v0821.json", json::read_object(R"({
    "tuned": {"remove": ["radius"], "fixed": {"shots": 3}, "values": {"chance": [1, 2, 3, 4, 5, 6]}, "cooldown": [10, 11, 12, 13, 14, 15]}})"));
  struct Case { const char* effect; const char* tier; const char* key; double value; };
  const Case CASES[] = {
    {R"({"type": "stat_modifier", "value": 0.2})", "common", "value", 0.14},
    {R"({"type": "stat_modifier", "value": 0.2})", "ur", "value", 0.26},
    {R"({"type": "x", "chance": 0.9})", "ur", "chance", 1},                                            // a share ends at 1
    {R"({"type": "x", "crit_bonus": -0.1, "duration_seconds": 4})", "common", "crit_bonus", -0.1},
    {R"({"type": "x", "crit_bonus": -0.1, "duration_seconds": 4})", "common", "duration_seconds", 2.8},  // its length is all its strength
    {R"({"type": "x", "damage_multiplier": 0, "duration_seconds": 4})", "common", "duration_seconds", 4},
    {R"({"type": "x", "multipliers": [], "duration_seconds": 4})", "ur", "duration_seconds", 4},
    {R"({"type": "precision_lock"})", "ssr", "conditional_damage_multiplier", 1.1},
    {R"({"type": "evelyn_toxin", "duration_seconds": 9})", "rare", "duration_seconds", 5},
    {R"({"type": "evelyn_toxin"})", "rare", "poison_multiplier", 0.14},
    {R"({"type": "x", "value": 1})", "", "value", 1},
  };
  for (const auto& c : CASES)
    EXPECT_NEAR(skill_balance::scaled(skill(c.effect), c.tier)["effect"][c.key].real(-1), c.value, 1e-12) << c.effect << c.tier;

  const Value tuned = skill_balance::scaled(skill(R"({"type": "x", "radius": 5, "chance": 0.5})", "tuned"), "ur");
  EXPECT_EQ(tuned["effect"], json::read_object(R"({"type": "x", "chance": 6, "shots": 3})"));
  EXPECT_EQ(tuned["cooldown_seconds"].whole(), 15);
  EXPECT_EQ(skill_balance::scaled(skill("{}", "tuned"), "no tier")["cooldown_seconds"].whole(), 10);
}

TEST(Skills, are_described_with_their_numbers) {
  package::pretend("data/localization/skill_details_en.json", json::read_object(R"({
    "templates": {"known": "[b]Fires[/b] {shots} shots, [color=#fff]{chance}%[/color] {unknown}."}, "notes": {"x": "Shoots."}})"));
  Value known = skill(R"({"type": "x", "shots": 3, "chance": 0.2, "stun_seconds": 1.5})", "known");
  known.set("cooldown_seconds", 12);
  const Stats quick(dict_of("cooldown_reduce", 0.25));
  EXPECT_EQ(skill_description::detail(known, quick), "[b]Fires[/b] 3.0 shots, 20.0% {unknown}.\nCooldown: 9.0 seconds");
  EXPECT_EQ(skill_description::with_whole_numbers("3.0 shots, 0.05 s, 2.05%, 10.0"), "3 shots, 0.05 s, 2.05%, 10");
  EXPECT_EQ(skill_description::plain_detail(known, quick), "Fires 3.0 shots, 20.0% {unknown}.\nCooldown: 9.0 seconds");
  known.set("id", "without a text");
  EXPECT_EQ(skill_description::detail(known, quick), "Shoots.\nShots 3.00 / Chance 20.00% / Stun 1.50 seconds\nCooldown: 9.00 seconds");
  known.set("kind", "passive");
  EXPECT_EQ(skill_description::detail(known), "Shoots.\nShots 3.00 / Chance 20.00% / Stun 1.50 seconds");
}
