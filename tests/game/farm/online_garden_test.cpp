// Garden and kitchen of who is signed in: every seed, harvest, dish and coin once, whatever becomes of the server's replies.
#include <gtest/gtest.h>
#include "base/clocks.h"
#include "base/text.h"
#include "game/hub/places.h"
#include "game/lobby/camp.h"
#include "game/rules/farm_rules.h"
#include "stage/town.h"

namespace {

struct Gardener : Town {
  std::vector<std::string> done;                       // what the server has carried out

  Gardener() {
    give([](Value& state) {
      farm_rules::initialize(state);
      state.set("coins", 1000);
      state.set("farm", "produce", dict_of("carrot", 14));
    });
    server.service.carried_out = [this](const Value& envelope, const Value& result) {
      if (result.flag()) done.push_back(envelope["args"][0].text());
    };
    camp::open(game);
    visit("garden");
    done.clear();
  }
  ~Gardener() { server.service.carried_out = [](auto&, auto&) {}; }

  void visit(std::string place, const Value& with = {}) {
    game.perform([&game = game, place, with] { places::open(game, place, with); });
    EXPECT_TRUE(settled());
    stage.run(0.5);
  }
  // The line fails under this press, and the player tries again until it is through.
  void press_through(const std::string& what, Fault::Kind trouble) {
    server.fault({.path = "/transaction", .kind = trouble});
    stage.press(what);
    EXPECT_TRUE(settled());
    while (stage.has("OnlineProblem")) {
      stage.press("Retry");
      EXPECT_TRUE(settled());
    }
    do stage.run(0.5);                                 // a card says what "Retry" has brought
    while (stage.has("RewardPopup"));
  }
  Value record() { return server.service.record(player()); }
  int64_t carrots(const char* bucket) { return record()["farm"][bucket]["carrot"].whole(); }
};

}  // namespace

TEST(OnlineGarden, a_crop_is_planted_watered_and_harvested_once_over_a_bad_line) {
  Gardener t;
  int64_t crops = 0, before = t.carrots("produce");
  for (const Fault::Kind trouble : {Fault::LOSE_REQUEST, Fault::LOSE_REPLY, Fault::CUT, Fault::EMPTY, Fault::CHANGED, Fault::REFUSE}) {
    SCOPED_TRACE(int(trouble));
    t.done.clear();
    t.press_through("Plot_0", trouble);
    for (int stage = 0; stage < farm_rules::STAGES; stage++) {
      clocks::advance(61);
      t.stage.run(0.5);
      t.press_through("Plot_0", trouble);
    }
    ASSERT_TRUE(t.stage.shows("Harvest ready: 1"));
    t.press_through("Plot_0", trouble);
    crops++;
    EXPECT_EQ(text::join(t.done, " "), "plant water water water harvest");
    EXPECT_EQ(t.carrots("seeds"), 12 - crops);
    EXPECT_GT(t.carrots("produce"), before);
    before = t.carrots("produce");
  }
  EXPECT_EQ(t.record()["farm"]["xp"].whole(), crops * farm_rules::config()["crops"]["carrot"]["xp"].whole());
  EXPECT_EQ(t.game.profile->state["farm"], t.record()["farm"]);
}

TEST(OnlineGarden, who_is_quick_need_not_wait_for_the_server_between_two_beds) {
  Gardener t;
  t.server.fault({.path = "/transaction", .kind = Fault::SLOW, .seconds = 0.2});
  for (const char* plot : {"Plot_0", "Plot_1", "Plot_1", "Plot_2", "Plot_3"}) t.stage.press(plot);
  t.stage.key(Key::ESCAPE);
  ASSERT_TRUE(t.stage.wait_for([&t] { return t.client->transactions().at_rest(); }));
  EXPECT_EQ(text::join(t.done, " "), "plant plant plant plant") << "a double click means one thing";
  for (int plot = 0; plot < 4; plot++) EXPECT_EQ(t.record()["farm"]["plots"][plot]["crop"].text(), "carrot") << plot;
  EXPECT_TRUE(t.stage.has("GardenMenu")) << "Escape has its turn, too";
}

TEST(OnlineGarden, each_bed_gets_the_seed_that_lay_ready_when_it_was_touched) {
  Gardener t;
  t.give([](Value& state) {
    state.set("farm", "xp", farm_rules::level_xp(3));
    state.set("farm", "seeds", dict_of("carrot", 3, "lettuce", 3, "tomato", 3));
  });
  t.visit("garden");
  t.server.fault({.path = "/transaction", .kind = Fault::SLOW, .times = 10, .seconds = 1.5});
  for (const char* touched : {"Plot_0", "SeedChip_lettuce", "Plot_1", "SeedChip_tomato", "Plot_2", "GardenAction_home"}) t.stage.press(touched);
  EXPECT_FALSE(t.stage.has("Garden")) << "who leaves does not wait";
  ASSERT_TRUE(t.stage.wait_for([&t] { return t.client->transactions().at_rest(); }));
  const char* sown[] = {"carrot", "lettuce", "tomato"};
  for (int plot = 0; plot < 3; plot++) EXPECT_EQ(t.record()["farm"]["plots"][plot]["crop"].text(), sown[plot]) << plot;
}

TEST(OnlineGarden, what_was_harvested_on_another_device_is_not_harvested_again) {
  Gardener t;
  t.give([](Value& state) { state.set("farm", "plots", 0, dict_of("crop", "carrot", "watered", farm_rules::STAGES, "started", 0.0)); });
  t.visit("garden");
  ASSERT_TRUE(t.stage.shows("Harvest ready: 1"));
  t.give([](Value& state) { state.set("farm", "plots", 0, Value::dict()); });
  t.stage.press("Plot_0");
  EXPECT_TRUE(t.settled());
  t.stage.run(0.5);
  EXPECT_EQ(t.carrots("produce"), 14);
  EXPECT_TRUE(t.game.profile->state["farm"]["plots"][0].empty() && !t.stage.has("HarvestEXP"));
}

TEST(OnlineGarden, what_is_cooked_sold_and_bought_is_so_once) {
  Gardener t;
  t.visit("kitchen", dict_of("food", "roasted_carrot"));  // of three carrots each
  t.stage.press("Cook_roasted_carrot");
  t.stage.run(0.5);
  t.stage.press("QuantityMore");
  t.press_through("ConfirmCook", Fault::LOSE_REPLY);
  EXPECT_TRUE(t.stage.has("CookReceipt")) << "the dishes are shown although their page has made way for the trouble";
  EXPECT_EQ(t.record()["farm"]["foods"]["roasted_carrot"].whole(), 2);
  EXPECT_EQ(t.carrots("produce"), 8);

  const int64_t gold = t.record()["coins"].whole();
  t.visit("storage", dict_of("tab", "produce"));
  t.stage.press("ProduceSellAll");
  t.press_through("ConfirmSellProduce", Fault::LOSE_REPLY);
  EXPECT_EQ(t.record()["coins"].whole(), gold + 8 * farm_rules::config()["crops"]["carrot"]["sell"].whole());
  EXPECT_TRUE(t.stage.shows("No produce yet. Harvest your plots first."));

  t.visit("seeds");
  t.stage.press("BuySeed_carrot");
  t.stage.run(0.5);
  t.stage.press("SeedAdd_5");
  t.press_through("SeedConfirm", Fault::LOSE_REPLY);
  EXPECT_EQ(t.carrots("seeds"), 12 + 6);
  EXPECT_TRUE(t.stage.has("SeedBoughtNote"));
  EXPECT_EQ(text::join(t.done, " "), "cook sell buy_seed");
  EXPECT_EQ(t.game.profile->state["farm"], t.record()["farm"]);
}
