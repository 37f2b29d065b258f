// Two players on one device press anything, play runs and sign in and out, while anything goes wrong between the game and its
// server: in the end both hold the same records, and nothing was carried out twice. A failing walk prints its seed;
// WALK_SEED=… walks it again, WALK_STEPS=… walks further.
#include <gtest/gtest.h>
#include <cstdlib>
#include <map>
#include <set>
#include <thread>
#include "base/clocks.h"
#include "base/files.h"
#include "base/json.h"
#include "game/fight/battle.h"
#include "game/fight/fight.h"
#include "game/fight/kills.h"
#include "game/goods/reward_popup.h"
#include "game/online/please_wait.h"
#include "game/rules/profile_progression.h"
#include "game/run/run_life.h"
#include "game/run/settlement.h"
#include "stage/at_random.h"
#include "stage/town.h"
#include "stage/scratch.h"

namespace {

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
      if (envelope["op"].text() == "run_finish") return void(count["runs paid"]++);
      if (envelope["args"][0].text() == DROP) return void(count["drops saved"]++);
      done_.push_back({envelope["op"].text(), envelope["args"], result});
    };
  }

  bool go(int steps) {
    for (int i = 0; i < steps && !testing::Test::HasFailure(); i++) {
      if (i % 50 == 0) gifts();
      if (random_.chance(0.4)) trouble();
      if (random_.chance(0.03)) start_again(random_.chance(0.5) ? town_.player() : other_player());
      if (random_.chance(0.06)) play_run(i);
      else press(i);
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

  std::string other_player() const { return town_.player() == players_[0] ? players_[1] : players_[0]; }

  // As when the program has ended, however it did, and somebody signs in.
  void start_again(const std::string& as) {
    count["signed in"]++;
    heal();
    game().run = {};
    game().phase = Phase::SELECT;
    game().fight.enemies.clear();
    town_.sign_in(as);
    town_.stage.run();
    if (game().modal) game().close_modal();
  }

  // What the staff gives: the game is not told.
  void gifts() {
    town_.give([this](Value& state) {
      auto rich = make<PlayerProfile>();
      rich->state = state;
      at_random_.gifts(*rich);
      // Only endless runs bring cards one by one: one more of a kind is taken for a drop whose answer was lost.
      monster_cards::add(rich->state, DROP, "common", monster_cards::count(state, DROP, "common") - monster_cards::count(rich->state, DROP, "common"));
      rich->state.set("cleared", "stage_01", 5);  // where cards drop and its boss can be hunted
      rich->state.set("boss_wins", Value::dict());
      rich->state.erase("mail");
      if (expedition_rules::full(rich->state) && random_.chance(0.8)) {  // nobody plays with a full stash
        rich->state.set("gear", Value::dict());
        rich->state.set("gear_equipped", dict_of("shared", Value::dict()));
      }
      ASSERT_TRUE(PlayerProfile::valid(rich->state));
      state = rich->state;
    });
  }

  void heal() {
    town_.server.heal();
    client().patience = 15;
  }

  void trouble() {
    client().patience = PATIENCE;
    for (int64_t i = random_.whole(1, 3); i > 0; i--) {
      const std::vector<const char*> paths = {"/transaction", "/transaction", "/transaction", "/transaction", "/profile", "/run/start"};
      Fault fault{.path = random_.pick(paths), .kind = Fault::Kind(random_.whole(0, Fault::SIGN_OUT_AFTER)), .times = int(random_.whole(1, 2))};
      fault.seconds = random_.real(0, 0.5);
      fault.commands = int(random_.whole(1, 15));
      fault.status = random_.pick(std::vector<int>{200, 400, 404, 408, 409, 429, 500, 502, 503, 520});
      if (fault.kind == Fault::EMPTY) fault.status = random_.chance(0.5) ? 200 : 404;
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
    side_.market = town_.server.service.shared("market");
    const auto& operation = random_.pick(operations::all());
    *plan = {Plan::Way(random_.whole(0, Plan::WAYS - 1)), operation.name, random_.pick(operations::all()).name};
    do plan->arguments = at_random_.arguments(*game().profile, operation);
    while (plan->arguments[0].text() == DROP);
    plan->seed = random_.bits();
    const size_t before = done_.size();
    unheard_ = false;
    game().online_client->run_id = random_.chance(0.3) ? "run" : "";  // where "Refresh" goes on with the press
    const std::string story = std::to_string(step) + ": " + plan->operation + json::write(plan->arguments).substr(0, 200) + " way " + std::to_string(plan->way);
    SCOPED_TRACE(story);

    Button& button = game().button(game(), "Press", {20, 20, 160, 50}, [this, plan] { return act(game(), *this, plan); });
    button.pressed.emit();
    button.remove();
    if (random_.chance(0.2)) disturb();
    if (random_.chance(0.02)) return start_again(other_player());  // who does not wait for the answer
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
    client().perform([this, told] {
      if (monster_cards::grant(*game().profile, DROP, "common", 1).flag() && !std::exchange(*told, true)) count["drops told"]++;
    }, true);
  }

  // Plays on until the press has come to its end; answers the dialog as players do.
  void resolve() {
    constexpr double REAL_PATIENCE = 10;         // a busy machine may need longer than silence is to last
    client().patience = PATIENCE;
    for (int questions = 0;; questions++) {
      if (!settle()) return;
      if (!client().connected()) {
        count["signed out"]++, unheard_ = true;
        start_again(town_.player());
        return;
      }
      const Control* problem = game().find<Control>("OnlineProblem");
      if (!problem) return;
      if (questions > 4) heal(), client().patience = REAL_PATIENCE;
      ASSERT_LT(questions, 30) << "the question never ends: " << problem->find<Label>("OnlineProblemDetail")->text->shown();
      constexpr int GIVES_UP = 20;                 // what is refused for good stays refused
      const char* answer = questions < GIVES_UP && random_.chance(0.6) ? "Retry" : questions < GIVES_UP && random_.chance(0.5) ? "Refresh" : "ModalClose";
      count[answer]++;
      if (answer != std::string("Retry")) unheard_ = true;
      press_button(answer);
    }
  }

  bool settle() {
    auto settled = [this] {
      const auto& transactions = client().transactions();
      return !client().busy() && !transactions.under_way() && (transactions.at_rest() || game().find<Control>("OnlineProblem"));
    };
    return wait_for(settled, "the client never comes to rest");
  }

  // By the game's clock, however slow the machine is: a drop that was not saved is sent again after half a minute.
  bool wait_for(const std::function<bool()>& come_about, const char* otherwise) {
    constexpr double LONGEST = 400;
    for (const double until = clocks::running() + LONGEST; clocks::running() < until;) {
      town_.stage.run();
      if (come_about()) return true;
      std::this_thread::sleep_for(std::chrono::microseconds(100));
    }
    ADD_FAILURE() << otherwise;
    return false;
  }

  void press_button(const char* caption) {
    bool covered = false;                                // what is on its way out still takes the press
    game().each([&covered](Node& node) { covered |= node.as_item() && node.as_item()->marks.has("going"); });
    if (covered) town_.stage.run(0.3);
    if (Control* popup = game().find<Control>(reward_popup::NAME)) popup->remove();
    town_.stage.press(caption);
  }

  // ---- one run ----

  void play_run(int step) {
    SCOPED_TRACE(std::to_string(step) + ": a run");
    const bool hunt = count["runs"]++ % 3 == 1;            // often enough in any walk
    game().kind = {"stage_01", 1, hunt, true};
    run_life::deploy(game());
    if (!wait_for([this] { return !game().run.deploying && !game().stage_loading; }, "nobody comes to the wall")) return;
    town_.stage.run(1);                                    // the loading screen fades
    if (!battle::on(game())) return resolve();             // the notice has said why
    town_.age_run();
    count["hunts"] += hunt;
    if (hunt) game().run.hunt_damage = random_.real(0, 1.5) * game().fight.hunt.hp;
    else fell_everybody();
    if (random_.chance(0.3)) trouble();
    if (!hunt && random_.chance(0.4)) settlement::settle_mission_win(game());
    if (random_.chance(0.2)) page_asks(client());
    const std::string run = game().run.run_id, player = town_.player();
    run_life::finish(game(), random_.chance(0.7));
    ended_.emplace_back(player, run);
    if (random_.chance(0.2)) return start_again(random_.chance(0.5) ? player : other_player());  // before the server has answered

    auto told = [this] { return !client().connected() || (!client().busy() && game().find<Control>("RunSummary")); };
    for (int tries = 0; wait_for(told, "a run ends without its summary"); tries++) {
      if (!client().connected()) return resolve();
      if (!game().run.reward_result.has("error") || game().run.reward_result["final"].flag()) break;
      if (tries > 4) heal();
      ASSERT_LT(tries, 9) << "never saved: " << game().run.reward_result["error"].text();
      run_life::finish(game(), false);                     // changes nothing any more
      press_button("Retry saving");
    }
    if (game().run.reward_result["final"].flag()) ended_.pop_back();
    EXPECT_TRUE(run_life::reset(game()));
  }

  void fell_everybody() {
    for (Enemy& enemy : game().fight.enemies) {
      enemy.hp = 0;
      kills::settle(game(), enemy);
    }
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
    Value here = game().profile->state, there = town_.server.service.record(town_.player());
    for (Value* record : {&here, &there}) record->erase("mail");                        // which comes without a change
    EXPECT_EQ(here, there);
  }

  // Each player signs in once more, and what his last game could not report is told.
  void at_the_end() {
    for (const std::string& player : players_) {
      start_again(player);
      expect_all_told();
    }
    for (const auto& [player, run] : ended_)
      EXPECT_TRUE(profile_progression::settled(town_.server.service.record(player), run)) << "a run was never paid";
    EXPECT_FALSE(files::exists(files::user("run_reports.json")));
    EXPECT_LE(count["drops saved"], count["drops"]) << "a drop was saved twice";
    EXPECT_LE(count["drops told"], count["drops saved"]);
  }

  void expect_all_told() {
    client().perform([this] { Plan plan; call(plan, "inventory_rules.exchange", list_of("diamonds", 1)); });
    EXPECT_TRUE(settle());
    wait_for([this] { return !json::read_object(files::read(files::user("run_reports.json")).value_or("")).has(town_.player()); }, "an old run is never reported");
    EXPECT_EQ(client().revision(), town_.server.service.revision(town_.player()));
    EXPECT_EQ(game().profile->state, town_.server.service.record(town_.player()));
    EXPECT_TRUE(client().transactions().at_rest());
    EXPECT_FALSE(client().busy());
    EXPECT_FALSE(town_.stage.tree().root().find(PleaseWait::NAME));
  }

  Random random_;
  Town town_{files::user("server.sqlite3")};
  const std::string players_[2] = {town_.player(), town_.add_player()};
  operations::ServerSide side_;                            // what is on the market
  AtRandom at_random_{random_, town_.game.content, &side_};
  std::vector<Deed> done_;
  std::set<std::string> requests_;
  std::vector<std::pair<std::string, std::string>> ended_;  // player and run, of which each is to be paid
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

TEST(PressWalk, whatever_goes_wrong_nothing_is_paid_twice_and_both_hold_the_same_record) {
  const uint64_t first = scratch::asked_for("WALK_SEED", 1), walks = std::getenv("WALK_SEED") ? 1 : 2;
  std::map<std::string, int> count;
  for (uint64_t seed = first; seed < first + walks; seed++) {
    SCOPED_TRACE("WALK_SEED=" + std::to_string(seed));
    PressWalk walk(seed);
    if (!walk.go(int(scratch::asked_for("WALK_STEPS", 250)))) break;
    for (const auto& [name, times] : walk.count) count[name] += times;
  }
  for (const char* name : {"carried out", "Retry", "Refresh", "ModalClose", "hunts", "runs paid", "signed in"}) EXPECT_GT(count[name], 0) << name;
  if (std::getenv("WALK_STEPS")) for (const auto& [name, times] : count) std::printf("%s: %d\n", name.c_str(), times);
}
