// The garden, which grows by the clock also while the game is closed, and the food that runs eat.
#include <gtest/gtest.h>
#include "base/clocks.h"
#include "base/json.h"
#include "game/rules/farm_collection.h"
#include "game/rules/farm_rules.h"
#include "game/rules/game_clock.h"
#include "stage/fixture.h"

namespace {

void pretend_farm() {
  package::pretend("data/farm.json", json::read_object(R"({
    "crops": {"carrot": {"price": 5, "level": 1, "seconds": 90, "yield_min": 2, "yield_max": 4, "xp": 25, "sell": 3, "name": "Carrot"},
              "corn": {"price": 9, "level": 2, "seconds": 30, "yield_min": 1, "yield_max": 1, "xp": 1, "sell": 8, "name": "Corn"}},
    "foods": {"soup": {"recipe": {"carrot": 2}, "stat": "max_hp", "value": 0.05}, "stew": {"recipe": {"carrot": 1}, "stat": "max_hp", "value": 0.1},
              "feast": {"recipe": {}, "stat": "boss_damage", "value": 0.25}, "guardian_feast": {"recipe": {}}, "king_stew": {"recipe": {}}, "starlight_rice": {"recipe": {}}},
    "plot_prices": [100, 200, 300, 400, 500, 600, 700, 800, 900, 1000, 1100, 1200], "sprinkler_price": 50})"));
}

struct Garden {
  Own<PlayerProfile> profile = fixture::player();
  Value& state = profile->state;
  Random random{1};
  bool act(const char* command, const char* id = "", int index = 0, int quantity = 1) {
    return farm_rules::action(*profile, command, id, index, quantity, &random);
  }
  Value plot(int index = 0) { return farm_rules::view(state["farm"], index, clocks::unix_time()); }
};

}  // namespace

TEST(Garden, a_plant_needs_water_three_times) {
  pretend_farm();
  Garden garden;
  EXPECT_TRUE(garden.plot().empty());
  EXPECT_FALSE(garden.act("plant", "corn"));  // no seed, and the garden is too young
  ASSERT_TRUE(garden.act("plant", "carrot"));
  EXPECT_FALSE(garden.act("plant", "carrot"));
  clocks::advance(29.9);
  EXPECT_FALSE(garden.act("water"));
  EXPECT_NEAR(garden.plot()["remaining"].real(), 0.1, 1e-6);
  clocks::advance(10);
  EXPECT_TRUE(garden.plot()["waiting"].flag());
  for (int stage = 0; stage < 3; stage++, clocks::advance(30)) ASSERT_TRUE(garden.act("water")) << stage;
  EXPECT_TRUE(garden.plot()["ready"].flag());
  EXPECT_FALSE(garden.act("water"));
  EXPECT_TRUE(garden.act("harvest"));
  EXPECT_FALSE(garden.act("harvest"));
  const int64_t carrots = garden.state["farm"]["produce"]["carrot"].whole();
  EXPECT_GE(carrots, 2);
  EXPECT_LE(carrots, 4);
  EXPECT_EQ(garden.state["farm"]["seeds"]["carrot"].whole(), 11);
  EXPECT_EQ(garden.state["farm"]["xp"].whole(), 25);
  EXPECT_EQ(garden.state["farm"]["discovered"]["produce"], list_of("carrot"));
  EXPECT_TRUE(PlayerProfile::valid(garden.state));
}

TEST(Garden, the_sprinkler_waters_on_time_also_while_the_game_is_closed) {
  pretend_farm();
  Garden garden;
  garden.state.set("diamonds", 50);
  ASSERT_TRUE(garden.act("plant", "carrot"));
  clocks::advance(30);
  ASSERT_TRUE(garden.act("water"));
  clocks::advance(1000);  // it waited for a long time; one stage is credited
  ASSERT_TRUE(garden.act("sprinkler"));
  EXPECT_FALSE(garden.act("sprinkler"));
  EXPECT_EQ(garden.plot()["watered"].whole(), 2);
  EXPECT_NEAR(garden.plot()["remaining"].real(), 30, 1e-6);
  ASSERT_TRUE(garden.act("plant", "carrot", 1));
  clocks::advance(95);
  EXPECT_TRUE(garden.plot(1)["ready"].flag());
  EXPECT_TRUE(garden.act("sync"));
  EXPECT_EQ(garden.state["farm"]["plots"][1]["watered"].whole(), 3);

  clocks::advance(-3600);  // the device's clock went back: nothing is lost or given twice
  const Value farm = garden.state["farm"];
  EXPECT_TRUE(garden.act("sync"));
  EXPECT_EQ(garden.state["farm"], farm);
}

TEST(Garden, a_refusal_changes_nothing_and_keeps_the_dice) {
  pretend_farm();
  Garden garden;
  garden.state.set("coins", 199);
  garden.state.set("farm", "produce", "carrot", 3);
  ASSERT_TRUE(garden.act("sync"));
  clocks::advance(5);
  struct Case { const char* command; const char* id; int index, quantity; };
  const Case CASES[] = {
    {"unlock", "", 5, 1}, {"unlock", "", 3, 1}, {"buy_seed", "stone", 0, 1}, {"buy_seed", "corn", 0, 1}, {"buy_seed", "carrot", 0, 40}, {"sell", "carrot", 0, 4}, {"cook", "soup", 0, 2},
    {"cook", "carrot", 0, 1}, {"equip_food", "soup", 0, 1}, {"equip_food", "", 3, 1}, {"plant", "carrot", 4, 1}, {"sprinkler", "", 0, 1}, {"dance", "", 0, 1},
    {"sync", "", 0, 0}, {"sync", "", 0, 1001}, {"sync", "", -1, 1}, {"sync", "", 16, 1},
  };
  const Value before = garden.state;
  const uint64_t dice = garden.random.state();
  for (const auto& c : CASES) {
    EXPECT_FALSE(garden.act(c.command, c.id, c.index, c.quantity)) << c.command << c.id;
    EXPECT_EQ(garden.state, before) << c.command;
    EXPECT_EQ(garden.random.state(), dice) << c.command;
  }
  EXPECT_TRUE(garden.act("unlock", "", 4));
  EXPECT_TRUE(garden.act("sell", "carrot", 0, 3));
  EXPECT_EQ(garden.state["coins"].whole(), 108);
  garden.state.set("coins", state_rules::MOST - 2), garden.state.set("farm", "produce", "carrot", 1);
  EXPECT_FALSE(garden.act("sell", "carrot"));
}

TEST(Food, is_eaten_once_for_each_run) {
  pretend_farm();
  Garden garden;
  garden.state.set("farm", "produce", "carrot", 30);
  ASSERT_TRUE(garden.act("cook", "soup", 0, 5));
  ASSERT_TRUE(garden.act("cook", "stew", 0, 1));
  EXPECT_EQ(garden.state["farm"]["produce"]["carrot"].whole(), 19);
  ASSERT_TRUE(garden.act("equip_food", "soup", 0));
  ASSERT_TRUE(garden.act("equip_food", "soup", 1));  // it feeds the run already
  ASSERT_TRUE(garden.act("equip_food", "stew", 1));
  EXPECT_EQ(garden.state["farm"]["food_slots"], list_of("soup", "stew", ""));
  const Value eaten = farm_rules::consume(*garden.profile);
  EXPECT_EQ(eaten, dict_of("ok", true, "foods", list_of("soup", "stew")));
  EXPECT_EQ(garden.state["farm"]["food_slots"], list_of("soup", "", ""));
  EXPECT_EQ(garden.state["farm"]["foods"]["soup"].whole(), 4);
  const auto bonuses = farm_rules::modifiers(list_of("soup", "soup", "stew", "feast", "stone"));
  ASSERT_EQ(bonuses.size(), 2u);
  EXPECT_NEAR(bonuses[0].value, 0.15, 1e-12);
  EXPECT_EQ(bonuses[1], (Modifier{Stat::BOSS_DAMAGE, Modifier::FLAT, 0.25}));
  garden.profile->loadout_locked = true;
  EXPECT_FALSE(farm_rules::consume(*garden.profile)["ok"].flag());
}

TEST(Food, feasts_change_the_garden_for_good) {
  pretend_farm();
  Garden garden;
  garden.state.set("farm", "produce", "carrot", 1000);
  ASSERT_TRUE(garden.act("cook", "starlight_rice"));
  ASSERT_TRUE(garden.act("cook", "soup", 0, 400));
  EXPECT_NEAR(double(garden.state["farm"]["foods"]["soup"].whole()), 520, 40);
  EXPECT_EQ(garden.state["farm"]["produce"]["carrot"].whole(), 200);
  ASSERT_TRUE(garden.act("plant", "carrot"));
  ASSERT_TRUE(garden.act("cook", "guardian_feast"));
  clocks::advance(15);
  EXPECT_TRUE(garden.plot()["waiting"].flag());
  const auto bonuses = farm_collection::modifiers(garden.state);
  ASSERT_EQ(bonuses.size(), 3u);
  EXPECT_EQ(bonuses[0], (Modifier{Stat::STR, Modifier::FLAT, 10}));
}

TEST(Garden, goes_on_when_the_clock_had_run_ahead_for_a_year) {
  pretend_farm();
  Garden garden;
  ASSERT_TRUE(garden.act("plant", "carrot"));
  clocks::advance(365 * clocks::DAY);
  ASSERT_TRUE(garden.act("water"));
  ASSERT_TRUE(garden.act("plant", "carrot", 1));
  clocks::advance(10);
  ASSERT_TRUE(garden.act("sync"));
  clocks::advance(-365 * clocks::DAY);
  state_rules::initialize(garden.state);  // as the next start does
  for (int plot : {0, 1}) EXPECT_NEAR(garden.plot(plot)["remaining"].real(), 20, 1e-3) << plot;
  clocks::advance(20.1);
  EXPECT_TRUE(garden.act("water"));
  EXPECT_TRUE(garden.act("water", "", 1));
  EXPECT_EQ(garden.plot()["watered"].whole(), 2);
  clocks::advance(30);
  EXPECT_TRUE(garden.plot()["waiting"].flag());
}

TEST(Garden, loses_and_gives_nothing_however_the_clock_is_set) {
  pretend_farm();
  constexpr double HOUR = 3600, YEAR = 365 * clocks::DAY, JUMPS[] = {1, 31, 95, -5, HOUR, -HOUR, 20 * HOUR, -20 * HOUR, YEAR, -YEAR};
  for (uint64_t seed = 1; seed <= 20; seed++) {
    SCOPED_TRACE(seed);
    Garden garden;
    Random dice(seed);
    const double right = clocks::unix_time();
    int planted = 0, harvested = 0;
    for (int step = 0; step < 200; step++) {
      const Value before = garden.state["farm"]["plots"];
      const int plot = int(dice.whole(0, 3));
      clocks::advance(dice.pick(std::vector<double>(std::begin(JUMPS), std::end(JUMPS))));
      state_rules::initialize(garden.state);           // as each start does
      const bool harvests = garden.act("harvest", "", plot);
      harvested += harvests;
      if (!harvests) planted += garden.act("plant", "carrot", plot);
      garden.act("water", "", plot);
      for (int i = 0; i < 4; i++) {
        if (before[i].empty() || (harvests && i == plot)) continue;
        ASSERT_GE(garden.state["farm"]["plots"][i]["watered"].whole(-1), before[i]["watered"].whole()) << "a plant went back or was lost";
      }
      ASSERT_TRUE(PlayerProfile::valid(garden.state));
    }
    clocks::advance(right - clocks::unix_time() + 7 * clocks::DAY);  // a week after the clock is right again all has gone on
    for (int i = 0; i < 3; i++, clocks::advance(31)) for (int plot = 0; plot < 4; plot++) garden.act("water", "", plot);
    for (int plot = 0; plot < 4; plot++) harvested += garden.act("harvest", "", plot);
    EXPECT_EQ(harvested, planted);
    EXPECT_GT(planted, 4);
  }
}

// Who plays without signing in may still have heard the server's time, from the news for instance.
TEST(Garden, grows_no_faster_when_the_devices_clock_is_ahead_of_the_servers) {
  pretend_farm();
  Garden garden;
  game_clock::sync(clocks::unix_time() - 3 * clocks::DAY);
  ASSERT_TRUE(garden.act("plant", "carrot"));
  clocks::advance(29);
  EXPECT_FALSE(garden.act("water"));
  clocks::advance(1);
  EXPECT_TRUE(garden.act("water"));
}

TEST(Garden, levels_need_more_and_more) {
  for (auto [xp, level] : {std::pair<int64_t, int>(49, 1), {50, 2}, {199, 2}, {200, 3}, {9799, 14}, {9800, 15}, {1'000'000'000, 15}})
    EXPECT_EQ(farm_rules::level(dict_of("xp", xp)), level) << xp;
  EXPECT_EQ(farm_rules::level_xp(15), 9800);
}

TEST(Garden, an_unsound_record_is_found) {
  const Value farm = fixture::player()->state["farm"];
  ASSERT_TRUE(farm_rules::valid(farm));
  struct Case { const char* key; const char* value; bool valid = false; };
  const Case CASES[] = {
    {"unlocked", "3"}, {"unlocked", "17"}, {"version", "2"}, {"seeds", R"({"carrot": 2.5})"}, {"seeds", R"({"carrot": 1000000000})", true}, {"seeds", R"({"carrot": 1000000001})"},
    {"seeds", R"({"stone": 1})"}, {"food_slots", "[\"\", \"\"]"}, {"food_slots", "[\"stone\", \"\", \"\"]"}, {"plots", "[]"}, {"sprinkler", "1"}, {"last_time", "-1"},
    {"discovered", "[]"}, {"discovered", R"({"produce": ["carrot", "carrot"], "foods": []})"},
  };
  for (const auto& c : CASES) {
    Value changed = farm;
    changed.set(c.key, *json::read(c.value));
    EXPECT_EQ(farm_rules::valid(changed), c.valid) << c.key << c.value;
  }
  Value planted = farm;
  planted.set("plots", 4, json::read_object(R"({"crop": "carrot", "watered": 0, "started": 0})"));
  EXPECT_FALSE(farm_rules::valid(planted));  // a plot that is not open
  planted.set("unlocked", 5);
  EXPECT_TRUE(farm_rules::valid(planted));
  planted.set("plots", 4, "watered", 4);
  EXPECT_FALSE(farm_rules::valid(planted));
}
