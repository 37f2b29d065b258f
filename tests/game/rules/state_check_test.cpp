// Which records may be loaded. One wrong value anywhere refuses the whole record, so that the backup is tried.
#include <gtest/gtest.h>
#include "base/json.h"
#include "stage/fixture.h"

namespace {

// The way holds one to three keys, from the outermost inwards, and the value is JSON text. Since
// accepted is false unless a row says otherwise, only the changes that are allowed need a mark.
struct Change { std::vector<const char*> way; const char* value; bool accepted = false; };  // an empty value takes the key away

// The record is taken by value, so each change starts from the sound record and not from the one
// before it.
Value changed(Value record, const Change& change) {
  const auto& w = change.way;
  const auto value = json::read(change.value);
  // Whatever json::read() gives nothing for ends up here, so a row meant to set a value must hold
  // readable JSON, or it erases the key instead.
  if (!value) {
    w.size() == 1 ? record.erase(w[0]) : w.size() == 2 ? record.erase(w[0], w[1]) : record.erase(w[0], w[1], w[2]);
  } else if (w.size() == 1) {
    record.set(w[0], *value);
  } else if (w.size() == 2) {
    record.set(w[0], w[1], *value);
  } else {
    record.set(w[0], w[1], w[2], *value);
  }
  return record;
}

void expect_each(const Value& record, const std::vector<Change>& changes) {
  // Without a sound record to start from, a refusal would say nothing about the change. A failure
  // here leaves only this helper, and the calling test goes on.
  ASSERT_TRUE(PlayerProfile::valid(record));
  for (const auto& change : changes) {
    std::string way;
    for (const char* step : change.way) way += std::string(step) + " ";
    EXPECT_EQ(PlayerProfile::valid(changed(record, change)), change.accepted) << way << change.value;
  }
}

}  // namespace

TEST(StateCheck, a_complete_record_is_refused_for_any_wrong_value) {
  auto profile = fixture::player();
  fixture::give_gear(profile->state, 6);
  // With g0 worn as gloves, the record passes with a piece in use. The rows below can then put the
  // same piece in the wrong place.
  profile->state.set("gear_equipped", "shared", "gloves", "g0");
  // Many rows come in pairs on both sides of a limit: 5 and 6 for a cleared stage, 20 and 21 for
  // an enhancement. Coins may be 10.5 but tickets may not, while 10.0 passes as a whole number. An
  // absent weekly is accepted, an empty one is not.
  expect_each(profile->state, {
    {{"schema_version"}, "12.0", true}, {{"schema_version"}, "13"}, {{"schema_version"}, "0"}, {{"schema_version"}, ""}, {{"schema_version"}, "\"12\""},
    {{"coins"}, "10.5", true}, {{"coins"}, "-1"}, {{"coins"}, "1e300"}, {{"coins"}, "\"5\""}, {{"tickets"}, "10.5"}, {{"tickets"}, "10.0", true},
    {{"cleared", "stage_01"}, "5", true}, {{"cleared", "stage_01"}, "6"},
    {{"cards", "jane", "rare"}, "2.5"}, {{"cards", "jane", "golden"}, "1"}, {{"cards", "jane"}, "3"},
    {{"enhancement", "jane"}, "20", true}, {{"enhancement", "jane"}, "21"},
    {{"daily"}, "{}", true}, {{"daily", "draws"}, ""}, {{"weekly"}, "", true}, {{"weekly"}, "{}"}, {{"season_pass"}, "{}"}, {{"farm"}, "{}"},
    {{"gear_equipped", "shared", "hat"}, "\"g0\""},      // a glove on the head
    {{"gear_equipped", "shared", "boots"}, "\"gone\""},
    {{"gear_equipped", "jane"}, "{}"}, {{"gear_equipped"}, "{}"}, {{"shared_loadout"}, "false"},
    {{"gear", "g1", "common_options"}, ""}, {{"gear", "g1"}, "{}"},
    {{"boss_wins", "stage_01"}, "5"}, {{"materials", "x"}, "-1"}, {{"iron"}, "true"},
    {{"collections"}, "[\"jane_rare\"]", true}, {{"collections"}, "[\"jane_rare\", \"jane_rare\"]"}, {{"collections"}, "[\"nobody_rare\"]"},
    {{"item_inventory", "mithril"}, "1.5"}, {{"item_inventory", "no such thing"}, "1"},
    {{"mail"}, "[{}]"}, {{"gear_preset"}, "1"},
    {{"display_name"}, "\"\""}, {{"display_name"}, "\"Nong\"", true}, {{"player_frame"}, "\"gold\""},
    {{"player_portrait"}, R"({"hero": "jane", "tier": "ur"})", true}, {{"player_portrait"}, R"({"hero": "max", "tier": "ur"})"},
    {{"fusion_pending"}, R"([{"success": false, "guaranteed": false, "mode": "cards", "source_tier": "rare", "tier_id": "rare", "points": 1, "limit": 9}])", true},
    {{"fusion_pending"}, R"([{"success": true, "guaranteed": false, "mode": "cards", "source_tier": "rare", "tier_id": "sr", "points": 1, "limit": 9}])"},
    {{"fusion_pending"}, R"([{"success": false, "guaranteed": false, "mode": "cards", "source_tier": "ur", "tier_id": "ur", "points": 1, "limit": 9}])"},
  });
  EXPECT_FALSE(PlayerProfile::valid(Value()));
  EXPECT_FALSE(PlayerProfile::valid(list_of(profile->state)));
}

TEST(StateCheck, a_record_answers_for_the_rules_of_its_own_version) {
  Value seven = PlayerProfile::fresh();
  // A loadout for jane, an unshared loadout and an unknown collection pass here, though the newest
  // rules above refuse them.
  expect_each(seven, {
    {{"owned_heroes"}, "[\"jane\", \"max\"]"},  // owning a hero meant holding one of its cards
    {{"gear_equipped", "jane"}, "{}", true},
    {{"shared_loadout"}, "false", true},
    {{"collections"}, "[\"unknown\"]", true},
    {{"schema_version"}, "8"},                 // the same record says less than a newer game needs
  });
  Value one = seven;
  one.set("schema_version", 1);
  // Only the number was lowered, so the later fields are still there. They may now be missing, but
  // items must exist and claimed_runs must not be a dict.
  expect_each(one, {{{"tickets"}, "", true}, {{"gear"}, "", true}, {{"cards"}, "", true}, {{"items"}, ""}, {{"claimed_runs"}, "{}"}});
}
