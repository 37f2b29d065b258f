// Game days and weeks, their quests and what they pay. The game's day begins at 00:00 UTC+7.
#include <gtest/gtest.h>
#include <set>
#include "base/clocks.h"
#include "base/json.h"
#include "base/random.h"
#include "game/rules/account_progression.h"
#include "game/rules/daily_status.h"
#include "game/rules/game_clock.h"
#include "game/rules/pass_rules.h"
#include "game/rules/profile_progression.h"
#include "game/rules/progression_rules.h"
#include "game/rules/weekly_rules.h"
#include "stage/fixture.h"

namespace {
double at(const char* utc) { return double(clocks::unix_time(utc)); }
}

TEST(Days, begin_at_seventeen_hours_utc_and_weeks_on_monday) {
  EXPECT_EQ(progression_rules::day(at("2026-12-31T16:59:59")), "2026-12-31");
  EXPECT_EQ(progression_rules::day(at("2026-12-31T17:00:00")), "2027-01-01");
  EXPECT_EQ(weekly_rules::week("2026-12-31"), "2026-12-28");  // a Thursday
  EXPECT_EQ(weekly_rules::week("2027-01-03"), "2026-12-28");  // the Sunday after it
  EXPECT_EQ(weekly_rules::week("2027-01-04"), "2027-01-04");
  clocks::drive(at("2026-12-31T16:59:59"));
  EXPECT_EQ(daily_status::countdown(), "00:00:01");
  clocks::advance(1);
  EXPECT_EQ(daily_status::countdown(), "24:00:00");
}

TEST(Days, the_servers_time_counts_once_it_is_known_but_not_for_the_days_of_this_device) {
  EXPECT_EQ(game_clock::now(), clocks::unix_time());
  for (const double none : {0.0, -5.0, 1e300, std::numeric_limits<double>::quiet_NaN()}) {
    game_clock::sync(none);
    EXPECT_FALSE(game_clock::synced()) << none;
  }
  game_clock::sync(1000);
  clocks::advance(2.5);
  EXPECT_DOUBLE_EQ(game_clock::now(), 1002.5);
  EXPECT_EQ(progression_rules::day(), "2026-09-21");
}

TEST(Days, whose_machine_slept_the_night_finds_the_morning) {
  constexpr double NIGHT = 8 * 3600;
  game_clock::sync(1000);
  clocks::advance(5);
  clocks::sleep(NIGHT);
  EXPECT_DOUBLE_EQ(game_clock::now(), 1005 + NIGHT);
  game_clock::sync(50'000);                       // a server's word counts from when it was heard
  clocks::advance(1);
  EXPECT_DOUBLE_EQ(game_clock::now(), 50'001);
}

TEST(Days, counters_belong_to_their_day_and_their_week) {
  Value state = fixture::player()->state;
  progression_rules::add_daily(state, "kills", 5);
  progression_rules::add_daily(state, "kills", 7, "2026-09-20");  // a Sunday: another day, another week
  EXPECT_EQ(state["daily"]["kills"].whole(), 5);
  EXPECT_EQ(state["weekly"]["kills"].whole(), 5);
  clocks::advance(clocks::DAY);
  progression_rules::add_daily(state, "kills", 1, "2026-09-21");  // yesterday, in the same week
  progression_rules::add_daily(state, "kills", 2);
  progression_rules::add_daily(state, "kills", 4, "no date");     // counts for today
  EXPECT_EQ(state["daily"]["kills"].whole(), 6);
  EXPECT_EQ(state["weekly"]["kills"].whole(), 12);

}

// Whoever sets the clock to tomorrow has had tomorrow: it is paid once, however often the clock goes to and fro.
TEST(Days, no_day_is_paid_twice_however_the_clock_is_set) {
  auto profile = fixture::player();
  auto& state = profile->state;
  int quests = 0, rewarded = 0, passes = 0;
  for (int change = 0; change < 40; change++) {
    state_rules::initialize(state);                               // as each start does
    progression_rules::add_daily(state, "mission_runs", 1);
    quests += profile_progression::claim_daily(*profile, "win_1");
    passes += pass_rules::mission_win(state) > 0;
    rewarded += account_progression::reward_win(state)["account_exp"].whole() == 100;
    clocks::advance(change % 2 ? -clocks::DAY : clocks::DAY);
  }
  EXPECT_EQ(quests, 2) << "today's and tomorrow's";
  EXPECT_EQ(passes, 2 * 5);
  EXPECT_EQ(rewarded, 2 * 5);
  EXPECT_TRUE(PlayerProfile::valid(state));
  clocks::advance(2 * clocks::DAY);
  progression_rules::add_daily(state, "mission_runs", 1);
  EXPECT_TRUE(profile_progression::claim_daily(*profile, "win_1")) << "the day after it is a new one";
}

// What today has reached is there on a day that was never played, too: a record that goes on, and no second one.
TEST(Days, what_was_reached_is_paid_once_though_the_clock_goes_back_to_days_that_nobody_has_played) {
  auto profile = fixture::player();
  auto& state = profile->state;
  progression_rules::add_daily(state, "mission_runs", 1);
  progression_rules::add_daily(state, "kills", 1000);
  weekly_rules::add(state, "wins", 10);
  int quests = 0, weeks = 0;
  for (const int64_t days : {-2, 2, -2, 1, -3, 4, -10, 10, -10, -10, 20}) {
    clocks::advance(double(days * clocks::DAY));
    state_rules::initialize(state);
    quests += profile_progression::claim_daily(*profile, "win_1");
    weeks += weekly_rules::claim(*profile, "win_10");
    EXPECT_TRUE(PlayerProfile::valid(state));
  }
  EXPECT_EQ(quests, 1);
  EXPECT_EQ(weeks, 1);
  EXPECT_EQ(progression_rules::day(), "2026-09-21");
  EXPECT_TRUE(profile_progression::claim_daily(*profile, "kill_1000")) << "and what was not claimed meanwhile is still there";
  clocks::advance(clocks::DAY);
  EXPECT_FALSE(profile_progression::claim_daily(*profile, "win_1"));
  progression_rules::add_daily(state, "mission_runs", 1);
  EXPECT_TRUE(profile_progression::claim_daily(*profile, "win_1")) << "the next day is a new one";
}

TEST(Days, a_clock_that_ran_ahead_stops_nothing) {
  auto profile = fixture::player();
  auto& state = profile->state;
  clocks::advance(365 * clocks::DAY);
  state_rules::initialize(state);  // one start with the wrong date
  progression_rules::add_daily(state, "mission_runs", 1);
  for (int i = 0; i < 5; i++) account_progression::reward_win(state), pass_rules::mission_win(state);
  ASSERT_TRUE(profile_progression::claim_daily(*profile, "win_1"));
  const std::string wrong = state["daily"]["day"].text();

  clocks::advance(-365 * clocks::DAY);
  progression_rules::add_daily(state, "kills", 1000, wrong);  // a run that began under it
  EXPECT_EQ(state["daily"]["day"].text(), "2026-09-21");
  EXPECT_EQ(state["weekly"]["week"].text(), "2026-09-21");
  EXPECT_TRUE(profile_progression::claim_daily(*profile, "kill_1000"));
  EXPECT_EQ(state["weekly"]["kills"].whole(), 1000);
  EXPECT_GT(pass_rules::mission_win(state), 0) << "this day had begun before";
  EXPECT_EQ(account_progression::reward_win(state)["account_exp"].whole(), 25) << "and this one goes on";

  clocks::advance(clocks::DAY);
  state_rules::initialize(state);
  EXPECT_EQ(state["daily"]["kills"].whole(), 0);
  EXPECT_GT(pass_rules::mission_win(state), 0);
  EXPECT_EQ(account_progression::reward_win(state)["account_exp"].whole(), 100);
  EXPECT_TRUE(PlayerProfile::valid(state));
}

// Who began to play under it has no other day to come back to: theirs goes on.
TEST(Days, a_clock_that_ran_ahead_from_the_first_start_on_pays_nothing_again_when_it_is_right) {
  for (const int64_t wrong : {3, 365}) {
    auto profile = make<PlayerProfile>();
    auto& state = profile->state;
    clocks::advance(double(wrong * clocks::DAY));
    state_rules::initialize(state);
    progression_rules::add_daily(state, "mission_runs", 1);
    progression_rules::add_daily(state, "kills", 600);
    for (int i = 0; i < 5; i++) pass_rules::mission_win(state);
    ASSERT_TRUE(profile_progression::claim_daily(*profile, "win_1"));
    const std::string then = progression_rules::day();
    clocks::advance(double(-wrong * clocks::DAY));
    progression_rules::add_daily(state, "kills", 400, then);  // a run that began under it
    EXPECT_FALSE(profile_progression::claim_daily(*profile, "win_1")) << wrong;
    EXPECT_TRUE(profile_progression::claim_daily(*profile, "kill_1000")) << wrong;
    EXPECT_EQ(pass_rules::mission_win(state), 0) << wrong;
    EXPECT_EQ(account_progression::reward_win(state, then)["account_exp"].whole(), 100) << "the first";
    clocks::advance(clocks::DAY);
    progression_rules::add_daily(state, "mission_runs", 1);
    EXPECT_TRUE(profile_progression::claim_daily(*profile, "win_1")) << "nobody waits " << wrong;
    clocks::advance(-clocks::DAY);
  }
}

// A clock that was wrong for one start, in either direction, and is right again.
TEST(Days, a_day_and_a_week_outlive_a_wrong_clock) {
  for (const int64_t wrong : {-1, -8, -15, -365, 1, 3, 6, 8, 365}) {
    auto profile = fixture::player();
    auto& state = profile->state;
    progression_rules::add_daily(state, "kills", 1500);
    weekly_rules::add(state, "wins", 12);
    ASSERT_TRUE(profile_progression::claim_daily(*profile, "kill_1000"));
    ASSERT_TRUE(weekly_rules::claim(*profile, "win_10"));
    clocks::advance(double(wrong * clocks::DAY));
    state_rules::initialize(state);
    clocks::advance(double(-wrong * clocks::DAY));
    state_rules::initialize(state);
    EXPECT_EQ(state["weekly"]["wins"].whole(), 12) << wrong;
    EXPECT_EQ(state["daily"]["kills"].whole(), 1500) << wrong;
    EXPECT_FALSE(profile_progression::claim_daily(*profile, "kill_1000")) << wrong;
    EXPECT_FALSE(weekly_rules::claim(*profile, "win_10")) << wrong;
    EXPECT_TRUE(PlayerProfile::valid(state));
    clocks::advance(clocks::DAY);
    progression_rules::add_daily(state, "kills", 1500);
    EXPECT_TRUE(profile_progression::claim_daily(*profile, "kill_1000")) << "nobody waits " << wrong;
  }
}

TEST(Days, far_changes_of_the_clock_pay_no_day_twice) {
  for (const int64_t far : {-8, 8, 30}) {
    auto profile = fixture::player();
    auto& state = profile->state;
    int quests = 0, weeks = 0, passes = 0, rewarded = 0;
    for (int change = 0; change < 40; change++) {
      state_rules::initialize(state);
      progression_rules::add_daily(state, "mission_runs", 1);
      weekly_rules::add(state, "wins", 10);
      quests += profile_progression::claim_daily(*profile, "win_1");
      weeks += weekly_rules::claim(*profile, "win_10");
      passes += pass_rules::mission_win(state) > 0;
      rewarded += account_progression::reward_win(state)["account_exp"].whole() == 100;
      clocks::advance(double((change % 2 ? -far : far) * clocks::DAY));
    }
    EXPECT_LE(quests, 2) << far;
    EXPECT_LE(weeks, 2) << far;
    EXPECT_LE(passes, 2 * 5) << far;
    EXPECT_LE(rewarded, 2 * 5) << far;
    EXPECT_TRUE(PlayerProfile::valid(state));
  }
}

// It may be ahead of this device: its day goes on here, too.
TEST(Days, of_a_server_whose_clock_shows_tomorrow_can_be_claimed) {
  Value state = fixture::player()->state;
  clocks::advance(7 * clocks::DAY);
  state_rules::initialize(state);
  clocks::advance(-7 * clocks::DAY);
  state.set("daily", "claimed", list_of("win_1"));
  state.set("weekly", "wins", 10);
  EXPECT_TRUE(progression_rules::daily_point_claimable(state, 20));
  EXPECT_TRUE(daily_status::claimable(state, "Daily Quest"));
  EXPECT_TRUE(daily_status::claimable(state, "Weekly Quest"));
}

TEST(Quests, pay_once) {
  auto profile = fixture::player();
  auto& state = profile->state;
  const int64_t tickets = state["tickets"].whole();
  EXPECT_FALSE(profile_progression::claim_daily(*profile, "win_1"));
  EXPECT_FALSE(daily_status::claimable(state));
  progression_rules::add_daily(state, "mission_runs", 1);
  EXPECT_TRUE(daily_status::claimable(state, "Daily Quest"));
  EXPECT_TRUE(profile_progression::claim_daily(*profile, "win_1"));
  EXPECT_FALSE(profile_progression::claim_daily(*profile, "win_1"));
  EXPECT_EQ(state["tickets"].whole(), tickets + 3);
  EXPECT_EQ(state["season_pass"]["xp"].whole(), 30);
  EXPECT_EQ(state["weekly"]["daily_claims"].whole(), 1);

  EXPECT_FALSE(profile_progression::claim_daily_points(*profile, 10));  // reached, but no such chest
  EXPECT_FALSE(profile_progression::claim_daily_points(*profile, 40));
  EXPECT_TRUE(profile_progression::claim_daily_points(*profile, 20));
  EXPECT_FALSE(profile_progression::claim_daily_points(*profile, 20));
  EXPECT_EQ(state["tickets"].whole(), tickets + 8);

  for (const char* counter : {"mission_runs", "world", "kills", "hunts", "draws"}) state.set("daily", counter, 1000);
  EXPECT_TRUE(profile_progression::claim_all(*profile));
  EXPECT_FALSE(profile_progression::claim_all(*profile));
  EXPECT_EQ(state["daily"]["claimed"].size(), 7u);
  EXPECT_EQ(progression_rules::daily_points(state), 100);
  clocks::advance(clocks::DAY);
  EXPECT_FALSE(profile_progression::claim_daily(*profile, "win_1"));
  EXPECT_EQ(state["daily"]["claimed"].size(), 0u);
}

TEST(WeeklyQuests, the_last_one_needs_the_others_reached_not_claimed) {
  auto profile = fixture::player();
  auto& state = profile->state;
  state.set("weekly", "wins", 10), state.set("weekly", "kills", 10'000), state.set("weekly", "draws", 50);
  EXPECT_EQ(weekly_rules::count(state, weekly_rules::QUESTS.back()), 3);
  EXPECT_FALSE(weekly_rules::claim(*profile, "complete_all"));
  state.set("weekly", "wins", 30);
  const int64_t tickets = state["tickets"].whole();
  EXPECT_TRUE(weekly_rules::claim(*profile, "complete_all"));
  EXPECT_TRUE(profile_progression::claim_all(*profile, true));
  EXPECT_EQ(state["tickets"].whole(), tickets + 100);
  EXPECT_EQ(state["season_pass"]["xp"].whole(), 600);
  EXPECT_FALSE(weekly_rules::claimable(state));

  state.set("weekly", "daily_claims", 20);
  EXPECT_FALSE(weekly_rules::claim_progress(*profile, 7));
  EXPECT_FALSE(weekly_rules::claim_progress(*profile, 25));
  EXPECT_TRUE(weekly_rules::claimable(state, true));
  EXPECT_TRUE(weekly_rules::claim_progress(*profile, 20));
  EXPECT_EQ(state["pick_axes"].whole(), 10);
}

TEST(Stages, are_worth_more_the_farther_they_are) {
  struct Case { const char* stage; int difficulty; int sector; double multiplier; };
  const Case CASES[] = {{"stage_01", 1, 1, 1}, {"stage_00", 5, 1, 1.8}, {"stage_03", 1, 3, 3.2}, {"stage_05", 9, 5, 6.2}, {"stage_07", 1, 5, 5.4}};
  for (const auto& c : CASES) {
    EXPECT_EQ(progression_rules::sector_number(c.stage), c.sector) << c.stage;
    EXPECT_DOUBLE_EQ(progression_rules::resource_multiplier(c.stage, c.difficulty), c.multiplier) << c.stage;
  }
  for (auto [level, bonus] : {std::pair(-3, 0.0), {5, 0.05}, {10, 0.125}, {15, 0.25}, {25, 0.4}})
    EXPECT_NEAR(progression_rules::enhance_bonus(level), bonus, 1e-12);
  const Value easy = progression_rules::item_weights("stage_01", 1), hard = progression_rules::item_weights("stage_01", 5);
  const std::string last = easy.name_at(easy.size() - 1);
  EXPECT_EQ(hard["common"].real(), easy["common"].real() - 10);
  EXPECT_EQ(hard[last].real(), easy[last].real() + 10);
}

// What was played under the wrong date was today's, and tomorrow is still to come.
TEST(Days, the_next_day_pays_whoever_has_played_under_a_clock_that_ran_ahead) {
  for (const int64_t ahead : {1, 3}) {
    SCOPED_TRACE(ahead);
    auto profile = make<PlayerProfile>();
    auto& state = profile->state;
    state_rules::initialize(state);
    clocks::advance(double((2 + ahead) * clocks::DAY));  // the clock is wrong on a day that has not been played
    int64_t paid = 0, passes = 0;
    auto play = [&] {
      state_rules::initialize(state);
      progression_rules::add_daily(state, "mission_runs", 1);
      paid += profile_progression::claim_daily(*profile, "win_1");
      for (int win = 0; win < 6; win++) account_progression::reward_win(state), passes += pass_rules::mission_win(state) > 0;  // the sixth is one too many
    };
    play();
    clocks::advance(double(-ahead * clocks::DAY));
    play();
    EXPECT_EQ(paid, 1);
    EXPECT_EQ(passes, 5);
    for (int64_t day = 1; day <= ahead + 1; day++) {
      clocks::advance(clocks::DAY);
      play();
      EXPECT_EQ(paid, 1 + day);
      EXPECT_EQ(passes, 5 + 5 * day);
    }
  }
}

TEST(Days, the_next_week_pays_whoever_has_played_under_a_clock_that_ran_into_it) {
  auto profile = make<PlayerProfile>();
  auto& state = profile->state;
  auto play = [&] {
    state_rules::initialize(state);
    weekly_rules::add(state, "wins", 10);
    return weekly_rules::claim(*profile, "win_10");
  };
  clocks::advance(7 * clocks::DAY);                    // on a Monday, which is a Sunday
  EXPECT_TRUE(play());
  clocks::advance(-clocks::DAY);
  EXPECT_FALSE(play());
  clocks::advance(clocks::DAY);
  EXPECT_TRUE(play());
}

TEST(Days, pay_once_each_and_for_nothing_that_was_not_done_on_any_way_of_the_clock) {
  for (uint64_t seed = 1; seed <= 300; seed++) {
    SCOPED_TRACE(seed);
    Random random(seed);
    auto profile = make<PlayerProfile>();
    auto& state = profile->state;
    std::set<std::string> dates;
    std::set<std::string> weeks;
    size_t runs = 0, paid = 0, passes = 0, weeks_paid = 0;
    for (int step = 0; step < 25; step++) {
      clocks::advance(double((random.whole(0, 3) ? random.whole(-2, 2) : random.whole(-9, 9)) * clocks::DAY));
      state_rules::initialize(state);
      dates.insert(progression_rules::day());
      weeks.insert(weekly_rules::week());
      if (random.whole(0, 1)) progression_rules::add_daily(state, "mission_runs", 1), runs++;
      if (random.whole(0, 1)) paid += profile_progression::claim_daily(*profile, "win_1");
      for (int64_t wins = random.whole(0, 7); wins > 0; wins--) account_progression::reward_win(state), passes += pass_rules::mission_win(state) > 0;
      if (random.whole(0, 1)) weekly_rules::add(state, "wins", 10);
      if (random.whole(0, 1)) weeks_paid += weekly_rules::claim(*profile, "win_10");
    }
    ASSERT_LE(passes, 5 * dates.size());
    ASSERT_LE(weeks_paid, weeks.size());
    ASSERT_LE(paid, std::min(runs, dates.size()));
    ASSERT_TRUE(PlayerProfile::valid(state));
  }
}
