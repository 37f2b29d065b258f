// What a guild's pages make of what the service says.
#include <gtest/gtest.h>
#include "base/clocks.h"
#include "game/guild/boss_week.h"
#include "game/guild/guild_finder.h"
#include "game/guild/guild_members.h"
#include "game/guild/guild_page.h"
#include "game/hub/game.h"
#include "game/lobby/camp.h"
#include "game/rules/game_clock.h"
#include "game/rules/guild_rules.h"
#include "game/guild/guild_status.h"
#include "stage/stage.h"

namespace {

std::string ids(const std::vector<Value>& guilds) {
  std::string all;
  for (const Value& guild : guilds) all += guild["id"].text() + " ";
  return all;
}

struct Hall {
  Hall() { camp::open(game); }
  void show(const std::string& page, const Value& status) {
    guild_page::draw(game, game.open_modal("GUILD", 666, 1180), page, status);
    stage.run(0.1);
  }
  Stage stage;
  Game& game = stage.add<Game>();
};

}  // namespace

TEST(Guilds, are_found_by_name_room_and_order) {
  using guild_finder::Order;
  struct Case { guild_finder::Wish wish; const char* found; };
  for (const Case& one : {Case{{}, "g2 g1 g3 g4 g5 "}, Case{{.query = " WOL "}, "g4 g5 "}, Case{{.open_only = true}, "g1 g3 g4 "}, Case{{.order = Order::MEMBERS}, "g2 g1 g3 g5 g4 "},
                          Case{{.order = Order::POWER}, "g2 g1 g5 g4 g3 "}, Case{{.order = Order::NAME}, "g3 g2 g1 g5 g4 "}, Case{{.query = "none"}, ""}})
    EXPECT_EQ(ids(guild_finder::found(guild_list(), one.wish)), one.found) << one.wish.query << int(one.wish.order);
  EXPECT_EQ(ids(guild_finder::recommended(guild_list())), "g1 g3 g4 ");
}

TEST(GuildBoss, the_track_shows_what_a_level_would_give) {
  Value status = guild_status();
  EXPECT_FALSE(BossWeek(status).track(1).scaled) << "the week's level is fixed";
  status.set("guild", "boss_open", false);
  status.set("guild", "boss", "chosen", false);
  const BossWeek::Track lower = BossWeek(status).track(1);
  ASSERT_TRUE(lower.scaled);
  EXPECT_EQ(lower.tiers[0].damage, 1.25e6);
  EXPECT_EQ(lower.tiers[0].crystals, 25);
  EXPECT_EQ(lower.tiers[0].items["coins"].whole(), 4000);
  EXPECT_FALSE(lower.tiers[0].can_claim);
  EXPECT_FALSE(BossWeek(status).track(3).preview);

  const BossWeek::Track three{.tiers = {{.damage = 100}, {.damage = 200}, {.damage = 400}}};
  for (auto [damage, share] : {std::pair(50.0, 0.0), std::pair(200.0, 0.5), std::pair(300.0, 0.75), std::pair(900.0, 1.0)}) EXPECT_DOUBLE_EQ(three.filled(damage), share) << damage;
  EXPECT_DOUBLE_EQ((BossWeek::Track{.tiers = {{.damage = 100}}}.filled(50)), 0.25);
}

TEST(GuildPage, offers_what_the_players_role_allows) {
  Hall hall;
  struct Case { const char* role; bool requests, edits, promotes, removes_member, removes_vice; };
  for (const Case& one : {Case{"leader", true, true, true, true, true}, Case{"vice", true, true, false, true, false}, Case{"member", false, false, false, false, false}}) {
    Value status = guild_status();
    status.set("guild", "my_role", one.role);
    if (one.role != std::string("leader")) status.set("player_id", "p9");
    hall.show("guild", status);
    EXPECT_EQ(hall.stage.has("TabRequests"), one.requests) << one.role;
    EXPECT_EQ(hall.stage.has("GuildNoticeEdit"), one.edits) << one.role;
    EXPECT_EQ(hall.stage.has("GuildJoinMode_closed"), one.role == std::string("leader"));
    hall.show("guild_members", status);
    EXPECT_EQ(hall.stage.has("GuildLead_p2"), one.promotes) << one.role;
    EXPECT_EQ(hall.stage.has("GuildKick_p4"), one.removes_member) << one.role;
    EXPECT_EQ(hall.stage.has("GuildKick_p2"), one.removes_vice) << one.role;
  }
}

TEST(GuildPage, stands_on_whatever_the_service_leaves_out) {
  Hall hall;
  for (const char* page : {"guild", "guild_members", "guild_quests", "guild_skills", "guild_boss", "guild_requests", "nobody knows it"}) {
    hall.show(page, dict_of("guild", Value::dict()));
    hall.show(page, dict_of("guild", dict_of("members", list_of(1, "two", Value::dict()), "boss_levels", list_of(1, 2), "ranking", list_of(Value::dict()), "quests", list_of(Value::dict()), "requests", list_of(4))));
    EXPECT_TRUE(hall.stage.has("GuildSheet")) << page;
  }
}

TEST(GuildPage, a_notice_is_counted_by_its_words) {
  EXPECT_EQ(guild_rules::kept_notice("ab\r\n\n  cd  "), "ab\ncd");
  Hall hall;
  hall.show("guild", guild_status());
  hall.stage.press("GuildNoticeEdit");
  hall.stage.type(std::string(200, 'x'));
  EXPECT_TRUE(hall.stage.get<Button>("GuildNoticeSave").disabled);
  hall.stage.press("Cancel");
  EXPECT_TRUE(hall.stage.shows("Boss night is Friday at eight."));
}

TEST(GuildPage, the_boss_that_a_leader_has_picked_stays_until_it_is_opened) {
  Hall hall;
  Value status = guild_status();
  status.set("guild", "boss_open", false);
  status.set("guild", "boss", "chosen", false);
  hall.show("guild_boss", status);
  hall.stage.press("GuildBossLevel_2");
  for (const char* page : {"guild_quests", "guild_boss"}) hall.show(page, status);
  bool selected = false;
  hall.stage.get("GuildBossLevel_2").each([&](Node& node) { selected |= node.as_control() && written_on(*node.as_control()) == "Selected"; });
  EXPECT_TRUE(selected);
}

TEST(Guilds, are_open_again_by_the_services_clock_whatever_the_device_says) {
  constexpr double SIX_HOURS = 6 * 3600;
  const double right = clocks::unix_time() - 3 * clocks::DAY;
  game_clock::sync(right);
  guild_rules::set_cooldown(right + SIX_HOURS);
  EXPECT_EQ(guild_rules::cooldown_clock(), "06:00");
  clocks::advance(SIX_HOURS);
  EXPECT_EQ(guild_rules::cooldown_left(), 0);
}

TEST(GuildMembers, how_long_somebody_waits) {
  for (auto [seconds, words] : {std::pair(-5.0, "1 min ago"), std::pair(59 * 60.0, "59 min ago"), std::pair(3600.0, "1 h ago"), std::pair(86399.0, "23 h ago"), std::pair(172799.0, "1 days ago")})
    EXPECT_EQ(guild_members::ago(seconds).shown(), words);
}
