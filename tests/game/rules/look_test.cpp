// Who the player is to others: name, portrait, frame and background; the scores of this machine; guilds.
#include <gtest/gtest.h>
#include <cmath>
#include "base/clocks.h"
#include "base/json.h"
#include "base/locale.h"
#include "game/rules/guild_rules.h"
#include "game/rules/local_scores.h"
#include "game/rules/outpost_shop.h"
#include "game/rules/player_look.h"
#include "stage/fixture.h"

TEST(Look, a_name_costs_cash_and_fits_the_card) {
  auto profile = fixture::player();
  auto& state = profile->state;
  state.set("display_name", "Nong"), state.set("cash_market", 100), state.set("diamonds", 899);
  const Value before = state;
  for (const char* refused : {"", "  ", "Nong", " Nong ", "Elevenchars", "two\nlines", "ชื่อยาวเกินไปมากจริงๆ"})
    EXPECT_FALSE(player_look::rename(*profile, refused)) << refused;
  EXPECT_EQ(state, before);
  EXPECT_TRUE(player_look::rename(*profile, " Ten chars "));
  EXPECT_EQ(state["display_name"].text(), "Ten chars");
  EXPECT_EQ(state["cash_market"].whole(), 0);
  EXPECT_EQ(state["diamonds"].whole(), 499);
  EXPECT_FALSE(player_look::rename(*profile, "Other"));  // 499 are not enough
  state.set("diamonds", 500);
  EXPECT_TRUE(player_look::rename(*profile, "Elevencharsก"));  // one Thai letter makes room
}

TEST(Look, only_cards_that_were_held_can_be_worn) {
  auto profile = fixture::player();
  auto& state = profile->state;
  state.set("cards", "max", json::read_object(R"({"sr": 1, "ur": 0})"));
  state.push("collections", "kenny_rare");
  EXPECT_TRUE(player_look::set_portrait(*profile, "max", "sr"));
  EXPECT_TRUE(player_look::set_portrait(*profile, "kenny", "rare"));
  for (auto [hero, tier] : {std::pair("max", "ur"), {"max", "gold"}, {"nobody", "sr"}}) EXPECT_FALSE(player_look::set_portrait(*profile, hero, tier)) << tier;
  EXPECT_FALSE(player_look::set_frame(*profile, "gold"));
  EXPECT_TRUE(player_look::set_frame(*profile, "ur"));
  EXPECT_FALSE(player_look::set_background(*profile, "moon"));
  EXPECT_TRUE(player_look::set_background(*profile, "sakura"));
  EXPECT_STREQ(player_look::background_of(state).caption, "Sakura Path");
  EXPECT_TRUE(PlayerProfile::valid(state));

  state.set("player_background", "from a newer game");
  EXPECT_STREQ(player_look::background_of(state).id, "default");
  const Value content = game_data::read_all();
  EXPECT_EQ(player_look::portrait_card(content, state), content["heroes"]["kenny"]["assets"]["cards"]["rare"].text());
  EXPECT_EQ(player_look::portrait_card(content, state, dict_of("hero", "nobody", "tier", "sr")), "");
  profile->loadout_locked = true;
  EXPECT_FALSE(player_look::set_frame(*profile, "sr"));
  EXPECT_FALSE(player_look::set_portrait(*profile, "max", "sr"));
}

TEST(LocalScores, keep_the_best_of_each_name_and_thirty_lines) {
  auto profile = fixture::player();
  auto& state = profile->state;
  auto score = [&](const std::string& name, double damage) { return local_scores::record_stage(*profile, "stage_01", name, "jane", damage); };
  EXPECT_TRUE(score(" Ann ", 700));
  EXPECT_TRUE(score("ann", 500));
  EXPECT_EQ(local_scores::best_stage(state, "stage_01", "ANN "), 700);
  EXPECT_TRUE(score("ANN", 900));
  EXPECT_EQ(local_scores::entries_stage(state, "stage_01"), list_of(dict_of("name", "ANN", "hero_id", "jane", "damage", 900)));
  EXPECT_TRUE(score("", 5));
  EXPECT_TRUE(score(std::string(40, 'x'), 5));
  for (const std::string& name : {std::string(), std::string(40, 'x')}) EXPECT_EQ(local_scores::best_stage(state, "stage_01", name), 5) << name;
  for (double damage : {-1.0, double(INFINITY), double(NAN)}) EXPECT_FALSE(score("Bob", damage));
  EXPECT_FALSE(local_scores::record_stage(*profile, "", "Bob", "jane", 5));
  EXPECT_EQ(local_scores::entries_stage(state, "stage_01")[1]["name"].text(), "Player");
  EXPECT_EQ(local_scores::entries_stage(state, "stage_01")[2]["name"].text(), std::string(32, 'x'));
  for (int i = 0; i < 40; i++) score("p" + std::to_string(i), 10 + i);
  const Value board = local_scores::entries_stage(state, "stage_01");
  EXPECT_EQ(board.size(), 30u);
  EXPECT_EQ(board[29]["damage"].real(), 21);
  EXPECT_EQ(local_scores::best_stage(state, "stage_02", "Ann"), 0);
  EXPECT_TRUE(PlayerProfile::valid(state));
}

TEST(Guilds, grow_by_experience_and_say_whether_one_can_join) {
  struct Step { int64_t xp; int level; int64_t rest, need; };
  for (const auto& step : {Step{-5, 1, 0, 500}, {499, 1, 499, 500}, {500, 2, 0, 1000}, {22'499, 9, 4499, 4500}, {22'500, 10, 0, 5000}, {99'999, 10, 77'499, 5000}}) {
    const auto level = guild_rules::level_of(step.xp);
    EXPECT_EQ(level.level, step.level) << step.xp;
    EXPECT_EQ(level.rest, step.rest) << step.xp;
    EXPECT_EQ(level.need, step.need) << step.xp;
  }
  struct Entry { const char* entry; const char* state; };
  for (const auto& e : {Entry{R"({"count": 49})", "open"}, {R"({"count": 50})", "full"}, {R"({"count": 50, "full": false, "join_mode": "?"})", "open"},
                        {R"({"count": 3, "member_limit": 3, "join_mode": "closed"})", "closed"}, {R"({"join_mode": "approval"})", "approval"},
                        {R"({"join_mode": "closed", "requested": true})", "requested"}})
    EXPECT_EQ(guild_rules::join_state(json::read_object(e.entry)), e.state) << e.entry;
  for (auto [amount, words] : {std::pair<int64_t, const char*>(999, "999"), {1000, "1K"}, {1500, "1.5K"}, {2'000'000, "2M"}, {-5000, "-5000"}})
    EXPECT_EQ(guild_rules::short_amount(amount), words);
}

TEST(Guilds, roles_come_from_the_record_and_nobody_leads_without_a_name) {
  using guild_rules::Right;
  const Value guild = json::read_object(R"({"leader": 7, "members": [{"id": 7, "name": "Ann"}, {"id": 8, "role": "vice"}, {"id": 9, "role": "king"}]})");
  EXPECT_EQ(guild_rules::role_of(guild, guild["members"][0]), "leader");
  EXPECT_EQ(guild_rules::role_of(guild, guild["members"][1]), "vice");
  EXPECT_EQ(guild_rules::role_of(guild, guild["members"][2]), "member");
  EXPECT_EQ(guild_rules::vices(guild), 1);
  EXPECT_EQ(guild_rules::my_role(guild, dict_of("player_id", "7")), "leader");
  EXPECT_EQ(guild_rules::my_name(dict_of("player_id", "7", "guild", guild), "me"), "Ann");
  EXPECT_FALSE(guild_rules::leads(Value(), ""));  // before the first status
  EXPECT_EQ(guild_rules::my_role(Value(), Value()), "member");

  EXPECT_TRUE(guild_rules::may("vice", Right::REQUESTS) && guild_rules::may("vice", Right::NOTICE) && guild_rules::may("member", Right::QUESTS));
  for (Right right : {Right::JOIN_MODE, Right::ROLES, Right::BOSS, Right::SKILLS}) EXPECT_TRUE(guild_rules::may("leader", right) && !guild_rules::may("vice", right));
  EXPECT_TRUE(guild_rules::may_remove("vice", "member"));
  EXPECT_FALSE(guild_rules::may_remove("vice", "vice"));
  EXPECT_FALSE(guild_rules::may_remove("member", "member"));
}

TEST(Guilds, who_left_one_waits_and_the_week_ends_on_monday) {
  EXPECT_EQ(guild_rules::cooldown_clock(), "00:00");
  EXPECT_EQ(guild_rules::cooldown_error(dict_of("error", "Guild full")), "");
  const Value refusal = dict_of("code", "guild_cooldown", "until", clocks::unix_time() + 6 * 3600);
  EXPECT_EQ(guild_rules::cooldown_error(refusal), "You left a guild. You can join a new one in 06:00");
  clocks::advance(6 * 3600 - 30);
  EXPECT_EQ(guild_rules::cooldown_clock(), "00:01");
  clocks::advance(31);
  EXPECT_EQ(guild_rules::cooldown_error(refusal), "You left a guild recently");

  for (auto [day, left] : {std::pair("2026-09-21", 7), {"2026-09-27", 1}, {"", 7}}) EXPECT_EQ(guild_rules::days_to_reset(dict_of("day", day, "week", "2026-09-21")), left) << day;
  EXPECT_EQ(guild_rules::days_to_reset(json::read_object(R"({"server_time": 1000000, "guild": {"boss_reset_at": 1100000}})")), 2);

  Value guild = json::read_object(R"({"boss_fought": false, "boss_milestones": [{"reached": true}], "ranking": [{"name": "Ann", "damage": 5}]})");
  EXPECT_FALSE(guild_rules::boss_claimable(guild));
  guild.set("boss_fought", true);
  EXPECT_TRUE(guild_rules::boss_claimable(guild));
  guild.set("boss_milestones", 0, "claimed", true);
  EXPECT_FALSE(guild_rules::boss_claimable(guild));
  guild.set("boss_last_week", "milestones", list_of(dict_of("reached", true)));
  EXPECT_TRUE(guild_rules::boss_claimable(guild));
  EXPECT_EQ(guild_rules::my_damage(guild, "Ann"), 5);
  guild.set("my_boss", "tries", 1);
  EXPECT_EQ(guild_rules::my_damage(guild, "Ann"), 0);
}
