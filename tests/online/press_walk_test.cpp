// Any press, while anything goes wrong between the game and its server: in the end both hold the same record, and nothing
// was carried out twice. A failing walk prints its seed; WALK_SEED=… walks it again, WALK_STEPS=… walks further.
#include <gtest/gtest.h>
#include <cstdlib>
#include <map>
#include <set>
#include "base/clocks.h"
#include "base/files.h"
#include "base/json.h"
#include "game/goods/reward_popup.h"
#include "rules/at_random.h"
#include "server/town.h"

namespace {

uint64_t asked_for(const char* name, uint64_t otherwise) {
  const char* value = std::getenv(name);
  return value ? std::strtoull(value, nullptr, 10) : otherwise;
}

struct Deed { std::string operation; Value arguments, result; };

// A press, and what it was told in its last run.
struct Plan {
  enum Way { PLAIN, TWO, WAITS, PAGE_GOES, WORDED_ANEW, SAME_TWICE, WITHIN, WAYS };
  Way way = PLAIN;
  std::string operation, second;
  Value arguments;
  uint64_t seed = 0;
  std::vector<Deed> told;
  bool gone = false;
};

Task page_asks(OnlineClient& client) {
  Value reply = co_await client.get("/profile");
  client.take(reply);
}

class PressWalk {
 public:
  explicit PressWalk(uint64_t seed) : random_(seed) {
    town_.server.service.random.seed(seed);
    town_.server.service.carried_out = [this](const Value& envelope, const Value& result) {
      EXPECT_TRUE(requests_.insert(envelope["request_id"].text()).second) << "a request was carried out twice";
      if (envelope["args"][0].text() == DROP) return void(count["drops saved"]++);
      done_.push_back({envelope["op"].text(), envelope["args"], result});
    };
    town_.client->patience = PATIENCE;
  }

  bool go(int steps) {
    for (int i = 0; i < steps && !testing::Test::HasFailure(); i++) {
      if (i % 50 == 0) gifts();
      if (random_.chance(0.4)) trouble();
      press(i);
    }
    at_the_end();
    return !testing::Test::HasFailure();
  }

  std::map<std::string, int> count;

 private:
  static constexpr const char* DROP = "mantis";
  static constexpr double PATIENCE = 0.06;  // real seconds, so that silence does not last

  Game& game() { return town_.game; }
  OnlineClient& client() { return *town_.client; }

  // What the staff gives: the game is not told.
  void gifts() {
    town_.give([this](Value& state) {
      auto rich = make<PlayerProfile>();
      rich->state = state;
      at_random_.gifts(*rich);
      rich->state.set("cleared", "stage_01", 1);  // where cards drop
      rich->state.erase("mail");
      state = rich->state;
    });
  }

  void trouble() {
    for (int64_t i = random_.whole(1, 3); i > 0; i--) {
      Fault fault{.path = random_.chance(0.8) ? "/transaction" : "/profile", .kind = Fault::Kind(random_.whole(0, Fault::SIGN_OUT_AFTER)), .times = int(random_.whole(1, 2))};
      fault.seconds = random_.real(0, 0.5);
      fault.commands = int(random_.whole(1, 15));
      fault.status = random_.pick(std::vector<int>{200, 400, 404, 408, 409, 429, 500, 502, 503, 520});
      if (fault.kind == Fault::EMPTY) fault.status = 404;
      if (fault.kind >= Fault::SIGN_OUT) {
        if (!random_.chance(0.2)) continue;
        fault.text = random_.chance(0.5) ? "Sign in required" : "Signed in on another screen";
      }
      town_.server.fault(fault);
    }
  }

  // ---- one press ----

  void press(int step) {
    auto plan = std::make_shared<Plan>();
    const auto& operation = random_.pick(operations::all());
    *plan = {Plan::Way(random_.whole(0, Plan::WAYS - 1)), operation.name, random_.pick(operations::all()).name};
    do plan->arguments = at_random_.arguments(*game().profile, operation);
    while (plan->arguments[0].text() == DROP);
    plan->seed = random_.bits();
    const size_t before = done_.size();
    unheard_ = false;
    game().run.run_id = random_.chance(0.3) ? "run" : "";  // where "Refresh" goes on with the press
    const std::string story = std::to_string(step) + ": " + plan->operation + json::write(plan->arguments).substr(0, 200) + " way " + std::to_string(plan->way);
    SCOPED_TRACE(story);

    Button& button = game().button(game(), "Press", {20, 20, 160, 50}, [this, plan] { return act(game(), *this, plan); });
    button.pressed.emit();
    button.remove();
    if (random_.chance(0.2)) disturb();
    resolve();
    check(*plan, before);
  }

  static Task act(Game& game, PressWalk& walk, std::shared_ptr<Plan> plan);

  Value call(Plan& plan, const std::string& operation, const Value& arguments) {
    Random unused(1);
    const Value result = operations::run(*game().profile, game().content, unused, operation, arguments);
    plan.told.push_back({operation, arguments, result});
    return result;
  }

  // What else happens while the server is asked.
  void disturb() {
    const int frames = int(random_.whole(0, 3));
    for (int i = 0; i < frames; i++) town_.stage.run();
    if (client().transactions().under_way()) client().perform([] { ADD_FAILURE() << "a press got through while the server was asked"; });
    if (client().busy() || random_.chance(0.5)) page_asks(client());
    if (random_.chance(0.3)) drop();
    if (random_.chance(0.3)) town_.give([](Value& state) { state.set("coins", state["coins"].whole() + 45); });
  }

  // A card of an endless run, which waits for its turn.
  void drop() {
    count["drops"]++;
    auto told = std::make_shared<bool>(false);
    Action save = [this, told] {
      if (monster_cards::grant(*game().profile, DROP, "common", 1).flag() && !std::exchange(*told, true)) count["drops told"]++;
    };
    if (random_.chance(0.3)) client().transactions().perform_first(save);
    else client().perform(save, true);
  }

  // Plays on until the press has come to its end; answers the dialog as players do.
  void resolve() {
    for (int questions = 0;; questions++) {
      if (!settle()) return;
      if (!client().connected()) {
        count["signed out"]++, unheard_ = true;
        town_.server.heal();
        town_.sign_in();
        client().patience = PATIENCE;
        return;
      }
      if (!game().find<Control>("OnlineProblem")) return;
      if (questions > 4) town_.server.heal();
      const char* answer = random_.chance(0.6) ? "Retry" : random_.chance(0.5) ? "Refresh" : "ModalClose";
      count[answer]++;
      if (answer != std::string("Retry")) unheard_ = true;
      if (Control* popup = game().find<Control>(reward_popup::NAME)) popup->remove();
      town_.stage.press(answer);
    }
  }

  bool settle() {
    auto settled = [this] {
      const auto& transactions = client().transactions();
      return !client().busy() && !transactions.under_way() && (transactions.at_rest() || game().find<Control>("OnlineProblem"));
    };
    for (int i = 0; i < 400; i++) {
      town_.stage.run();
      if (settled()) return true;
    }
    const bool came = town_.stage.wait_for(settled);
    EXPECT_TRUE(came) << "the client stays busy";
    return came;
  }

  // What was carried out is what the player was told, once each.
  void check(const Plan& plan, size_t before) {
    const std::vector<Deed> done(done_.begin() + std::ptrdiff_t(before), done_.end());
    count["carried out"] += int(done.size());
    const size_t most = plan.way == Plan::TWO ? 2 : 1;
    EXPECT_LE(done.size(), most) << "paid twice";
    if (unheard_) return;
    expect_same_record();
    if (plan.gone) return;
    for (const auto& deed : done) {
      // What drops in endless runs is given up without a question when it is refused after a lost reply.
      if (deed.operation == "monster_cards.grant" || deed.operation == "endless_bag.claim_loot") continue;
      auto same = [&](const std::string& asked) { return asked == deed.operation || asked == "outpost_shop.buy_cash_offer"; };  // which leads to others
      const bool told = std::any_of(plan.told.begin(), plan.told.end(), [&](const Deed& d) { return same(d.operation) && d.result == deed.result; });
      EXPECT_TRUE(told) << deed.operation << " gave " << json::write(deed.result).substr(0, 300) << ", and the player was not told";
    }
  }

  void expect_same_record() {
    if (client().revision() != town_.server.service.revision(town_.player())) return;  // changed by others since
    EXPECT_EQ(game().profile->state, town_.server.service.record(town_.player()));
  }

  void at_the_end() {
    town_.server.heal();
    client().patience = 15;
    client().perform([this] { Plan plan; call(plan, "inventory_rules.exchange", list_of("diamonds", 1)); });
    EXPECT_TRUE(settle());
    EXPECT_EQ(client().revision(), town_.server.service.revision(town_.player()));
    EXPECT_EQ(game().profile->state, town_.server.service.record(town_.player()));
    EXPECT_TRUE(client().transactions().at_rest());
    EXPECT_LE(count["drops saved"], count["drops"]) << "a drop was saved twice";
    EXPECT_LE(count["drops told"], count["drops saved"]);
    EXPECT_FALSE(client().busy());
    EXPECT_FALSE(town_.stage.has("PleaseWait"));
  }

  Random random_;
  Town town_{files::user("server.sqlite3")};
  AtRandom at_random_{random_, town_.game.content};
  std::vector<Deed> done_;
  std::set<std::string> requests_;
  bool unheard_ = false;
};

// The ways in which actions are written.
Task PressWalk::act(Game& game, PressWalk& walk, std::shared_ptr<Plan> plan) {
  plan->told.clear();
  if (plan->gone) co_return;                              // its page went with the first run
  if (plan->way == Plan::WAITS) co_await seconds(0.05);
  if (plan->way == Plan::WITHIN) {
    game.perform([&walk, plan] { plan->told.clear(), walk.call(*plan, plan->operation, plan->arguments); });
    co_return;
  }
  Value arguments = plan->arguments;
  if (plan->way == Plan::WORDED_ANEW && !arguments.empty()) arguments.push(clocks::running());
  walk.call(*plan, plan->operation, arguments);
  if (plan->way == Plan::SAME_TWICE) walk.call(*plan, plan->operation, arguments);
  if (plan->way == Plan::PAGE_GOES) plan->gone = true;
  if (plan->way == Plan::WAITS) co_await seconds(0.05);
  if (plan->way != Plan::TWO) co_return;
  Random same(plan->seed);                                // made from the record, as pages do
  AtRandom made(same, game.content);
  const Value second = made.arguments(*game.profile, *operations::find(plan->second));
  walk.call(*plan, plan->second, second);
}

}  // namespace

TEST(PressWalk, WhateverGoesWrongNothingIsPaidTwiceAndBothHoldTheSameRecord) {
  const uint64_t first = asked_for("WALK_SEED", 1), walks = std::getenv("WALK_SEED") ? 1 : 2;
  std::map<std::string, int> count;
  for (uint64_t seed = first; seed < first + walks; seed++) {
    SCOPED_TRACE("WALK_SEED=" + std::to_string(seed));
    PressWalk walk(seed);
    if (!walk.go(int(asked_for("WALK_STEPS", 250)))) break;
    for (const auto& [name, times] : walk.count) count[name] += times;
  }
  for (const char* name : {"carried out", "Retry", "Refresh", "ModalClose"}) EXPECT_GT(count[name], 0) << name;
  if (std::getenv("WALK_STEPS")) for (const auto& [name, times] : count) std::printf("%s: %d\n", name.c_str(), times);
}
