// Four players ask the social service for anything, in any order and at any hour. What is refused changes nothing, nobody
// grows rich by asking, a guild has one leader as long as it stands, and nobody is in two.
// A failing walk prints its seed; GUILD_SEED=… walks it again, GUILD_STEPS=… walks further.
#include <gtest/gtest.h>
#include <cstdlib>
#include <set>
#include "base/clocks.h"
#include "base/hashes.h"
#include "base/json.h"
#include "base/random.h"
#include "base/text.h"
#include "game/rules/guild_rules.h"
#include "game/rules/guild_talents.h"
#include "game/rules/player_profile.h"
#include "game/rules/progression_rules.h"
#include "server/accounts.h"
#include "server/first_setup.h"
#include "server/social.h"
#include "stage/scratch.h"

namespace {

using Words = std::vector<const char*>;

struct Wish { const char* route; Value payload; };

class GuildWalk {
 public:
  explicit GuildWalk(uint64_t seed) : random_(seed) {
    service_.anybody_is_strong = true;
    for (int i = 0; i < 4; i++) {
      players_.push_back(accounts::add(service_, "google"));
      first_setup::finish(service_, players_.back());
      tokens_.push_back(service_.open_session(players_.back(), true));
      service_.change(players_.back(), [](Value& state) { state.set("diamonds", 1200); });
    }
  }

  void go(int steps) {
    for (int i = 0; i < steps && !testing::Test::HasFailure(); i++) {
      if (random_.chance(0.05)) clocks::advance(random_.chance(0.1) ? random_.real(0, 4) * double(clocks::DAY) : random_.real(0, 4000));
      if (random_.chance(0.1)) play();
      const size_t who = size_t(random_.whole(0, int64_t(players_.size()) - 1));
      ask(who, any_wish());
      look_at_guilds();
    }
    for (const std::string& player : players_) EXPECT_TRUE(PlayerProfile::valid(json::read_object(record_of(player)))) << player;
  }

  std::map<std::string, int> done;

 private:
  // ---- what they do ----

  void play() {
    service_.change(random_.pick(players_), [this](Value& state) {
      progression_rules::daily(state);
      for (const char* deed : {"wins", "kills", "draws", "hunts"}) state.set("daily", deed, state["daily"][deed].whole() + random_.whole(0, deed[0] == 'k' ? 20'000 : 12));
    });
  }

  Value player() { return random_.chance(0.95) ? Value(random_.pick(players_)) : Value(random_.pick(Words{"", "nobody"})); }
  Value guild() { return std::to_string(random_.whole(1, guilds_ + 1)); }
  Value day() { return progression_rules::day(clocks::unix_time() - double((random_.chance(0.6) ? 0 : random_.whole(-1, 9)) * clocks::DAY)); }
  Value request() {
    if (requests_.empty() || random_.chance(0.7)) requests_.push_back(hashes::secret_hex(16));
    return random_.pick(requests_);
  }
  Value damage() { return random_.pick(std::vector<Value>{0, 3e5, 2e6, 2e8, 6e9, -1, 1e300, "much"}); }
  Value skill() { return random_.chance(0.9) ? guild_talents::definitions()[random_.whole(0, 11)]["id"] : Value("flying"); }

  Wish any_wish() {
    switch (random_.whole(0, 27)) {
      case 0: return {"/guild/create", dict_of("name", random_.pick(Words{"Foxes", " ", "Two\nlines", "Night Watch", "far longer than a name may be"}), "icon", random_.pick(Words{"fox", "owl", "cat"}), "request_id", request())};
      case 1: case 2: return {"/guild/join", dict_of("guild", guild())};
      case 3: return {"/guild/request/cancel", dict_of("guild", guild())};
      case 4: return {random_.chance(0.15) ? "/guild/leave" : "/status", Value::dict()};
      case 5: return {"/guild/settings", dict_of("join_mode", random_.pick(Words{"open", "open", "approval", "closed", "maybe"}))};
      case 6: return {"/guild/notice", dict_of("text", random_.chance(0.5) ? std::string("Soup at eight") : std::string(size_t(random_.whole(199, 201)), 'x'))};
      case 7: case 8: return {"/guild/quest/claim", dict_of("quest", random_.pick(Words{"missions", "kills", "raids", "daily_kills", "draws", "hunts", "none"}))};
      case 9: return {"/guild/promote", dict_of("player", player())};
      case 10: return {"/guild/vice", dict_of("player", player(), "on", random_.chance(0.7))};
      case 11: return {random_.chance(0.4) ? "/guild/kick" : "/status", dict_of("player", player())};
      case 12: case 13: return {"/guild/request/accept", dict_of("player", player())};
      case 14: return {"/guild/request/reject", dict_of("player", player())};
      case 15: return {"/guild/boss/open", random_.chance(0.3) ? Value::dict() : dict_of("boss", random_.pick(Words{"gatequeen", "gatequeen", "voiddragon"}), "level", random_.whole(0, 6))};
      case 16: case 17: return {"/guild/boss/claim", random_.chance(0.6) ? dict_of("tier", random_.whole(-1, 4)) : dict_of("tier", random_.whole(0, 3), "week", social::week(int(random_.whole(0, 2))))};
      case 18: return {"/guild/talent/upgrade", dict_of("skill", skill(), "request_id", request())};
      case 19: return {"/guild/talent/select", dict_of("skill", skill(), "request_id", request())};
      case 20: case 21: return {"/raid/start", dict_of("kind", random_.pick(Words{"world", "guild", "guild", "none"}), "hero", random_.chance(0.9) ? "jane" : "nobody")};
      case 22: case 23: case 24: return {"/raid/finish", dict_of("run_id", runs_.empty() ? Value("none") : random_.chance(0.7) ? runs_.back() : random_.pick(runs_), "damage", damage())};
      case 25: case 26: return {"/world/claim", dict_of("day", day(), "threshold", random_.pick(std::vector<double>{1e8, 5e8, 1e9, 1e10, 5}))};
      default: return {"/quest/event", dict_of("id", "run " + std::to_string(random_.whole(0, 9)), "kills", 1'000'000)};
    }
  }

  // ---- and what comes of it ----

  // All that the service keeps; when somebody was last seen does not count.
  std::string everything() {
    std::string all;
    for (const char* table : {"guilds", "guild_members", "guild_left", "social_done", "social_earned", "raids", "players"})
      for (const Value& row : service_.database.ask((std::string("SELECT * FROM ") + table).c_str())) all += json::write(row);
    for (const std::string& player : players_) all += json::write(service_.record(player)) + std::to_string(service_.revision(player));
    return all;
  }

  std::string record_of(const std::string& player) { return service_.database.ask("SELECT record FROM players WHERE id = ?", player)[0]["record"].text(); }
  std::string guild_of(const std::string& player) {
    const auto rows = service_.database.ask("SELECT guild FROM guild_members WHERE player = ?", player);
    return rows.empty() ? "" : rows[0]["guild"].id();
  }

  static int64_t wealth(const Value& state) {
    int64_t all = 0;
    for (const char* purse : {"crystals", "tickets", "pick_axes", "iron", "coins"}) all += state[purse].whole();
    return all;
  }
  static int64_t cash(const Value& state) { return state["diamonds"].whole() + state["cash_market"].whole(); }

  void ask(size_t who, const Wish& wish) {
    const std::string& player = players_[who];
    const std::string was = everything(), said = player + " " + wish.route + " " + json::write(wish.payload), home = guild_of(player);
    const Value before = service_.record(player);
    const Service::Reply reply = service_.answer({"POST", "/social", tokens_[who], dict_of("route", wish.route, "payload", wish.payload)});
    SCOPED_TRACE(said + " -> " + reply.body["error"].text("done"));
    if (reply.status >= 400) {
      EXPECT_EQ(everything(), was) << "a refusal has changed something";
      return;
    }
    done[wish.route]++;
    if (wish.route != std::string("/raid/start")) expect_granted_once(who, wish);
    const Value after = service_.record(player);
    const std::string route = wish.route;
    if (const int64_t gained = wealth(after) - wealth(before); gained != 0) {
      const std::string week = wish.payload["week"].text(social::week());
      const std::string reward = route == "/world/claim" ? wish.payload["day"].text() + " " + json::write(wish.payload["threshold"]) : week + " " + json::write(wish.payload["tier"]);
      EXPECT_GT(gained, 0);
      EXPECT_TRUE(route == "/world/claim" || route == "/guild/boss/claim") << "this gives nothing";
      EXPECT_TRUE(taken_.insert(player + route + reward).second) << "it was taken before";
      rewards++;
    }
    EXPECT_EQ(cash(before) - cash(after), route == "/guild/create" && home.empty() && guild_of(player) != "" ? guild_rules::CREATION_COST : 0);
    if (route == "/raid/start") runs_.push_back(reply.body["reply"]["run_id"]);
    if (route == "/guild/create") guilds_ = std::max(guilds_, text::to_whole(guild_of(player)));
  }

  // A game whose answer was lost cannot know, and sends the same wish again.
  void expect_granted_once(size_t who, const Wish& wish) {
    const std::string was = everything();
    const Service::Reply again = service_.answer({"POST", "/social", tokens_[who], dict_of("route", wish.route, "payload", wish.payload)});
    EXPECT_LT(again.status, 400) << again.body["error"].text();
    EXPECT_EQ(everything(), was) << "it was granted twice";
  }

  void look_at_guilds() {
    std::map<std::string, std::string> homes;
    for (const Value& row : service_.database.ask("SELECT id, record FROM guilds")) {
      const Value guild = json::read_object(row["record"].text());
      int leaders = 0, vices = 0;
      for (const auto& [player, member] : guild["members"].entries()) {
        leaders += member["role"].text() == "leader";
        vices += member["role"].text() == "vice";
        EXPECT_TRUE(homes.emplace(player, row["id"].id()).second) << player << " is in two guilds";
      }
      EXPECT_EQ(leaders, 1);
      EXPECT_LE(vices, guild_rules::VICE_MAX);
      int64_t ranks = 0;
      for (const auto& [skill, rank] : guild["talents"].entries()) ranks += rank.whole();
      EXPECT_LE(ranks, 5 * guild_rules::level_of(guild["xp"].whole()).level);
      for (const auto& [player, created] : guild["requests"].entries()) EXPECT_EQ(guild_of(player), "") << "asks to be let in elsewhere";
    }
    EXPECT_EQ(homes.size(), service_.database.ask("SELECT player FROM guild_members").size());
    for (const auto& [player, home] : homes) EXPECT_EQ(guild_of(player), home);
  }

  Service service_;
  Random random_;
  std::vector<std::string> players_, tokens_, requests_;
  std::vector<Value> runs_;
  std::set<std::string> taken_;                        // rewards
  int64_t guilds_ = 0;

 public:
  int rewards = 0;
};

}  // namespace

TEST(GuildWalk, whatever_four_players_ask_for) {
  const uint64_t seed = scratch::asked_for("GUILD_SEED", 5);
  SCOPED_TRACE("GUILD_SEED=" + std::to_string(seed));
  GuildWalk walk(seed);
  walk.go(int(scratch::asked_for("GUILD_STEPS", 3000)));
  EXPECT_GT(walk.rewards, 3);
  EXPECT_GE(walk.done.size(), 16u) << "it comes to most wishes";
  if (std::getenv("GUILD_STEPS")) for (auto& [route, count] : walk.done) std::printf("%5d %s\n", count, route.c_str());
}
