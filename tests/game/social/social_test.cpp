// What players earn together arrives once, whatever the line, the server and their own sign-ins do.
#include <gtest/gtest.h>
#include "base/clocks.h"
#include "base/files.h"
#include "game/hub/places.h"
#include "game/rules/outpost_shop.h"
#include "game/rules/player_profile.h"
#include "game/social/outbox.h"
#include "game/social/social_client.h"
#include "game/social/social_records.h"
#include "stage/town.h"

namespace {

constexpr double STEP = 100e6;                         // the first one, worth 50 crystals

// Keeps its own copies of the route and the payload for as long as the question is open. The reply
// is written through the reference when the answer comes, so the target must live until then.
Task put(SocialClient& social, std::string route, Value payload, Value& into) { into = co_await social.ask_in_turn(route, payload); }

// The town comes first among the members because the game and the client are references taken from
// it. Its server keeps its records in a file.
struct Social : testing::Test {
  Town town{files::user("server.sqlite3")};
  Game& game = town.game;
  SocialClient& social = SocialClient::of(game);

  // The clock starts on the day that claim() names, so the damage done in a test belongs to the
  // day whose reward is claimed.
  Social() { clocks::drive(double(clocks::unix_time("2026-09-21T12:00:00"))); }  // a Monday evening at the gate

  // Asks as the game does and runs the stage until the answer is there. Errors come back as part
  // of the reply, since some tests expect them.
  Value ask(const std::string& route, const Value& payload = Value::dict()) {
    Value reply;
    Task task = put(social, route, payload, reply);
    EXPECT_TRUE(town.stage.wait_for([&] { return task.done(); })) << route;
    return reply;
  }
  // Others, or this player from elsewhere, without a game.
  Value by(const std::string& player, const std::string& route, const Value& payload = Value::dict()) {
    return town.caller(player).social(route, payload);
  }
  std::string fight() { return ask("/raid/start", dict_of("kind", "world", "hero", "jane"))["run_id"].text(); }
  // Takes the run's id from outside, so that the same fight can be reported a second time after
  // its answer was lost.
  Value report(const std::string& run, double damage) { return ask("/raid/finish", dict_of("run_id", run, "damage", damage, "elapsed", 60.0, "defeated", false)); }
  Value claim() { return ask("/world/claim", dict_of("day", "2026-09-21", "threshold", STEP)); }
  // Reads the record on the server, which may be ahead of what the game has heard.
  int64_t crystals() { return town.server.service.record(town.player())["crystals"].whole(); }
};

}  // namespace

TEST_F(Social, a_fight_and_its_reward_count_once_whatever_the_line_does) {
  // Keeps the wait short for the fault that gives no answer.
  town.client->patience = 0.5;
  const int64_t before = crystals();
  int fights = 0;
  for (Fault::Kind kind : {Fault::LOSE_REPLY, Fault::DIE, Fault::SILENT}) {
    const std::string run = fight();
    town.server.fault({.op = "/raid/finish", .kind = kind, .commands = 12});
    EXPECT_TRUE(report(run, STEP).has("error"));
    // The same run is reported again. Whether or not the first report was booked, the damage may
    // grow by a single STEP per fight: 1, 2 and 3 of them after the three rounds.
    EXPECT_FALSE(report(run, STEP).has("error"));
    EXPECT_EQ(social_records::world_boss(ask("/status")).damage, STEP * ++fights);
  }
  EXPECT_TRUE(ask("/raid/start", dict_of("kind", "world", "hero", "jane")).has("error")) << "three a day";
  // Three claims run into different faults and their replies are not looked at. Together with the
  // undisturbed one that follows they may bring 50 crystals, not 100 or more.
  for (Fault::Kind kind : {Fault::LOSE_REQUEST, Fault::LOSE_REPLY, Fault::CHANGED}) {
    town.server.fault({.op = "/world/claim", .kind = kind});
    claim();
  }
  EXPECT_FALSE(claim().has("error"));
  EXPECT_EQ(crystals(), before + 50);
  ask("/status");
  EXPECT_EQ(game.profile->state["crystals"].whole(), before + 50);
  EXPECT_EQ(game.profile->state["daily"]["world"].whole(), 3);
}

TEST_F(Social, an_older_record_is_not_taken_but_what_was_said_is) {
  report(fight(), STEP);
  // Holds the answer back, so that the reward is booked on the server while the game still waits
  // for it.
  town.server.fault({.op = "/world/claim", .kind = Fault::HOLD});
  Value reply;
  Task task = put(social, "/world/claim", dict_of("day", "2026-09-21", "threshold", STEP), reply);
  // The same player asks from elsewhere: 50 earned shows that the claim has been carried out and
  // that its record is settled.
  ASSERT_TRUE(town.stage.wait_for([this] { return by(town.player(), "/status")["earned_crystals"].whole() == 50; }));
  // Changes the record after the claim, which makes the one behind the held answer the older of
  // the two. Taking it would undo these coins, while what the reply itself says, the 50 crystals,
  // must still get through.
  town.give([](Value& state) { state.set("coins", 4321); });
  town.client->renew();
  ASSERT_TRUE(town.stage.wait_for([&] { return task.done(); }));
  town.stage.run(0.1);
  EXPECT_EQ(reply["earned_crystals"].whole(), 50);
  EXPECT_EQ(game.profile->state["coins"].whole(), 4321);
  EXPECT_EQ(game.profile->state, town.server.service.record(town.player()));
}

TEST_F(Social, one_question_at_a_time_and_none_stays_open_after_a_sign_out) {
  Value first, second;
  // With no answer coming, the question would stay open, which keeps the client busy until the
  // sign-in ends it.
  town.server.fault({.op = "/status", .kind = Fault::SILENT});
  Task lost = put(social, "/status", Value::dict(), first);
  EXPECT_TRUE(social.busy());
  town.sign_in(town.add_player());                     // the request goes with whoever asked
  EXPECT_FALSE(social.busy());
  // What was known of the former player is gone as well, so the next status can be nobody's but
  // the new player's.
  EXPECT_TRUE(SocialClient::status(game).is_none());
  EXPECT_EQ(ask("/status")["player_id"].text(), town.player());
  EXPECT_EQ(SocialClient::status(game)["player_id"].text(), town.player());
}

TEST_F(Social, a_guild_refuses_whoever_has_no_right) {
  const std::string ann = town.player(), bea = town.add_player(), cat = town.add_player();
  town.give([](Value& state) { state.set("diamonds", 600); });
  // Both tries carry the same request id, by which the second can be known as the same order. Of
  // 600 diamonds 100 are left: the guild costs 500 and is paid once.
  const Value form = dict_of("name", "Night Watch", "icon", "owl", "request_id", "0123456789abcdef0123456789abcdef");
  town.server.fault({.op = "/guild/create", .kind = Fault::LOSE_REPLY});
  EXPECT_TRUE(ask("/guild/create", form).has("error"));
  const std::string guild = ask("/guild/create", form)["guild"]["id"].text();
  EXPECT_FALSE(guild.empty());
  EXPECT_EQ(outpost_shop::cash_total(town.server.service.record(ann)), 100) << "paid once";

  EXPECT_EQ(by(bea, "/guild/join", dict_of("guild", guild))["guild"]["my_role"].text(), "member");
  const char* refused = "Social operation not allowed";
  EXPECT_EQ(by(bea, "/guild/kick", dict_of("player", ann))["error"].text(), refused);
  EXPECT_EQ(by(bea, "/guild/settings", dict_of("join_mode", "closed"))["error"].text(), refused);
  EXPECT_EQ(by(cat, "/guild/notice", dict_of("text", "Hello"))["error"].text(), refused) << "a stranger";
  EXPECT_FALSE(ask("/guild/settings", dict_of("join_mode", "approval")).has("error"));
  by(cat, "/guild/join", dict_of("guild", guild));
  // Under approval the stranger's joining is just a request. A member may not accept it; as soon
  // as Bea is vice, the same call works and the guild has three members.
  EXPECT_EQ(by(bea, "/guild/request/accept", dict_of("player", cat))["error"].text(), refused);
  ask("/guild/vice", dict_of("player", bea, "on", true));
  EXPECT_EQ(by(bea, "/guild/request/accept", dict_of("player", cat))["guild"]["members"].size(), 3u);

  ask("/guild/leave");
  // When the leader leaves, the vice takes over. The one who left can't come straight back, which
  // is told by a code and not just by words.
  EXPECT_EQ(by(bea, "/status")["guild"]["my_role"].text(), "leader");
  EXPECT_EQ(ask("/guild/join", dict_of("guild", guild))["code"].text(), "guild_cooldown");
}

TEST_F(Social, every_role_has_its_rights_and_no_others) {
  // Says for each role whether the route is open to it. Strangers have no column, as they are
  // refused throughout.
  struct Case { const char* route; Value payload; bool leader, vice, member; };
  const Caller ann = town.caller(), bea = town.caller(), cat = town.caller(), dan = town.caller(), stranger = town.caller();
  town.server.service.change(ann.id, [](Value& state) { state.set("diamonds", 500); });
  const Value guild = dict_of("guild", ann.social("/guild/create", dict_of("name", "Night Watch", "icon", "owl", "request_id", "0123456789abcdef0123456789abcdef"))["guild"]["id"]);
  // These three join while the guild is still open. The stranger comes after the change to
  // approval and so remains a request, which the case with the rejection needs.
  for (const Caller* one : {&bea, &cat, &dan}) one->social("/guild/join", guild);
  ann.social("/guild/vice", dict_of("player", bea.id, "on", true));
  ann.social("/guild/settings", dict_of("join_mode", "approval"));
  stranger.social("/guild/join", guild);
  // The cases share one guild, so their order matters: Dan is made vice and then member again, and
  // Bea is thrown out after the cases in which her rights as vice count.
  const Case cases[] = {
      {"/guild/notice", dict_of("text", "Boss at six"), true, true, false},
      {"/guild/notice", dict_of("text", std::string(190, 'x') + std::string(20, '\n') + "See you"), true, true, false},  // empty lines don't count
      {"/guild/settings", dict_of("join_mode", "approval"), true, false, false},
      {"/guild/vice", dict_of("player", dan.id, "on", true), true, false, false},
      {"/guild/vice", dict_of("player", dan.id, "on", false), true, false, false},
      {"/guild/boss/open", dict_of("boss", "gatequeen", "level", 1), true, false, false},
      {"/guild/talent/upgrade", dict_of("skill", "crit", "request_id", "1"), true, false, false},
      {"/guild/talent/select", dict_of("skill", "crit", "request_id", "2"), true, false, false},
      {"/guild/request/reject", dict_of("player", stranger.id), true, true, false},
      {"/guild/kick", dict_of("player", bea.id), true, false, false},
      {"/guild/promote", dict_of("player", dan.id), true, false, false},
  };
  for (const Case& one : cases) {                      // whoever may not comes first: nothing has changed then
    for (auto [who, may] : {std::pair(&stranger, false), std::pair(&cat, one.member), std::pair(&bea, one.vice), std::pair(&ann, one.leader)}) {
      const Value reply = who->social(one.route, one.payload);
      // A reply without an error reads as an empty text, so "" stands for permission.
      EXPECT_EQ(reply["error"].text(), may ? "" : "Social operation not allowed") << one.route << " " << (who == &ann ? "leader" : who == &bea ? "vice" : who == &cat ? "member" : "stranger");
    }
  }
}

// A developer's game without a server: the same program answers as the service on this machine.
TEST_F(Social, without_a_server_what_waits_arrives_once_and_a_guild_is_paid_once) {
  game.profile = make<PlayerProfile>();
  PlayerProfile& profile = *game.profile;
  // 300 and 300 together are enough for the 500 that a guild costs, though neither is alone; 100
  // remain.
  profile.state.set("cash_market", 300);
  profile.state.set("diamonds", 300);
  // Nobody is expected to listen on this port, so the game has to say that the service is
  // unavailable. After that the town's own server takes the place of the local one.
  social.local->address = "http://127.0.0.1:1";
  EXPECT_EQ(ask("/status")["error"].text(), "Local service unavailable. Please try again.");
  social.local->address = town.server.wire.url();
  town.server.service.of_one_game = true;

  const Value form = dict_of("name", "Night Watch", "icon", "owl", "request_id", "0123456789abcdef0123456789abcdef");
  town.server.fault({.path = "/guild/create", .kind = Fault::LOSE_REPLY});
  EXPECT_TRUE(ask("/guild/create", form).has("error"));
  EXPECT_EQ(outpost_shop::cash_total(profile.state), 100);
  // The lost reply has left the form waiting in the profile. Asking for the status sends it again
  // first, without a second payment, and then clears it away.
  EXPECT_EQ(ask("/status")["guild"]["name"].text(), "Night Watch") << "the same form is sent again";
  EXPECT_EQ(outpost_shop::cash_total(profile.state), 100);
  EXPECT_FALSE(profile.state.has("guild_creation_pending"));

  const Value event = dict_of("id", "run 1", "missions", 1, "kills", 70);
  // The same event is queued twice and both calls report success, yet its 70 kills may count once.
  EXPECT_TRUE(outbox::queue(profile, "/quest/event", event) && outbox::queue(profile, "/quest/event", event));
  town.server.fault({.path = "/quest/event", .kind = Fault::LOSE_REPLY});
  // The first flush loses its reply, so the event has to stay in the queue although the server has
  // it. The second empties the queue, and the count below is still 70.
  for (bool arrives : {false, true}) {
    auto sent = social.flush();
    ASSERT_TRUE(town.stage.wait_for([&] { return sent.done(); }));
    EXPECT_EQ(outbox::first(profile).is_none(), arrives);
  }
  EXPECT_EQ(ask("/status")["guild"]["quests"][1]["count"].whole(), 70);

  // What is played while the service is away arrives by itself when it is back.
  profile.persistent = true;
  profile.path = files::user("save.json");
  town.server.fault({.path = "/quest/event", .kind = Fault::LOSE_REQUEST});
  social.tell_of_run("run 2", true, 30);
  // First waits for the failed try: the client is idle and the event is still queued. Then the
  // queue must become empty without the test sending anything, and 70 and 30 kills make 100.
  ASSERT_TRUE(town.stage.wait_for([&] { return !social.busy() && !outbox::first(profile).is_none(); }));
  ASSERT_TRUE(town.stage.wait_for([&] { return outbox::first(profile).is_none(); }));
  EXPECT_EQ(ask("/status")["guild"]["quests"][1]["count"].whole(), 100);
}

TEST_F(Social, without_a_server_a_refusal_is_told_and_not_asked_for_again) {
  game.profile = make<PlayerProfile>();
  game.profile->state.set("diamonds", 500);
  social.local->address = town.server.wire.url();
  town.server.service.of_one_game = true;
  ask("/guild/create", dict_of("name", "Night Watch", "icon", "owl", "request_id", "0123456789abcdef0123456789abcdef"));
  places::open(game, "guild");
  ASSERT_TRUE(town.stage.wait_for([this] { return town.stage.has("GuildJoinMode_closed"); }));
  town.stage.run(0.5);
  // The service answers here, but with a refusal. Its own words must reach the player rather than
  // the general message about a service that is unavailable.
  town.server.fault({.path = "/guild/settings", .kind = Fault::REFUSE, .status = 409, .text = "Guild full"});
  town.stage.press("GuildJoinMode_closed");
  EXPECT_TRUE(town.stage.wait_for([this] { return town.stage.shows("Guild full"); }));
}
