// The collection book, monster cards, boss parts and guild skills: bonuses for every hero.
#include <gtest/gtest.h>
#include "base/json.h"
#include "base/locale.h"
#include "game/rules/boss_parts.h"
#include "game/rules/collection_rules.h"
#include "game/rules/guild_talents.h"
#include "game/rules/monster_cards.h"
#include "game/rules/ultimate_talents.h"
#include "stage/fixture.h"

namespace {

// Flat and percent values of a stat are kept apart, and 0 means that no entry matched.
double sum(const Modifiers& all, Stat stat, Modifier::Operation operation) {
  double found = 0;
  for (const auto& entry : all) if (entry.stat == stat && entry.operation == operation) found += entry.value;
  return found;
}

// stage_02 stands first, and big_rat and worm have neither a name nor a role here, so order, names
// and stats have to be worked out. A normal monster's card drops with 0.01 + 0.004 + 0.001 =
// 0.015, a boss's with 0.1, and the second stage multiplies by 1.5.
void pretend_monsters() {
  package::pretend("data/monster_sets.json", json::read_object(R"({"_approach": {}, "stage_02": {"normal": [{"id": "big_rat"}]},
    "stage_01": {"normal": [{"id": "bat", "role": "ranged"}], "boss": {"id": "worm"}}})"));
  package::pretend("data/monster_cards.json", json::read_object(R"({"names": {"bat": {"name": "Night Bat", "short": "Bat"}},
    "endless": {"drop_chance": {"normal": {"sr": 0.01, "ssr": 0.004, "ur": 0.001}, "boss": {"common": 0.1}}, "stage_drop_boost": [1, 1.5]},
    "collection": {"damage_vs_monster": {"common": 0.01, "uncommon": 0.02, "rare": 0.05, "sr": 0.1, "ssr": 0.125, "ur": 0.2}, "slot_flat": {"common": 4, "rare": 12},
      "role_stat": {"ranged": "dex", "melee": "str"}, "milestones": [{"tiers": 2, "attribute_percent": 0.1, "damage_increase": 0.01}, {"tiers": 3, "attribute_percent": 0.5}]}})"));
}

}  // namespace

TEST(Collection, a_registered_entry_stays_for_good) {
  auto profile = fixture::player();
  auto& state = profile->state;
  const std::string material = package::document("data/bosses.json")[0]["material"].text();
  state.set("materials", material, 1);
  state.push("card_history", "max_sr");  // held once, and spent since
  EXPECT_TRUE(collection_rules::register_entry(*profile, "max_sr"));
  EXPECT_FALSE(collection_rules::register_entry(*profile, "max_sr"));
  EXPECT_FALSE(collection_rules::register_entry(*profile, "max_ur"));
  EXPECT_FALSE(collection_rules::register_entry(*profile, "no such entry"));
  EXPECT_TRUE(collection_rules::register_all(*profile, "Materials"));
  EXPECT_FALSE(collection_rules::register_all(*profile, "Materials"));
  // Registering a material uses it up, and the second register_all above found nothing more to
  // register.
  EXPECT_EQ(state["materials"][material].whole(), 0);
  EXPECT_EQ(state["collections"], list_of("max_sr", "material_" + material));
  EXPECT_GT(sum(collection_rules::modifiers(state), Stat::ATK, Modifier::PERCENT), 0);
  // The lock alone causes this refusal: the same call goes through once it is off.
  profile->loadout_locked = true;
  EXPECT_FALSE(collection_rules::register_all(*profile, "Cards"));
  profile->loadout_locked = false;
  EXPECT_TRUE(collection_rules::register_all(*profile, "Cards"));
  EXPECT_TRUE(PlayerProfile::valid(state));
}

TEST(Collection, milestones_and_combat_bonuses_count_registered_tiers) {
  package::pretend("data/collection_sets.json", json::read_object(R"({
    "milestones": [{"count": 2, "modifiers": [{"stat": "crit", "operation": "flat", "value": 0.01}]}],
    "hero_milestones": {"max": [{"count": 1, "modifiers": [{"stat": "crit", "operation": "flat", "value": 0.5}]}]},
    "hero_combat_bonuses": {"max": {"kind": "projectiles", "thresholds": [2, 4], "values": [1, 3], "damage_bonus": 0.1}, "saki": {"kind": "autospell", "thresholds": [1], "values": [0.2]}},
    "ar_pro": {"unlock_count": 4, "upgrade_count": 6, "chance": 0.3, "full_chance": 0.6, "ricochet": 2, "ricochet_damage": 0.155}})"));
  Value state = json::read_object(R"({"collections": ["max_common", "max_rare", "saki_ur", "jane_common", "jane_uncommon", "jane_rare"]})");
  // max has its own milestones, which take the place of the general ones and give 0.5, not 0.5 +
  // 0.01. The three entries of jane reach the general count of 2 and add 0.01.
  const double before = sum(collection_rules::modifiers(state), Stat::CRIT, Modifier::FLAT);
  EXPECT_NEAR(before, 0.51, 1e-12);  // max once, jane once, saki has too few
  // Two max entries reach the threshold of 2 but not that of 4, so the first value, 1, applies.
  EXPECT_EQ(collection_rules::combat_bonus(state, "max").value, 1);
  EXPECT_EQ(collection_rules::combat_bonus(state, "jane").kind, "");
  EXPECT_EQ(collection_rules::autospell_chance(state, dict_of("id", "saki", "primary_stat", "int")), 0.2);
  // The same hero with another primary stat gets nothing, however many entries are registered.
  EXPECT_EQ(collection_rules::autospell_chance(state, dict_of("id", "saki", "primary_stat", "dex")), 0);
  EXPECT_EQ(collection_rules::ar_pro_chance(state), 0);
  // jane had three entries; the fourth opens the chance of 0.3, and the sixth raises it to 0.6.
  state.push("collections", "jane_sr");
  EXPECT_EQ(collection_rules::ar_pro_chance(state), 0.3);
  state.push("collections", "jane_ssr"), state.push("collections", "jane_ur");
  EXPECT_EQ(collection_rules::ar_pro_chance(state), 0.6);
  // 0.155 is 15.5 percent and is shown rounded, as 16.
  EXPECT_EQ(collection_rules::ar_pro_description(state), "Jane Collection 6/6: unlock AR PRO\nJane only: Bounce Targets +2 / Bounce Damage +16%");

  state.set("account", "talents", "dex_ultimate_left", 1);
  const auto targets = ultimate_talents::multi_target_modifiers(state, dict_of("id", "max", "primary_stat", "dex"));
  // The collection gives one more target and 0.1 damage, the talent another target, and the two
  // are not merged.
  EXPECT_EQ(targets, (Modifiers{{Stat::MULTISHOT, Modifier::FLAT, 1},
                                {Stat::MULTISHOT_DAMAGE, Modifier::FLAT, 0.1},
                                {Stat::MULTISHOT, Modifier::FLAT, 1}}));
  EXPECT_EQ(sum(ultimate_talents::multi_target_modifiers(state, dict_of("id", "jane", "primary_stat", "int")), Stat::RICOCHET, Modifier::FLAT), 2);
}

TEST(MonsterCards, the_highest_registered_tier_counts_and_milestones_add_up) {
  pretend_monsters();
  // The stages are put in order, so bat of stage_01 comes first and big_rat of stage_02 last. A
  // name missing from the table is made from the id.
  EXPECT_EQ(monster_cards::catalog().size(), 3u);
  EXPECT_EQ(monster_cards::catalog()[0]["name"].text(), "Night Bat");
  EXPECT_EQ(monster_cards::catalog()[2]["short_name"].text(), "Big Rat");
  const Value state = json::read_object(R"({"collections": ["monster_bat_common", "monster_bat_rare", "monster_worm_common"]})");
  EXPECT_EQ(monster_cards::registered_tier(state, "bat"), "rare");
  EXPECT_EQ(monster_cards::registered_count(state, "bat"), 2);
  EXPECT_EQ(monster_cards::damage_bonuses(state), json::read_object(R"({"bat": 0.05, "worm": 0.01})"));
  // Only the highest tier of a card counts, so bat, rare and ranged, gives 12 dex and not 4 + 12.
  // The boss worm turns its 4 into 2 for each attribute, which makes dex 14. The two tiers of bat
  // reach the first milestone, 10 percent dex and 0.01 damage, but not the one for three.
  EXPECT_EQ(monster_cards::modifiers(state), (Modifiers{
    {Stat::STR, Modifier::FLAT, 2}, {Stat::DEX, Modifier::FLAT, 14}, {Stat::DEX, Modifier::PERCENT, 0.1}, {Stat::INT, Modifier::FLAT, 2}, {Stat::DAMAGE_INCREASE, Modifier::FLAT, 0.01}}));
  EXPECT_EQ(monster_cards::entry_label("worm", "C"), "STR/DEX/INT +2  /  Damage vs this monster +1%");
  // A common slot is worth 4 and is doubled here. A normal monster without a role gets the melee
  // stat.
  EXPECT_EQ(monster_cards::slot_text("big_rat", "common"), "STR +8");  // the second stage
  EXPECT_EQ(monster_cards::percent_text(0.125), "12.5");
}

TEST(MonsterCards, drop_rarely_and_are_counted_by_id_or_letter) {
  pretend_monsters();
  Random random(5);
  int normal = 0, boss = 0;
  for (int i = 0; i < 20'000; i++)
    normal += !monster_cards::roll_drop(false, random, "bat").empty(), boss += !monster_cards::roll_drop(true, random, "big_rat").empty();
  // 20,000 x 0.015 = 300, and for the boss 20,000 x 0.1 x 1.5 = 3000. The margins are more than
  // three standard deviations wide.
  EXPECT_NEAR(normal, 300, 60);
  EXPECT_NEAR(boss, 3000, 200);  // its stage gives half more

  auto profile = fixture::player();
  // Amounts of 0 and 1001 are refused for a card that is otherwise accepted below.
  for (int64_t amount : {0, 1001}) EXPECT_FALSE(monster_cards::grant(*profile, "bat", "R", amount).flag());
  EXPECT_FALSE(monster_cards::grant(*profile, "cat", "R").flag());
  EXPECT_TRUE(monster_cards::grant(*profile, "bat", "R", 2).flag());
  EXPECT_EQ(monster_cards::count(profile->state, "bat", "rare"), 2);
  // Taking three from two stops at 0, and the card still counts as discovered.
  monster_cards::add(profile->state, "bat", "rare", -3);
  EXPECT_EQ(monster_cards::count(profile->state, "bat", "R"), 0);
  EXPECT_TRUE(monster_cards::discovered(profile->state, "bat", "rare"));

  operations::ServerSide server;  // a server looks whether the card could have dropped
  auto sent = [&](const char* id, const char* tier, int count) {
    // Cleared first, so that a refusal read afterwards belongs to this call.
    server.refusal.clear();
    return operations::run(*profile, Value(), random, "monster_cards.grant", list_of(id, tier, count), &server).flag();
  };
  EXPECT_FALSE(sent("bat", "SR", 1));
  EXPECT_EQ(server.refusal, "Monster cards drop in Endless after a win on that stage");
  profile->state.set("cleared", "stage_01", 1);
  EXPECT_TRUE(sent("bat", "SR", 1));
  // The server accepts one card at a time; bat is a normal monster, whose table has no common
  // drop; and cat is in no stage.
  for (auto [id, tier, count] : {std::tuple("bat", "SR", 2), {"bat", "C", 1}, {"cat", "SR", 1}}) {
    EXPECT_FALSE(sent(id, tier, count)) << id << tier << count;
    EXPECT_EQ(server.refusal, "Invalid card drop");
  }
  // With 2000 on the server's count, even the card that passed before is refused.
  server.monster_cards = 2000;
  EXPECT_FALSE(sent("bat", "SR", 1));
  EXPECT_EQ(server.refusal, "Daily card drop limit reached");
}

TEST(BossParts, every_reached_step_of_a_set_counts) {
  const std::string boss = boss_parts::boss_ids()[0];
  const Value kinds = boss_parts::parts(), sets = boss_parts::config()["bosses"][boss]["sets"];
  Value state = Value::dict();
  EXPECT_TRUE(boss_parts::modifiers(state).empty());
  // Three copies are one piece of the set, and the two beyond the first may be sold. An unknown
  // part or boss adds nothing.
  boss_parts::add(state, boss, kinds[0].text(), 3);
  boss_parts::add(state, boss, "no such part", 3);
  boss_parts::add(state, "nobody", kinds[0].text(), 3);
  EXPECT_EQ(boss_parts::pieces(state, boss), 1);
  EXPECT_EQ(boss_parts::sellable(state, boss, kinds[0].text()), 2);
  for (const auto& part : kinds.items()) boss_parts::add(state, boss, part.text());
  // One of each kind is held now, so the steps of all sets are reached and all their modifiers are
  // expected.
  size_t expected = 0;
  for (const auto& set : sets.items()) expected += set["modifiers"].size();
  EXPECT_EQ(boss_parts::modifiers(state).size(), expected);
  EXPECT_EQ(boss_parts::stage_of_boss(boss), "stage_01");
  EXPECT_EQ(boss_parts::boss_name("iron_cat"), "Iron Cat");
  // A boss and part without a picture of their own get the lock.
  EXPECT_EQ(boss_parts::icon_path("iron_cat", "tail"), "assets/ui/imagegen_v0769/base/lock.png");
}

TEST(GuildSkills, the_active_one_of_each_row_counts) {
  package::pretend("data/guild_talents.json",
                   *json::read(R"([{"id": "aim", "row": 1, "stat": "crit", "operation": "flat", "value": 0.01, "name": "Aim"},
    {"id": "arms", "row": 1, "stat": "atk", "operation": "percent", "value": 0.01}, {"id": "wall", "row": 2, "stat": "def", "operation": "flat", "value": 10}])"));
  auto profile = fixture::player();
  guild_talents::apply(
      *profile,
      json::read_object(R"({"level": 4, "talents": {"aim": 12, "arms": 9, "wall": -2}, "active_buffs": {"1": "aim", "2": "wall"}})"));
  EXPECT_EQ(profile->guild_level, 4);
  // aim stands at 12 but counts as 10, which gives 10 x 0.01. arms is not the active one in its
  // row, and wall is active with -2, which gives nothing, so one bonus is left.
  ASSERT_EQ(profile->guild_bonuses.size(), 1u);
  EXPECT_NEAR(profile->guild_bonuses[0].value, 0.1, 1e-12);
  // An empty value clears both the level and the bonuses, so nothing from the call before stays on
  // the profile.
  guild_talents::apply(*profile, Value());
  EXPECT_EQ(profile->guild_level, 0);
  EXPECT_TRUE(profile->guild_bonuses.empty());
  EXPECT_EQ(guild_talents::title("aim"), "Aim");
}
