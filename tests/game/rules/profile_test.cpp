// Cards, draws, worn gear, stages: what the profile answers from its record.
#include <gtest/gtest.h>
#include "base/clocks.h"
#include "base/json.h"
#include "game/rules/profile_slots.h"
#include "stage/fixture.h"

namespace {

// Asks a player profile what it works out from its record: cards held and free to spend, open
// stages, hero stats and worn gear. Tests write the few entries they need straight into state,
// then compare the answer or the state before and after the call. Draws and gear changes are tried
// both when allowed and when refused. The last test writes profile slots to disk and reads them
// back through new objects.
Value content() { static const Value all = game_data::read_all(); return all; }

// The weights in tiers have to add up to total, or the draw is refused.
Value draw_config(const char* tiers, int total = 100) {
  return dict_of("ticket_cost_per_draw", 2, "hero_ids", list_of("max", "kenny"), "tiers", *json::read(tiers), "roll_total", total);
}

}  // namespace

TEST(Draws, spend_tickets_and_count_for_the_day_and_the_week) {
  auto profile = fixture::player();
  const Value config = draw_config(R"([{"id": "common", "weight": 0}, {"id": "uncommon", "weight": 70}, {"id": "ssr", "weight": 30}])");
  Random random(5);
  profile->state.set("tickets", 20);
  clocks::advance(clocks::DAY);
  const Value drawn = profile->draw_cards(content(), config, 10, random);
  ASSERT_EQ(drawn.size(), 10u);
  EXPECT_EQ(profile->state["tickets"].whole(), 0);
  EXPECT_EQ(profile->state["daily"]["draws"].whole(), 10);
  EXPECT_EQ(profile->state["weekly"]["draws"].whole(), 10);

  int64_t held = 0, waiting = 0;
  for (const auto& card : drawn.items()) {
    EXPECT_NE(card["tier_id"].text(), "common");
    // An ssr card is not added to the hero's cards at once: it gets a receipt and waits in
    // card_receipts. Held and waiting cards together make the ten.
    EXPECT_EQ(card.has("receipt_id"), card["tier_id"].text() == "ssr");
    waiting += card.has("receipt_id");
  }
  for (const char* hero : {"max", "kenny"}) held += profile->card_count(hero, "uncommon") + profile->card_count(hero, "ssr");
  EXPECT_EQ(held, 10 - waiting);
  EXPECT_EQ(int64_t(profile->state["card_receipts"].size()), waiting);
  // Makes sure seed 5 rolls at least one ssr; without one the receipt checks would prove nothing.
  EXPECT_GT(waiting, 0);
}

TEST(Draws, a_refusal_changes_nothing) {
  const char* GOOD = R"([{"id": "uncommon", "weight": 70}, {"id": "rare", "weight": 30}])";
  struct Case { Value config; int count; int tickets; const char* why; };
  Value unknown_hero = draw_config(GOOD);
  unknown_hero.push("hero_ids", "nobody");
  // Ten cards cost 20 tickets, so 19 is one short. The empty tier list comes with total 0, so its
  // sum matches and it has to be refused for being empty.
  const Case CASES[] = {
    {draw_config(GOOD), 10, 19, "one ticket short"},
    {draw_config(GOOD), 0, 99, "no card"},
    {draw_config(GOOD), 11, 99, "too many cards"},
    {draw_config(GOOD, 99), 1, 99, "weights that do not sum up"},
    {draw_config(R"([{"id": "golden", "weight": 100}])"), 1, 99, "unknown tier"},
    {draw_config("[]", 0), 1, 99, "no tiers"},
    {unknown_hero, 1, 99, "unknown hero"},
  };
  for (const auto& c : CASES) {
    auto profile = fixture::player();
    profile->state.set("tickets", c.tickets);
    const Value before = profile->state;
    Random random(1);
    // The dice are compared too: a refusal has to come before the first roll, or it would change
    // what the next draw gives.
    const auto dice = random.state();
    EXPECT_TRUE(profile->draw_cards(content(), c.config, c.count, random).empty()) << c.why;
    EXPECT_EQ(profile->state, before) << c.why;
    EXPECT_EQ(random.state(), dice) << c.why;
  }
}

TEST(Heroes, keep_one_card_of_the_tier_they_play_at) {
  auto profile = fixture::player();
  profile->state.set("cards", "max", json::read_object(R"({"rare": 1, "common": 2})"));
  EXPECT_EQ(profile->current_card_tier("max"), "rare");
  // The tier played at is the best one held, and one card of it is kept back: 1 - 1 = 0 rare,
  // while both common cards are free.
  EXPECT_EQ(profile->spendable_card_count("max", "rare"), 0);
  EXPECT_EQ(profile->spendable_card_count("max", "common"), 2);
  EXPECT_EQ(profile->current_card_tier("nobody"), "common");
}

TEST(Heroes, stages_open_one_after_the_other) {
  auto profile = fixture::player();
  EXPECT_TRUE(profile->floor_unlocked("stage_01", 1));
  EXPECT_FALSE(profile->floor_unlocked("stage_01", 2));
  EXPECT_FALSE(profile->floor_unlocked("stage_02", 1));
  // cleared holds the highest floor won in a stage, and the one after it is open: 2 in stage_02
  // opens floor 3 but not 4. stage_01 ends at floor 5, so no sixth opens.
  profile->state.set("cleared", json::read_object(R"({"stage_01": 5, "stage_02": 2})"));
  EXPECT_TRUE(profile->floor_unlocked("stage_01", 5));
  EXPECT_FALSE(profile->floor_unlocked("stage_01", 6));
  EXPECT_TRUE(profile->floor_unlocked("stage_02", 3));
  EXPECT_FALSE(profile->floor_unlocked("stage_02", 4));
  EXPECT_FALSE(profile->floor_unlocked("stage_02", 0));
}

TEST(Heroes, stats_come_from_the_card_its_level_and_the_whole_account) {
  auto profile = fixture::player();
  const Stats bare = profile->card_only_stats(content(), "jane", "uncommon", 0);
  const Stats level_ten = profile->card_only_stats(content(), "jane", "uncommon", 10);
  EXPECT_NEAR(level_ten[Stat::DEF], bare[Stat::DEF] * 1.125, 1e-9);
  EXPECT_EQ(profile->hero_combat_stats(content(), "jane"), bare);  // a new account adds nothing

  profile->guild_bonuses = {{Stat::DEX, Modifier::PERCENT, 0.1}};
  profile->state.set("gems", list_of("emerald:rare"));
  profile->state.set("enhancement", "jane", 10);
  const Stats grown = profile->hero_combat_stats(content(), "jane");
  const double base = level_ten[Stat::DEX];
  // Flat bonuses come before percentages: the emerald adds 30, then the guild's 10 percent is
  // taken of the sum. A base of 100 would give 143, not 140.
  EXPECT_NEAR(grown[Stat::DEX], (base + 30) * 1.1, 1e-9);
  // With no level given, the enhancement of 10 in the record is used, but gems and guild stay out.
  EXPECT_EQ(profile->card_only_stats(content(), "jane", "uncommon")[Stat::DEX], base);
  EXPECT_FALSE(profile->hero_combat_stats(content(), "nobody").has(Stat::MAX_HP));
}

TEST(WornGear, is_shared_by_all_heroes) {
  auto profile = fixture::player();
  fixture::give_gear(profile->state, 12);
  const std::string slot = profile->state["gear"]["g5"]["slot"].text();
  EXPECT_TRUE(profile->equip_gear("jane", "g5"));
  // g5 and g11 go in the same slot, so the second replaces the first.
  EXPECT_TRUE(profile->equip_gear("jane", "g11"));  // the other pair of boots stays in the stash
  EXPECT_EQ(profile->shared_gear(), dict_of(slot, "g11"));
  EXPECT_TRUE(profile->state["gear"].has("g5"));
  // Shared gear still asks which hero is dressing: jane may change it here, max may not.
  EXPECT_FALSE(profile->equip_gear("max", "g1"));
  EXPECT_FALSE(profile->equip_gear("jane", "gone"));
  profile->loadout_locked = true;
  EXPECT_FALSE(profile->equip_gear("jane", "g1"));
  EXPECT_FALSE(profile->unequip_gear("jane", slot));
  profile->loadout_locked = false;
  EXPECT_TRUE(profile->unequip_gear("jane", slot));
  EXPECT_FALSE(profile->unequip_gear("jane", slot));
}

TEST(WornGear, a_preview_says_what_wearing_it_gives) {
  auto profile = fixture::player();
  fixture::give_gear(profile->state, 12, "ur");
  for (const char* uid : {"g0", "g1", "g2"}) ASSERT_TRUE(profile->equip_gear("jane", uid));
  const Stats now = profile->hero_combat_stats(content(), "jane");
  EXPECT_EQ(profile->preview_gear_stats(content(), "jane", "gone"), now);
  EXPECT_EQ(profile->preview_gear_stats(content(), "jane", "g2"), now);
  for (const char* uid : {"g8", "g5"}) {  // another shirt, and boots where there were none
    const Stats promised = profile->preview_gear_stats(content(), "jane", uid);
    EXPECT_FALSE(promised == now);
    ASSERT_TRUE(profile->equip_gear("jane", uid));
    EXPECT_EQ(profile->hero_combat_stats(content(), "jane"), promised);
    // Puts the starting loadout back, so the second round also differs from now by one piece. In
    // the first round no boots are worn and the second call does nothing.
    profile->equip_gear("jane", "g2");
    profile->unequip_gear("jane", "boots");
  }
}

TEST(WornGear, what_each_hero_wore_becomes_one_loadout) {
  auto profile = make<PlayerProfile>();
  auto& state = profile->state;
  state.set("gear", dict_of("hat_a", fixture::piece("hat"), "hat_b", fixture::piece("hat"), "boots", fixture::piece("boots")));
  // Two hats compete for one shared slot: jane's stays, though max comes first in the text. The
  // boots of max fill a slot jane left empty.
  state.set("gear_equipped", json::read_object(R"({"max": {"hat": "hat_b", "boots": "boots"}, "jane": {"hat": "hat_a"}})"));
  state.set("gear_migrated", true);
  EXPECT_TRUE(profile->ensure_gear(content()));
  EXPECT_EQ(state["gear_equipped"], json::read_object(R"({"shared": {"hat": "hat_a", "boots": "boots"}})"));
  const Value after = state;
  // Converting a record that is already converted must change nothing.
  EXPECT_TRUE(profile->ensure_gear(content()));
  EXPECT_TRUE(state.same_as(after));
}

TEST(ProfileSlots, keep_test_players_apart) {
  ProfileSlots slots;
  slots.load_index();
  EXPECT_EQ(slots.slots, dict_of("main", "Original profile"));
  // Spaces at the ends go first, then the name is cut to 24 characters.
  const std::string id = slots.create_slot("  A name that is much longer than it may be  ");
  ASSERT_NE(id, "");
  EXPECT_EQ(slots.slots[id].text(), "A name that is much long");
  clocks::advance(1);
  const std::string nameless = slots.create_slot("   ");
  // A blank name is replaced by a numbered one; this is the second slot made.
  EXPECT_EQ(slots.slots[nameless].text(), "Test 2");
  EXPECT_FALSE(slots.activate("test_nobody", true));
  EXPECT_TRUE(slots.activate(id, true));

  // A new object knows only what is on disk, so this proves that the names and the active slot
  // were saved.
  ProfileSlots again;
  again.load_index();
  EXPECT_EQ(again.active, id);
  EXPECT_EQ(again.slots, slots.slots);
  auto profile = make<PlayerProfile>();
  profile->path = again.save_path(id);
  profile->persistent = true;
  ASSERT_TRUE(profile->load_profile());
  EXPECT_EQ(profile->state["coins"].whole(), 50'000);
  EXPECT_EQ(profile->state["tickets"].whole(), 50'000);

  slots.slots.set("../../etc", "outside");  // an id becomes a file name
  slots.active = "../../etc";
  // Saving keeps the id as it is, so it is loading that drops it and goes back to main.
  ASSERT_TRUE(slots.save_index());
  ProfileSlots safe;
  safe.load_index();
  EXPECT_EQ(safe.active, "main");
  EXPECT_FALSE(safe.slots.has("../../etc"));
}
