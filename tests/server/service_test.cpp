// What the stand-in server promises, so that what is tried against it means something.
#include <gtest/gtest.h>
#include "base/clocks.h"
#include "base/files.h"
#include "base/package.h"
#include "base/text.h"
#include "game/rules/expedition_rules.h"
#include "game/rules/progression_rules.h"
#include "stage/fixture.h"
#include "server/accounts.h"
#include "server/first_setup.h"
#include "server/stand_in.h"

namespace {

struct Server : testing::Test {
  Service service;
  int serial = 0;

  Value ask(const std::string& path, const Value& body = Value::dict(), const std::string& token = "") { return service.answer({"POST", path, token, body}).body; }
  Value get(const std::string& path, const std::string& token = "") { return service.answer({"GET", path, token}).body; }
  std::string error(const std::string& path, const Value& body = Value::dict(), const std::string& token = "") { return ask(path, body, token)["error"].text(); }

  struct Player { std::string id, token; };
  Player join(const std::string& kind = "google") {
    const std::string id = accounts::add(service, kind);
    first_setup::finish(service, id);
    return {id, accounts::signed_in(service, id, true).body["token"].text()};
  }
  Value transact(const Player& player, const std::string& operation, const Value& arguments, std::string request = "") {
    if (request.empty()) request = "request " + std::to_string(serial++);
    return ask("/transaction", dict_of("op", operation, "args", arguments, "revision", service.revision(player.id), "request_id", request), player.token);
  }
  void give(const Player& player, const std::function<void(Value& state)>& what) { service.change(player.id, what); }
};

constexpr const char *DEVICE = "11111111111111111111111111111111", *OTHER = "22222222222222222222222222222222";

}  // namespace

TEST_F(Server, signs_in_by_name_and_password) {
  const Value ada = dict_of("username", "Ada_1", "password", "correct horse battery", "email", "ada@example.com");
  struct Row { const char *username, *password, *error; } refused[] = {
      {"ad", "correct horse battery", "Username: 3–24 letters, numbers or underscore"},
      {"ada lovelace", "correct horse battery", "Username: 3–24 letters, numbers or underscore"},
      {"Ada_1", "too short", "Password must contain 12–128 characters"}};
  for (const Row& row : refused) EXPECT_EQ(error("/auth/register", dict_of("username", row.username, "password", row.password)), row.error);

  const std::string player = ask("/auth/register", ada)["player_id"].text();
  EXPECT_FALSE(player.empty());
  EXPECT_EQ(ask("/auth/register", ada)["player_id"].text(), player) << "the first reply was lost";
  EXPECT_EQ(error("/auth/register", dict_of("username", "ada_1", "password", "something else entirely")), "Username already exists");
  clocks::advance(120);
  EXPECT_EQ(error("/auth/register", ada), "Username already exists");

  EXPECT_EQ(ask("/auth/login", dict_of("username", "ADA_1", "password", "correct horse battery"))["player_id"].text(), player);
  for (const char* name : {"Ada_1", "Nobody", "' OR 1=1 --"}) EXPECT_EQ(error("/auth/login", dict_of("username", name, "password", "wrong horse")), "Invalid login");
  EXPECT_FALSE(text::contains(accounts::of(service, player)["password"].text(), "horse"));
}

TEST_F(Server, a_lost_password_is_set_anew_with_a_link_that_holds_once) {
  std::string mail;
  service.send_mail = [&mail](auto&, auto& words) { mail = words; };
  ask("/auth/register", dict_of("username", "ada", "password", "correct horse battery", "email", "ada@example.com"));
  EXPECT_EQ(error("/auth/forgot", dict_of("email", "nobody@example.com")), "");
  EXPECT_EQ(mail, "");
  ask("/auth/forgot", dict_of("email", "Ada@example.com"));
  const std::string code = text::split(mail, "code=")[1];
  EXPECT_FALSE(text::contains(service.answer({"GET", "/auth/reset", "", Value::dict(), "code=</script><script>x"}).page, "<script>x"));
  EXPECT_EQ(error("/auth/reset", dict_of("code", code, "typed", "a new long password")), "");
  EXPECT_EQ(error("/auth/login", dict_of("username", "ada", "password", "correct horse battery")), "Invalid login");
  EXPECT_EQ(error("/auth/login", dict_of("username", "ada", "password", "a new long password")), "");
  for (const double later : {120.0, -double(clocks::DAY)}) {  // the clock had run ahead, and is put right
    clocks::advance(later);
    EXPECT_EQ(error("/auth/reset", dict_of("code", code, "typed", "yet another password")), "This link has expired.");
  }
}

TEST_F(Server, nobody_is_called_what_reads_like_the_staff) {
  const Player player = join();
  for (const char* name : {"admin", "Admin", "\u0430dmin", "ADM\u0406N", "Tr\u0435lvo", "st\u03b1ff"})
    EXPECT_EQ(ask("/auth/name-check", dict_of("display_name", name), player.token)["reason"].text(), "reserved") << name;
  for (const char* name : {"Mali", "มะลิ", "\u0414\u0438\u043c\u0430", "Administra", "Devin"})
    EXPECT_TRUE(ask("/auth/name-check", dict_of("display_name", name), player.token)["ok"].flag()) << name;
}

TEST_F(Server, a_mailbox_that_nobody_opens_does_not_grow_without_end) {
  const Player receiver = join();
  const std::string uid = accounts::of(service, receiver.id)["uid"].text();
  service.change(receiver.id, [](Value& state) { state.set("mail", list_of(dict_of("id", "gift", "kind", "system", "title", "Harvest", "body", "", "rewards", dict_of("coins", 5), "claimed", false))); });
  for (int sender = 0; sender < 8; sender++) {
    const Player from = join();
    for (int i = 0; i < 20; i++) EXPECT_EQ(error("/mail/send", dict_of("to", uid, "subject", "Buy " + std::to_string(i), "body", "cheap gold"), from.token), "");
  }
  const Value mails = service.record(receiver.id)["mail"];
  EXPECT_EQ(mails.size(), 100u);
  EXPECT_EQ(mails[0]["id"].text(), "gift") << "what brings something stays";
  EXPECT_EQ(mails[99]["title"].text(), "Buy 19") << "and so do the newest";
}

TEST_F(Server, a_guest_is_known_by_his_key_until_he_links_an_account) {
  const Value guest = ask("/auth/guest");
  const std::string key = guest["guest_key"].text(), player = guest["player_id"].text();
  EXPECT_EQ(ask("/auth/guest", dict_of("key", key))["player_id"].text(), player);
  EXPECT_NE(ask("/auth/guest")["player_id"].text(), player);
  EXPECT_EQ(error("/auth/guest", dict_of("key", "another")), "Guest account not found");
  const Value ada = dict_of("username", "ada", "password", "correct horse battery");
  EXPECT_EQ(error("/auth/guest/upgrade", ada, join("google").token), "Operation not allowed") << "a stolen token is no way to a new password";

  const std::string hand_off(48, 'a');
  const Value begun = ask("/auth/link/begin", dict_of("provider", "google", "app", hand_off), guest["token"].text());
  EXPECT_TRUE(text::ends(begun["url"].text(), "/auth/google/start?app=" + hand_off));
  ask("/auth/google/start", dict_of("app", hand_off, "typed", "Nok"));
  EXPECT_TRUE(ask("/auth/app/poll", dict_of("id", hand_off))["linked"].flag());
  const Value refused = ask("/auth/guest", dict_of("key", key));
  EXPECT_EQ(refused["code"].text(), "guest_linked");
  EXPECT_EQ(refused["method"].text(), "google");
  EXPECT_EQ(refused["uid"].text(), guest["uid"].text());

  const Value another = ask("/auth/guest");
  const std::string second(48, 'b');
  ask("/auth/link/begin", dict_of("provider", "google", "app", second), another["token"].text());
  ask("/auth/google/start", dict_of("app", second, "typed", "nok"));
  EXPECT_EQ(ask("/auth/app/poll", dict_of("id", second))["login_error"].text(), "already_linked");
}

TEST_F(Server, a_browser_signs_the_game_in) {
  std::vector<std::string> players;
  for (const char* id : {"a", "b"}) {
    const std::string hand_off(48, id[0]);
    EXPECT_TRUE(ask("/auth/app/poll", dict_of("id", hand_off))["pending"].flag());
    EXPECT_TRUE(text::contains(service.answer({"GET", "/auth/facebook/start", "", Value::dict(), "app=" + hand_off}).page, "Confirm"));
    ask("/auth/facebook/start", dict_of("app", hand_off, "typed", "Nok"));
    const Value code = dict_of("code", ask("/auth/app/poll", dict_of("id", hand_off))["login"]);
    players.push_back(ask("/auth/redeem", code)["player_id"].text());
    EXPECT_EQ(ask("/auth/redeem", code)["player_id"].text(), players.back()) << "the first reply was lost";
    clocks::advance(120);
    EXPECT_EQ(error("/auth/redeem", code), "Sign-in failed");
  }
  EXPECT_FALSE(players[0].empty());
  EXPECT_EQ(players[0], players[1]) << "the same account is the same player";
}

// A browser keeps the number of a link for ten minutes, and somebody else may sign in there meanwhile.
TEST_F(Server, who_signs_in_after_somebody_has_linked_an_account_gets_their_own) {
  const Player first = join();
  const Value begun = ask("/auth/link/begin", dict_of("provider", "google"), first.token);
  const std::string cookie = text::split(begun["cookie"].text(), ";")[0], query = text::split(begun["url"].text(), "?")[1];
  auto leave_for = [&](const std::string& provider, const std::string& with) {
    const std::string page = service.answer({.method = "GET", .path = "/auth/" + provider + "/start", .query = with, .cookie = "theme=dark; " + cookie}).page;
    return text::split(page, R"(\"app\":\")").back().substr(0, 48);
  };
  const std::string linking = leave_for("google", query);
  auto confirm = [&](const std::string& id, const char* name) { return ask("/auth/google/start", dict_of("app", id, "typed", name, "game", "http://127.0.0.1:80/")); };
  EXPECT_EQ(confirm(linking, "Nok")["next"].text(), "http://127.0.0.1:80/");
  EXPECT_EQ(confirm(linking, "nok")["next"].text(), "http://127.0.0.1:80/") << "the first reply was lost";
  EXPECT_EQ(confirm(linking, "Mali")["error"].text(), "Sign-in expired. Please start again in the game.");

  const std::string next = confirm(leave_for("google", ""), "Mali")["next"].text();
  ASSERT_TRUE(text::contains(next, "#login="));
  EXPECT_NE(ask("/auth/redeem", dict_of("code", text::split(next, "#login=")[1]))["player_id"].text(), first.id);
}

TEST_F(Server, one_screen_plays_and_another_may_take_over) {
  const Player first = join();
  auto again = [&] { return accounts::signed_in(service, first.id, true).body["token"].text(); };
  EXPECT_EQ(ask("/auth/claim", dict_of("device", DEVICE), first.token)["others"].whole(-1), 0);
  const std::string same_device = again();
  EXPECT_EQ(ask("/auth/claim", dict_of("device", DEVICE), same_device)["others"].whole(-1), 0);
  EXPECT_EQ(error("/heartbeat", {}, first.token), "Sign in required");

  const std::string elsewhere = again();
  EXPECT_EQ(ask("/auth/claim", dict_of("device", OTHER), elsewhere)["others"].whole(), 1);
  EXPECT_EQ(error("/heartbeat", {}, same_device), "");
  ask("/auth/claim", dict_of("device", OTHER, "force", true), elsewhere);
  EXPECT_EQ(error("/heartbeat", {}, same_device), "Signed in on another screen");
  ask("/auth/logout", {}, elsewhere);
  EXPECT_EQ(error("/heartbeat", {}, elsewhere), "Sign in required");
}

TEST_F(Server, a_token_that_nobody_uses_dies) {
  const std::string player = join().id;
  struct Row { bool stay; int days; bool lives; } rows[] = {{false, 0, true}, {false, 2, false}, {true, 80, true}, {true, 91, false}};
  for (const Row& row : rows) {
    const std::string token = accounts::signed_in(service, player, row.stay).body["token"].text();
    clocks::advance(row.days * double(clocks::DAY));
    EXPECT_EQ(error("/heartbeat", {}, token).empty(), row.lives) << row.stay << " " << row.days;
  }
}

TEST_F(Server, nobody_plays_before_the_first_set_up_is_done) {
  const Player taken = join();
  const Value guest = ask("/auth/guest");
  const Player player{guest["player_id"].text(), guest["token"].text()};
  auto owed = [&] { return get("/auth/me", player.token)["setup"].size(); };
  EXPECT_EQ(owed(), 3u);
  EXPECT_EQ(transact(player, "mail_rules.sync", Value::list())["error"].text(), "Accept the Terms of Service first");
  EXPECT_EQ(error("/run/start", dict_of("stage", "stage_01", "floor", 1, "boss", false), player.token), "Accept the Terms of Service first");

  const std::string name = service.record(taken.id)["display_name"].text();
  struct Row { std::string name, reason; } names[] = {
      {"  ", "empty"}, {"A", "too_short"}, {"Eleven long", "too_long"}, {"Nok🐱", "characters"}, {"<b>", "characters"}, {"GM", "reserved"},
      {text::upper(name), "taken"}, {"Nok 7_-.", ""}, {"น้องแมวเหมียวใหญ่", "too_long"}, {"น้องแมวที่บ้าน", ""}};
  for (const Row& row : names) EXPECT_EQ(ask("/auth/name-check", dict_of("display_name", row.name), player.token)["reason"].text(), row.reason) << row.name;

  ask("/auth/setup", dict_of("terms", get("/auth/me", player.token)["terms_version"]), player.token);
  EXPECT_EQ(error("/auth/setup", dict_of("display_name", name), player.token), "Someone already has this name.");
  EXPECT_EQ(ask("/auth/setup", dict_of("display_name", " Nok "), player.token)["state"]["display_name"].text(), "Nok");
  ask("/auth/setup", dict_of("country", "th"), player.token);
  EXPECT_EQ(owed(), 0u);
  EXPECT_EQ(ask("/auth/setup", dict_of("display_name", "Another"), player.token)["display_name"].text(), "Nok") << "only the first name is free";
  EXPECT_TRUE(transact(player, "mail_rules.sync", Value::list())["result"].flag());
  EXPECT_NE(error("/auth/setup", dict_of("country", "JP"), player.token), "");

  give(taken, [](Value& state) { state.set("diamonds", 5000); });
  EXPECT_EQ(transact(taken, "profile_identity.rename", list_of("nok"))["error"].text(), "Someone already has this name.");
  for (const char* name : {"GM", "Nok🐱", "N"}) EXPECT_NE(transact(taken, "profile_identity.rename", list_of(name))["error"].text(), "") << name;
  EXPECT_TRUE(transact(taken, "profile_identity.rename", list_of("Somchai"))["result"].flag());
  EXPECT_EQ(ask("/auth/name-check", dict_of("display_name", "somchai"), player.token)["reason"].text(), "taken");
}

// Two players' records meet in the market: what leaves one reaches the other, once.
TEST_F(Server, what_is_sold_reaches_the_buyer_and_its_price_the_seller) {
  const Player bea = join(), ada = join(), guest = join("guest");
  for (const Player& player : {bea, ada, guest}) give(player, [](Value& state) {
    state.set("market_license", true);
    state.set("coins", 10'000);
    state.set("diamonds", 1000);
    fixture::give_gear(state, 3);
  });
  const std::string piece = service.record(bea.id)["gear"].name_at(0);
  ASSERT_TRUE(transact(bea, "market.sell", list_of(piece, 50, 3))["result"].flag());
  EXPECT_FALSE(service.record(bea.id)["gear"].has(piece));
  const std::string listing = transact(ada, "market.list", Value::list())["result"][0]["id"].text();
  EXPECT_TRUE(text::begins(transact(guest, "market.purchase", list_of(listing, 1))["error"].text(), "Link your account"));

  const Value first = transact(ada, "market.purchase", list_of(listing, 1), "bought");
  EXPECT_TRUE(first["result"].flag());
  EXPECT_TRUE(transact(ada, "market.purchase", list_of(listing, 1), "bought")["result"].flag()) << "the first reply was lost";
  EXPECT_EQ(transact(ada, "market.purchase", list_of(listing, 1))["error"].text(), "Not enough items in this listing");
  EXPECT_EQ(service.record(ada.id)["diamonds"].whole(), 950);
  EXPECT_EQ(service.record(bea.id)["cash_market"].whole(), 45);
  ASSERT_EQ(service.record(ada.id)["mail"].size(), 1u);
  const size_t before = service.record(ada.id)["gear"].size();
  EXPECT_TRUE(transact(ada, "mail_rules.claim", list_of(service.record(ada.id)["mail"][0]["id"]))["result"].flag());
  EXPECT_EQ(service.record(ada.id)["gear"].size(), before + 1);

  const std::string unsold = service.record(bea.id)["gear"].name_at(0);
  transact(bea, "market.sell", list_of(unsold, 50, 3));
  clocks::advance(4 * 3600);
  const int64_t revision = service.revision(bea.id);
  EXPECT_TRUE(transact(ada, "market.list", Value::list())["result"].empty());
  EXPECT_EQ(service.record(bea.id)["mail"].size(), 2u) << "the receipt, and what came back";
  EXPECT_EQ(service.revision(bea.id), revision) << "a mail makes nobody refresh";
  EXPECT_EQ(ask("/heartbeat", {}, bea.token)["mail_count"].whole(), 2);
}

TEST_F(Server, a_run_is_started_once_and_reported_once) {
  const Player player = join();
  const Value stage = dict_of("stage", "stage_01", "floor", 1, "boss", false);
  auto start = [&] { return ask("/run/start", stage, player.token); };
  auto report = [&](const std::string& run, const std::string& request) {
    const Value kills = dict_of("id", run + "_kills_0", "day", progression_rules::day(), "kills", 300, "bosses", 0);
    return transact(player, "run_finish", list_of(dict_of("run_id", run, "won", true, "events", list_of(kills))), request);
  };
  const std::string run = start()["run_id"].text();
  EXPECT_EQ(start()["run_id"].text(), run) << "the first reply was lost";
  clocks::advance(1200);
  const Value first = report(run, "r");
  EXPECT_GT(first["result"]["coins"].whole(), 0);
  const Value state = service.record(player.id);
  EXPECT_EQ(report(run, "r")["result"], first["result"]);
  EXPECT_EQ(report(run, "another")["error"].text(), "No matching active run");
  EXPECT_EQ(service.record(player.id), state);

  const Value second = start();
  EXPECT_NE(second["run_id"].text(), run);
  EXPECT_EQ(second["pace"].whole(), 2) << "this floor is cleared";
  EXPECT_EQ(error("/run/abandon", {}, player.token), "");
  EXPECT_EQ(error("/run/abandon", {}, player.token), "");
  EXPECT_EQ(report(second["run_id"].text(), "s")["error"].text(), "No matching active run");

  struct Row { const char* stage; int floor; bool boss; const char* error; } refused[] = {
      {"nowhere", 1, false, "Invalid stage"}, {"stage_02", 1, false, "Sector locked"}, {"stage_01", 3, false, "Stage locked"}, {"stage_01", 0, false, "Stage locked"},
      {"stage_01", 1, true, "Boss cleared today / resets at 00:00 UTC+7."}};
  for (const Row& row : refused) EXPECT_EQ(error("/run/start", dict_of("stage", row.stage, "floor", row.floor, "boss", row.boss), player.token), row.error);
}

TEST_F(Server, ranks_everybody_by_his_best_test) {
  const Player ada = join(), bea = join();
  auto score = [&](const Player& player, const char* stage, double damage, int seconds) {
    const Value run = ask("/score", dict_of("route", "start", "hero", "jane", "stage", stage), player.token);
    clocks::advance(seconds);
    const Value result = dict_of("route", "submit", "run_id", run["run_id"], "damage", damage);
    const std::string first = error("/score", result, player.token);
    EXPECT_EQ(error("/score", result, player.token), first.empty() ? "No matching active run" : first) << "it counts once";
    clocks::advance(600);
    return first;
  };
  EXPECT_EQ(score(ada, "stage_01", 500, 35), "");
  EXPECT_EQ(score(ada, "stage_01", 300, 35), "");
  EXPECT_EQ(score(bea, "stage_01", 400, 35), "");
  EXPECT_EQ(score(bea, "stage_02", 900, 35), "");
  EXPECT_EQ(score(bea, "stage_01", 9e9, 3), "Invalid score timing");
  EXPECT_EQ(score(bea, "stage_01", -5, 35), "Invalid score");
  auto best = [&](const Value& request) {
    std::string all;
    const Value entries = ask("/score", request, ada.token)["entries"];
    for (const Value& entry : entries.items()) all += (entry["name"] == service.record(ada.id)["display_name"] ? "Ada " : "Bea ") + std::to_string(entry["damage"].whole()) + " ";
    return all;
  };
  EXPECT_EQ(best(dict_of("route", "top", "stage", "stage_01")), "Ada 500 Bea 400 ");
  EXPECT_EQ(best(dict_of("route", "top")), "Bea 900 Ada 500 ");
  EXPECT_GT(ask("/score", dict_of("route", "cp"), ada.token)["entries"][0]["cp"].whole(), 0);
}

TEST_F(Server, takes_no_report_of_what_cannot_have_happened_yet) {
  const Player player = join();
  auto report = [&](int64_t kills, int bosses, bool won) {
    const std::string run = ask("/run/start", dict_of("stage", "stage_01", "floor", 1, "boss", false), player.token)["run_id"].text();
    Value events = list_of(dict_of("id", run + "_kills_0", "day", progression_rules::day(), "kills", kills, "bosses", 0));
    for (int i = 0; i < bosses; i++) events.push(dict_of("id", run + "_kill_" + std::to_string(i), "day", progression_rules::day(), "kills", 0, "bosses", 1));
    return transact(player, "run_finish", list_of(dict_of("run_id", run, "won", won, "events", events)))["error"].text();
  };
  const int64_t crystals = service.record(player.id)["crystals"].whole();
  EXPECT_EQ(report(0, 9000, true), "Boss count outside bounds");
  EXPECT_EQ(report(0, 1, false), "Boss count outside bounds") << "the first wave takes its time";
  EXPECT_EQ(report(900'000, 0, false), "Kill count outside bounds");
  EXPECT_EQ(report(0, 0, true), "Run completed too quickly");
  clocks::advance(50);
  EXPECT_EQ(report(2000, 2, true), "Run completed too quickly");
  EXPECT_EQ(service.record(player.id)["crystals"].whole(), crystals);
  EXPECT_EQ(report(2000, 2, false), "") << "a tester plays sixteen times as fast";
}

TEST_F(Server, counts_only_the_damage_that_somebody_can_have_dealt) {
  clocks::drive(double(clocks::unix_time("2026-09-21T12:00:00")));  // the world boss is there
  const Player player = join();
  auto social = [&](const char* route, const Value& payload) { return ask("/social", dict_of("route", route, "payload", payload), player.token)["reply"]; };
  auto fight = [&](double damage, int seconds) {
    const Value run = social("/raid/start", dict_of("kind", "world", "hero", "jane"))["run_id"];
    clocks::advance(seconds);
    const double all = social("/raid/finish", dict_of("run_id", run, "damage", damage))["world_damage"].real();
    clocks::advance(120);                                // one that does not count stands in the way so long
    return all;
  };
  EXPECT_EQ(fight(1e15, 65), 0);
  EXPECT_EQ(fight(1e6, 0), 0) << "at once";
  EXPECT_EQ(fight(15'000, 65), 15'000) << "what a beginner does in a minute";
}

// The clock ran weeks ahead for a while: nobody waits until then for what takes a minute, or a day.
TEST_F(Server, a_clock_that_is_put_right_locks_nobody_out) {
  clocks::drive(double(clocks::unix_time("2026-10-05T12:00:00")));  // the world boss is there
  service.news = package::home("src/server/news.json");
  const Player player = join();
  give(player, [](Value& state) { state.set("diamonds", 5000); });
  int founded = 0;
  auto social = [&](const char* route, const Value& payload = Value::dict()) {
    const Value reply = ask("/social", dict_of("route", route, "payload", payload), player.token);
    return reply["error"].text() + reply["reply"]["error"].text();
  };
  auto found = [&] {
    const std::string name = "Owls " + std::to_string(++founded);
    return social("/guild/create", dict_of("name", name, "icon", "owl", "request_id", std::string(31, 'a') + std::to_string(founded)));
  };
  auto calendar = [&] { return get("/login-events", player.token)["events"][0]; };
  auto claim = [&] { return error("/login-events/claim", dict_of("event_id", calendar()["id"]), player.token); };

  EXPECT_EQ(found(), "");
  EXPECT_EQ(social("/guild/leave"), "");
  EXPECT_EQ(found(), "You left a guild recently");
  EXPECT_EQ(social("/raid/start", dict_of("kind", "world", "hero", "jane")), "");
  EXPECT_EQ(social("/raid/start", dict_of("kind", "world", "hero", "jane")), "A raid is already running");
  for (int line = 0; line < 5; line++) ask("/chat/send", dict_of("channel", "All", "text", std::to_string(line)), player.token);
  EXPECT_EQ(error("/chat/send", dict_of("channel", "All", "text", "hello"), player.token), "Too many requests; retry later");
  EXPECT_EQ(claim(), "");
  const std::string run = ask("/run/start", dict_of("stage", "stage_01", "floor", 1, "boss", false), player.token)["run_id"].text();

  clocks::drive(double(clocks::unix_time("2026-09-21T12:00:00")));
  EXPECT_EQ(found(), "");
  EXPECT_EQ(social("/raid/start", dict_of("kind", "world", "hero", "jane")), "");
  EXPECT_EQ(error("/chat/send", dict_of("channel", "All", "text", "hello"), player.token), "");
  EXPECT_TRUE(calendar()["can_claim"].flag());
  EXPECT_EQ(claim(), "");
  EXPECT_FALSE(calendar()["can_claim"].flag());
  const Value events = list_of(dict_of("id", run + "_kills_0", "day", progression_rules::day(), "kills", 50, "bosses", 0));
  EXPECT_EQ(transact(player, "run_finish", list_of(dict_of("run_id", run, "won", true, "events", events)))["error"].text(), "");
}

// Its token is all that it is known by; what it is called it says anew each time.
TEST_F(Server, knows_a_game_that_keeps_its_own_record_however_long_it_was_away) {
  service.of_one_game = true;
  const std::string token = ask("/register", dict_of("name", "Ada"))["token"].text();
  EXPECT_EQ(error("/guild/create", dict_of("name", "Owls", "icon", "owl", "request_id", "1"), token), "");
  clocks::advance(400 * double(clocks::DAY));
  const Value guild = ask("/status", dict_of("name", "Countess", "hero", "rose"), token)["guild"], member = guild["members"][0];
  EXPECT_EQ(guild["name"].text() + member["name"].text() + member["hero"].text(), "OwlsCountessrose");
  EXPECT_EQ(error("/status", Value::dict(), "of nobody"), "Sign in required");
}

// Killed at any moment and started again, it has done all of a request or nothing of it.
TEST(Service, survives_its_death_at_every_moment) {
  package::pretend("data/shop.json", Value::dict());  // the shop hides none of its exchanges
  StandIn server(files::user("server.sqlite3"));
  Service& service = server.service;
  const std::string player = accounts::add(service, "google"), token = accounts::signed_in(service, player, true).body["token"].text();
  first_setup::finish(service, player);
  service.change(player, [](Value& state) { state.set("coins", 1000); });
  int kept = 0, lost = 0;
  for (int moment = 1; moment <= 20; moment++) {
    const Service::Request request{"POST", "/transaction", token, dict_of("op", "inventory_rules.exchange", "args", list_of("tickets", 1), "revision",
                                   service.revision(player), "request_id", "request " + std::to_string(moment))};
    service.database.die_after(moment);
    service.answer(request);
    service.go_on_after_its_death();
    const bool done = service.record(player)["coins"].whole() == 1000 - moment;
    done ? kept++ : lost++;
    EXPECT_TRUE(service.answer(request).body["result"].flag()) << moment;
    EXPECT_EQ(service.record(player)["coins"].whole(), 1000 - moment) << moment;
  }
  EXPECT_GT(kept, 0);
  EXPECT_GT(lost, 0);
}

// A disk that takes no more: what was answered with a yes is there after the next start, and all else never happened.
TEST(Service, promises_nothing_that_the_disk_refuses) {
  package::pretend("data/shop.json", Value::dict());
  const std::string file = files::user("server.sqlite3");
  int64_t coins = 100'000, refused = 0;
  std::string player, token;
  auto exchange = [&](Service& service, int serial) {
    const Value envelope = dict_of("op", "inventory_rules.exchange", "args", list_of("tickets", 1), "revision", service.revision(player), "request_id", "request " + std::to_string(serial));
    return service.answer({"POST", "/transaction", token, envelope});
  };
  {
    Service service(file);
    player = accounts::add(service, "google");
    token = accounts::signed_in(service, player, true).body["token"].text();
    first_setup::finish(service, player);
    service.change(player, [&](Value& state) { state.set("coins", coins); });
    service.database.ask("PRAGMA max_page_count = 1");     // it becomes what there is
    for (int i = 0; i < 300; i++) {
      const Service::Reply reply = exchange(service, i);
      const bool done = reply.status == 200;
      coins -= done;
      refused += !done;
      EXPECT_EQ(reply.body["error"].text(), done ? "" : "Storage unavailable");
      ASSERT_EQ(service.record(player)["coins"].whole(), coins) << i;
    }
    EXPECT_GT(refused, 0);
    EXPECT_LT(refused, 300);
  }
  Service again(file);
  EXPECT_EQ(again.record(player)["coins"].whole(), coins);
  EXPECT_EQ(exchange(again, 299).status, 200) << "there is room again";
  EXPECT_EQ(again.record(player)["coins"].whole(), coins - 1);
}

TEST(Service, says_why_it_cannot_keep_anybody) {
  const std::string file = files::user("server.sqlite3"), damaged = files::user("damaged.sqlite3");
  Service first(file);
  EXPECT_EQ(first.database.problem(), "");
  EXPECT_EQ(Database(file).problem(), "another server uses it") << "two would undo each other's work";
  EXPECT_EQ(Database(files::user("nowhere/server.sqlite3")).problem(), "unable to open database file");
  {
    Service whole(damaged);
    accounts::add(whole, "guest");
  }
  std::string bytes = *files::read(damaged);
  for (size_t i = 5000; i < bytes.size(); i += 100) bytes[i] = 'x';
  ASSERT_EQ(files::save(damaged, bytes), 0);
  EXPECT_NE(Service(damaged).database.problem(), "");
  ASSERT_EQ(files::save(damaged, "Dear diary"), 0);
  EXPECT_EQ(Service(damaged).database.problem(), "file is not a database");
}
