// A run while signed in: the server knows it from its start, and whatever goes wrong between the two, it is paid once and the
// player sees his summary.
#include <gtest/gtest.h>
#include "base/clocks.h"
#include "base/files.h"
#include "engine/system/machine.h"
#include "game/fight/battle.h"
#include "game/fight/damage_test.h"
#include "game/fight/fight.h"
#include "game/fight/kills.h"
#include "game/hub/pause_menu.h"
#include "game/online/first_setup.h"
#include "game/online/server_run.h"
#include "game/online/sign_in.h"
#include "game/rules/farm_rules.h"
#include "game/rules/profile_progression.h"
#include "game/run/journey.h"
#include "game/run/run_life.h"
#include "game/run/settlement.h"
#include "stage/town.h"

namespace {

// The usual path: deploy() starts a run, run_life::finish or settlement::settle_mission_win
// reports it, shows_summary() waits until the sending has come to rest, and expect_paid_once()
// compares server and game. Faults set on town.server decide what goes wrong on the way.
struct ServerRun : testing::Test {
  Town town{files::user("server.sqlite3")};
  Game& game = town.game;
  Stage& stage = town.stage;
  int rewarded = 0;                                        // runs that the server has paid
  std::string run;

  ServerRun() {
    // Counted on the server's side: 1 for run_finish, 0 for another op. A report sent twice must
    // still leave it at 1.
    town.server.service.carried_out = [this](const Value& envelope, const Value&) { rewarded += envelope["op"].text() == "run_finish"; };
    game.kind = {"stage_01", 1, false, true};
  }
  // Answers whether the fight is on; some tests expect false from a start that fails. A start may
  // outlast one wait_for, hence up to six of them. run takes the id here, and expect_paid_once()
  // relies on it.
  bool deploy() {
    run_life::deploy(game);
    for (int i = 0; i < 6 && game.run.deploying; i++) stage.wait_for([this] { return !game.run.deploying; });
    stage.run(1);                                          // the loading screen fades
    if (battle::on(game)) town.age_run();
    run = game.run.run_id;
    return battle::on(game);
  }
  void fell_everybody() {
    for (Enemy& enemy : game.fight.enemies) {
      enemy.hp = 0;
      kills::settle(game, enemy);
    }
  }
  // Three seconds let enemies appear first. A failing ASSERT leaves this helper alone, not the
  // test that called it.
  void fight() {
    stage.run(3);
    fell_everybody();
    ASSERT_GT(game.run.kills, 0);
  }
  // Drops the run without finishing or abandoning it, so the server is told nothing. It heals the
  // server too: a fault that is to last must be set again afterwards.
  void game_ends() {                                       // and the line is well again, some minutes later
    game.run = {};
    game.phase = Phase::SELECT;
    game.close_modal();
    game.kind = {"stage_01", 1, false, true};
    town.server.heal();
    clocks::advance(2 * 60);
  }
  Value abandon() {
    Value reply;
    // game and reply go in as parameters because the lambda object is gone at the end of this
    // statement while the coroutine may still run; captures would be gone with it.
    Task task = [](Game& game, Value& reply) -> Task { reply = co_await server_run::give_up(game); }(game, reply);
    EXPECT_TRUE(stage.wait_for([&] { return task.done(); }));
    return reply;
  }
  // Waits for the summary without its Settles control and for a client with no request out.
  // Looking for "Retry saving" or "Exit" earlier could catch a passing state.
  bool shows_summary() { return stage.wait_for([this] { return stage.has("RunSummary") && !stage.has("Settles") && !town.client->busy(); }); }
  // Checks the run of the latest deploy() against the record of the player in town. The whole
  // profile must equal that record, so a reward added in the game alone is noticed too. A test
  // that pays several runs sets rewarded back to 0 itself.
  void expect_paid_once() {
    EXPECT_EQ(rewarded, 1);
    EXPECT_TRUE(profile_progression::settled(town.server.service.record(town.player()), run));
    EXPECT_EQ(game.profile->state, town.server.service.record(town.player()));
  }
};

}  // namespace

TEST_F(ServerRun, is_begun_there_reported_once_and_told) {
  ASSERT_TRUE(deploy());
  fight();
  // Both are read before finish, while the daily count still lacks this run; afterwards it must
  // have grown by exactly these kills.
  const int64_t counted = game.profile->state["daily"]["kills"].whole(), kills = game.run.kills;
  run_life::finish(game, true);
  run_life::finish(game, false);
  ASSERT_TRUE(shows_summary());
  expect_paid_once();
  EXPECT_GT(game.run.reward_result["coins"].whole(), 0);
  EXPECT_EQ(game.profile->state["daily"]["kills"].whole(), counted + kills);
  EXPECT_FALSE(files::exists(files::user("run_reports.json")));
  const Value report = game.run.report["args"][0];
  EXPECT_EQ(report["kills"].whole(), kills);
  EXPECT_GT(report["currencies"]["wood"].real(), 0);
  EXPECT_GT(report["income_totals"]["kills:blood"].real(), 0);
  stage.get<Button>("SummaryMainMenu").press();
  EXPECT_TRUE(game.base_menu);
}

// Whatever happens to the request, to the reply or to the server.
TEST_F(ServerRun, is_paid_once_and_told_whatever_the_line_does) {
  // retried says whether the summary comes to rest with "Retry saving". A single CHANGED is got
  // over without the player, two in a row are not.
  struct Row { const char* name; std::vector<Fault> faults; bool retried; } rows[] = {
      {"the reply is lost", {{.kind = Fault::LOSE_REPLY}}, true},
      {"the request is lost", {{.kind = Fault::LOSE_REQUEST}}, true},
      {"the server is killed", {{.kind = Fault::DIE, .commands = 9}}, true},
      {"nobody answers", {{.kind = Fault::SILENT}}, true},
      {"something was sold meanwhile", {{.kind = Fault::CHANGED}}, false},
      {"the answer names an error that there is not", {{.kind = Fault::NOTHINGS}}, false},
      {"things are sold all the time", {{.kind = Fault::CHANGED, .times = 2}}, true},
      {"too many requests", {{.kind = Fault::REFUSE, .status = 429, .text = "Too many requests; retry later"}}, true},
      {"a page of the provider", {{.kind = Fault::PAGE, .status = 404}}, true},
      {"somebody else's answer", {{.kind = Fault::EMPTY, .status = 200}}, true},
  };
  const double usual = town.client->patience;
  for (Row& row : rows) {
    SCOPED_TRACE(row.name);
    rewarded = 0;
    ASSERT_TRUE(deploy());
    for (Fault& fault : row.faults) {
      fault.op = "run_finish";
      town.server.fault(fault);
      // These three leave the client without a reply, so its patience is cut to 0.2 to keep the
      // row short. It is put back before the retry, which needs its normal time.
      const bool waits_in_vain = fault.kind == Fault::LOSE_REPLY || fault.kind == Fault::LOSE_REQUEST || fault.kind == Fault::SILENT;
      if (waits_in_vain) town.client->patience = 0.2;
    }
    run_life::finish(game, true);
    ASSERT_TRUE(shows_summary());
    town.client->patience = usual;
    EXPECT_EQ(stage.has("Retry saving"), row.retried);
    if (row.retried) {
      journey::show_base(game);
      EXPECT_FALSE(game.base_menu) << "nobody leaves while it is owed";
      stage.press("Retry saving");
      ASSERT_TRUE(stage.wait_for([&] { return stage.has("Exit"); }));
    }
    expect_paid_once();
    ASSERT_TRUE(run_life::reset(game));
  }
}

TEST_F(ServerRun, that_ended_with_the_program_does_not_stop_the_next) {
  // The server claims to hold a run that this game does not have. The start must abandon it once
  // and ask again, all within one deploy().
  town.server.fault({.path = "/run/start", .kind = Fault::REFUSE, .status = 409, .text = "Finish or abandon the active run first"});
  EXPECT_TRUE(deploy());
  const auto& calls = town.server.wire.calls;
  EXPECT_EQ(std::count_if(calls.begin(), calls.end(), [](auto& call) { return call.path == "/run/abandon"; }), 1);
}

// The record is renewed while the reply is missing: it says that the run was paid, but not what it gave.
TEST_F(ServerRun, tells_what_it_gave_though_the_record_knows_of_it_already) {
  ASSERT_TRUE(deploy());
  town.server.fault({.op = "run_finish", .kind = Fault::LOSE_REPLY});
  run_life::finish(game, true);
  ASSERT_TRUE(shows_summary());
  town.client->renew();
  EXPECT_TRUE(stage.wait_for([this] { return profile_progression::settled(game.profile->state, run); }));
  // The record already marks the run as settled, yet the retry has to go out, because the coins to
  // show come with the reply. The server must not pay a second time for it.
  stage.press("Retry saving");
  ASSERT_TRUE(stage.wait_for([&] { return stage.has("Exit"); }));
  EXPECT_GT(game.run.reward_result["coins"].whole(), 0);
  expect_paid_once();
}

TEST_F(ServerRun, outlives_new_terms) {
  ASSERT_TRUE(deploy());
  fight();
  town.server.service.database.ask("UPDATE accounts SET terms = 'older'");
  run_life::finish(game, true);
  ASSERT_TRUE(shows_summary());
  expect_paid_once();
}

// A server that takes no report before the new terms are accepted.
TEST_F(ServerRun, waits_until_the_player_has_accepted_new_terms) {
  game.sign_in = &game.add<SignIn>(game);
  town.client->setup_owed.connect(game, [this] { first_setup::check(game); });
  ASSERT_TRUE(deploy());
  fight();
  town.server.service.database.ask("UPDATE accounts SET terms = 'older'");
  town.server.fault({.op = "run_finish", .kind = Fault::REFUSE, .times = 100, .status = 403, .text = "Accept the Terms of Service first"});
  settlement::settle_mission_win(game);
  ASSERT_TRUE(stage.wait_for([this] { return stage.has("SetupAccept"); }));
  // The refusal is lifted before the terms are accepted, so that the report can pass afterwards.
  town.server.heal();
  stage.press("SetupAccept");
  stage.press("SetupEnter");
  ASSERT_TRUE(stage.wait_for([this] { return !game.modal; }));
  EXPECT_TRUE(battle::on(game)) << "the fight goes on";
  // The fight itself ends without a victory, but the mission was won before, so the phase still
  // has to be WON.
  run_life::finish(game, false);
  ASSERT_TRUE(shows_summary());
  EXPECT_EQ(game.phase, Phase::WON);
  expect_paid_once();
}

TEST_F(ServerRun, is_tried_again_by_itself) {
  ASSERT_TRUE(deploy());
  town.server.fault({.op = "run_finish", .kind = Fault::LOSE_REPLY});
  run_life::finish(game, true);
  ASSERT_TRUE(shows_summary());
  // The comma runs the stage half a second on before each look, so time passes for the game's own
  // retry; nothing is pressed.
  EXPECT_TRUE(stage.wait_for([&] { return stage.run(0.5), stage.has("Exit"); }));
  expect_paid_once();
}

TEST_F(ServerRun, is_not_pressed_on_a_server_that_wants_to_be_left_alone) {
  ASSERT_TRUE(deploy());
  town.server.fault({.op = "run_finish", .kind = Fault::REFUSE, .times = 100, .status = 429, .text = "Too many requests; retry later"});
  run_life::finish(game, true);
  ASSERT_TRUE(shows_summary());
  auto asked = [&] { return std::count_if(town.server.wire.calls.begin(), town.server.wire.calls.end(), [](auto& call) { return call.path == "/transaction"; }); };
  const auto before = asked();
  stage.run(44);
  // Within 44 seconds exactly one more request goes out: the game still tries by itself after a
  // 429, but at long intervals.
  EXPECT_EQ(asked(), before + 1);
  town.server.heal();
  EXPECT_TRUE(stage.wait_for([&] { return stage.run(1), stage.has("Exit"); }));
  expect_paid_once();
}

TEST_F(ServerRun, is_given_up_when_the_server_will_never_take_it) {
  ASSERT_TRUE(deploy());
  // A 404 in the server's own words is final, so there is no retry. The provider's 404 page in the
  // table above says nothing about the run and stays open to one.
  town.server.fault({.op = "run_finish", .kind = Fault::REFUSE, .status = 404, .text = "No matching active run"});
  run_life::finish(game, true);
  ASSERT_TRUE(shows_summary());
  EXPECT_TRUE(stage.shows("Not saved: This run was not found (it may have timed out)."));
  EXPECT_FALSE(stage.has("Retry saving"));
  stage.press("Exit");
  EXPECT_TRUE(game.base_menu);
  EXPECT_EQ(rewarded, 0);
}

// The report of the mission's win goes out while the fight goes on. Its reply is lost; the end sends the same one again.
TEST_F(ServerRun, a_mission_once_won_stays_won) {
  ASSERT_TRUE(deploy());
  fight();
  town.server.fault({.op = "run_finish", .kind = Fault::LOSE_REPLY});
  settlement::settle_mission_win(game);
  // The number at the moment of the win. Enemies felled afterwards must not count, since the end
  // repeats the first report unchanged.
  const int64_t kills = game.run.kills;
  stage.run(1);
  fell_everybody();
  run_life::finish(game, false);
  ASSERT_TRUE(shows_summary());
  EXPECT_EQ(game.phase, Phase::WON);
  expect_paid_once();
  EXPECT_EQ(game.profile->state["daily"]["kills"].whole(), kills);
}

TEST_F(ServerRun, ranks_the_damage_test_though_the_line_breaks_at_its_end) {
  ASSERT_TRUE(deploy());
  town.server.fault({.path = "/score", .op = "submit", .kind = Fault::LOSE_REQUEST, .times = 2});
  ASSERT_TRUE(damage_test::begin(game));
  ASSERT_TRUE(stage.wait_for([this] { return stage.run(1), game.fight.test.measured; }));
  // Asks the server for the top entry of the stage, so the comparison below is with what the
  // server holds, not with what the game believes it has sent.
  auto best = [this] { return town.caller(town.player()).post("/score", dict_of("route", "top", "stage", "stage_01"))["entries"][0]["damage"].real(); };
  ASSERT_GT(game.fight.test.score, 0);
  EXPECT_TRUE(stage.wait_for([&] { return stage.run(1), best() == game.fight.test.score; }));
}

TEST_F(ServerRun, a_start_that_got_no_answer_is_the_same_run_at_the_next_press) {
  const std::string food = farm_rules::config()["foods"].name_at(0);
  town.give([&](Value& state) {
    // Three of one food, and one slot of three filled: a start eats one and leaves 2. Had each of
    // the three presses below eaten, none would be left.
    state.set("farm", "foods", food, 3);
    state.set("farm", "food_slots", list_of(food, "", ""));
  });
  for (const Fault::Kind kind : {Fault::EMPTY, Fault::LOSE_REPLY}) {
    town.server.fault({.path = "/run/start", .kind = kind, .status = 200});
    EXPECT_FALSE(deploy());
    EXPECT_TRUE(stage.has("EntryNotice"));
    game.close_modal();
  }
  const std::string known = town.server.service.player(town.player()).own["run"]["run_id"].text();
  EXPECT_FALSE(known.empty());
  ASSERT_TRUE(deploy());
  EXPECT_EQ(run, known);
  EXPECT_EQ(game.run.run_foods, list_of(food));
  EXPECT_EQ(game.profile->state["farm"]["foods"][food].whole(), 2) << "eaten once";
}

TEST_F(ServerRun, what_the_last_game_could_not_report_comes_with_the_next_sign_in) {
  ASSERT_TRUE(deploy());
  town.server.fault({.op = "run_finish", .kind = Fault::LOSE_REQUEST, .times = 100});
  run_life::finish(game, true);
  ASSERT_TRUE(shows_summary());
  EXPECT_EQ(rewarded, 0);
  game.run = {};                                           // the program has ended here
  game.phase = Phase::SELECT;
  const std::string player = town.player();
  town.server.heal();
  // Another player signs in with the report still kept. It must be neither sent for him nor thrown
  // away, for its owner comes back below.
  town.sign_in(town.add_player());
  stage.run(0.5);
  EXPECT_EQ(rewarded, 0) << "it is not his";
  town.sign_in(player);
  EXPECT_TRUE(stage.wait_for([this] { return rewarded == 1 && !files::exists(files::user("run_reports.json")); }));
  expect_paid_once();
}

// Its place would be taken by the next run.
TEST_F(ServerRun, that_the_server_wants_to_hear_of_later_is_not_given_up_for_the_next) {
  for (const Fault& later : {Fault{.status = 429, .text = "Too many requests; retry later"}, Fault{.status = 503, .text = "Storage unavailable"}}) {
    SCOPED_TRACE(later.text);
    Fault refused = later;
    refused.op = "run_finish", refused.kind = Fault::REFUSE, refused.times = 100;
    rewarded = 0;
    ASSERT_TRUE(deploy());
    town.server.fault(refused);
    run_life::finish(game, true);
    ASSERT_TRUE(shows_summary());
    game_ends();
    // game_ends() has healed the server, so the refusal is set again; otherwise the sign-in could
    // deliver the report and nothing would hold back the start.
    town.server.fault(refused);
    town.sign_in(town.player());
    EXPECT_FALSE(deploy());
    EXPECT_TRUE(stage.has("EntryNotice"));
    town.server.heal();
    game.close_modal();
    // The waiting report is delivered before the new run begins, which is why rewarded is 1
    // although the new run has not ended.
    EXPECT_TRUE(deploy());
    EXPECT_EQ(rewarded, 1);
    game_ends();
  }
}

TEST_F(ServerRun, that_is_still_to_be_told_outlives_a_late_answer_to_the_one_before) {
  ASSERT_TRUE(deploy());
  town.server.fault({.op = "run_finish", .kind = Fault::LOSE_REQUEST, .times = 100});
  run_life::finish(game, true);
  ASSERT_TRUE(shows_summary());
  game_ends();
  // The sign-in sends the first run's report, whose answer is held for 12 seconds. The start gets
  // its own answer sooner, so the second run is under way when the late one arrives.
  town.server.fault({.op = "run_finish", .kind = Fault::SLOW, .seconds = 12});
  town.sign_in(town.player());
  stage.run(0.5);
  ASSERT_TRUE(deploy());                                   // asks as well, and is answered at once
  EXPECT_EQ(rewarded, 1);
  town.server.fault({.op = "run_finish", .kind = Fault::SILENT, .times = 100});
  run_life::finish(game, true);
  // 13 seconds outlast the slow answer's 12. It must not clear away the second run's kept report,
  // which the next sign-in delivers: rewarded goes from 1 to 2.
  stage.run(13);
  game_ends();
  town.sign_in(town.player());
  EXPECT_TRUE(stage.wait_for([this] { return rewarded == 2; }));
}

TEST_F(ServerRun, a_kept_report_that_cannot_be_read_is_set_aside) {
  // JSON cut off inside a string. The text must survive unchanged under a new name, while the new
  // run is reported as usual.
  const std::string broken = R"({"somebody": {"op": "run_fin)";
  files::save(files::user("run_reports.json"), broken);
  ASSERT_TRUE(deploy());
  run_life::finish(game, true);
  ASSERT_TRUE(shows_summary());
  int kept = 0;
  for (const std::string& name : files::list(files::user())) kept += name.starts_with("run_reports.json.unread-") && files::read(files::user(name)) == broken;
  EXPECT_EQ(kept, 1);
  expect_paid_once();
}

TEST_F(ServerRun, of_the_last_game_that_is_lost_is_not_lost_in_silence) {
  ASSERT_TRUE(deploy());
  town.server.fault({.op = "run_finish", .kind = Fault::LOSE_REQUEST, .times = 100});
  run_life::finish(game, true);
  ASSERT_TRUE(shows_summary());
  game.run = {};
  game.phase = Phase::SELECT;
  // The summary is closed before the sign-in, so the message looked for below has to come from the
  // kept report.
  game.close_modal();
  town.server.heal();
  clocks::advance(7 * 3600);                               // so long no server waits
  town.sign_in(town.player());
  EXPECT_TRUE(stage.wait_for([this] { return stage.shows("Not saved: This run was not found (it may have timed out)."); }));
  EXPECT_FALSE(files::exists(files::user("run_reports.json")));
}

// The victory's report waits when the player presses "Abandon active run": it is told of first, or the run goes on.
TEST_F(ServerRun, that_was_won_is_not_abandoned_before_its_report_is_told) {
  ASSERT_TRUE(deploy());
  const Fault refused{.op = "run_finish", .kind = Fault::REFUSE, .times = 100, .status = 503};
  town.server.fault(refused);
  run_life::finish(game, true);
  ASSERT_TRUE(shows_summary());
  game_ends();
  town.server.fault(refused);
  // The report goes first and is refused, so giving up fails and the server keeps the run. After
  // heal() the same call delivers the report and succeeds.
  EXPECT_TRUE(abandon().has("error"));
  EXPECT_FALSE(town.server.service.player(town.player()).own["run"].empty());
  town.server.heal();
  EXPECT_FALSE(abandon().has("error"));
  expect_paid_once();
}

// Neither the server nor the disk has taken the victory when another device signs the player out.
TEST_F(ServerRun, that_was_won_on_a_full_disk_is_not_abandoned_either) {
  ASSERT_TRUE(deploy());
  // nowhere becomes a plain file, so nothing can be saved beneath it once it is the user folder.
  // Both paths are taken before the folder changes.
  const std::string home = files::user(), nowhere = files::user("file");
  files::jot(nowhere, "no folder");
  files::set_user_folder(nowhere);
  town.server.fault({.op = "run_finish", .kind = Fault::REFUSE, .times = 100, .status = 503});
  settlement::settle_mission_win(game);
  ASSERT_TRUE(stage.wait_for([this] { return game.run.reward_result.has("error"); }));
  // This clears game.run as well. With disk and server both refusing, the report that abandon()
  // delivers must have been held elsewhere in memory.
  game_ends();
  EXPECT_FALSE(abandon().has("error"));
  expect_paid_once();
  files::set_user_folder(home);
}

TEST_F(ServerRun, who_leaves_gives_it_up_there_too) {
  ASSERT_TRUE(deploy());
  for (bool heard : {false, true}) {
    // After a refusal the server still has the run, so the first round stays in the fight with a
    // notice; the second is heard and leads to the base.
    if (!heard) town.server.fault({.path = "/run/abandon", .kind = Fault::REFUSE, .status = 503});
    journey::confirm_base(game);
    stage.press("Confirm");
    stage.wait_for([&] { return heard ? game.base_menu != nullptr : stage.has("EntryNotice"); });
    EXPECT_EQ(battle::on(game), !heard);
  }
  EXPECT_TRUE(town.server.service.player(town.player()).own["run"].empty());
}

TEST_F(ServerRun, is_left_though_the_answer_was_lost_and_does_not_stop_the_next) {
  // Unlike a refusal, a lost answer leaves open whether the server has given the run up. The game
  // leaves in both cases, and the next start must cope with either.
  for (const Fault::Kind kind : {Fault::LOSE_REPLY, Fault::LOSE_REQUEST}) {
    ASSERT_TRUE(deploy());
    town.server.fault({.path = "/run/abandon", .kind = kind});
    journey::confirm_base(game);
    stage.press("Confirm");
    ASSERT_TRUE(stage.wait_for([this] { return !battle::on(game); })) << "the server may have given it up: it would never be paid";
    clocks::advance(2 * 60);
    game.kind = {"stage_01", 1, false, true};
  }
  EXPECT_TRUE(deploy());
}

TEST_F(ServerRun, nothing_happens_in_the_fight_while_the_player_is_leaving_it) {
  ASSERT_TRUE(deploy());
  town.server.fault({.path = "/run/abandon", .kind = Fault::SLOW, .seconds = 5});
  journey::confirm_base(game);
  stage.run(0.5);
  const double fought = game.run.elapsed;
  // 0.08 and 4 seconds stay below the slow answer's 5, so the fight is still on but must stand
  // still: elapsed keeps the value read while the question was open.
  stage.press("Confirm", {.seconds = 0.08});
  stage.run(4);
  EXPECT_TRUE(battle::on(game));
  EXPECT_EQ(game.run.elapsed, fought);
  EXPECT_TRUE(stage.wait_for([&] { return game.base_menu != nullptr; }));
}

TEST_F(ServerRun, nobody_quits_before_his_victory_is_saved) {
  ASSERT_TRUE(deploy());
  // With two requests lost, the win is still unsaved when the player confirms that he quits. The
  // program must stay until the retry has got through.
  town.server.fault({.op = "run_finish", .kind = Fault::LOSE_REQUEST, .times = 2});
  settlement::settle_mission_win(game);
  stage.run(0.3);
  pause_menu::confirm_quit(game);
  stage.press("Confirm");
  ASSERT_TRUE(stage.wait_for([&] { return stage.has("SaveFailed"); }));
  EXPECT_FALSE(machine::asked_to_quit());
  stage.press("Retry save and exit");
  EXPECT_TRUE(stage.wait_for([] { return bool(machine::asked_to_quit()); }));
  expect_paid_once();
}

TEST_F(ServerRun, the_server_hears_that_the_player_is_there_and_tells_of_his_mail) {
  town.give([](Value& state) { state.push("mail", dict_of("id", "m", "title", "", "body", "", "claimed", false, "rewards", dict_of("coins", 1), "read", false)); });
  const std::string token = town.client->token;
  // Nothing is pressed here: 46 seconds are enough for the client to call by itself and learn of
  // the one mail.
  stage.run(46);
  EXPECT_TRUE(stage.wait_for([&] { return town.client->waiting_mail() == 1; }));
  town.server.service.end_sessions(town.player(), "Signed in on another screen");
  int elsewhere = 0;
  // Connected before time moves on, so the signal cannot be missed. A sign-out that is not by
  // another screen would add 0.
  town.client->signed_out.connect([&](bool by_another) { elsewhere += by_another; });
  stage.run(46);
  EXPECT_TRUE(stage.wait_for([&] { return elsewhere == 1; }));
}
