// What follows a mission that is won: the damage test, the run without end, and what of both is there again after the game has ended.
#include "stage/bout.h"
#include <csignal>
#include <filesystem>
#include <sys/resource.h>
#include "base/clocks.h"
#include "base/edition.h"
#include "base/files.h"
#include "base/json.h"
#include "base/text.h"
#include "engine/controls/scroll.h"
#include "engine/system/machine.h"
#include "game/fight/casting.h"
#include "game/fight/damage_test.h"
#include "game/fight/endless_run.h"
#include "game/fight/gains/field_cards.h"
#include "game/fight/gains/run_gains.h"
#include "game/goods/monster_card.h"
#include "game/goods/reward_popup.h"
#include "game/hub/pause_menu.h"
#include "game/hub/places.h"
#include "game/rules/expedition_rules.h"
#include "game/rules/gear.h"
#include "game/rules/local_scores.h"
#include "game/rules/monster_cards.h"
#include "game/rules/profile_progression.h"
#include "game/rules/profile_slots.h"
#include "game/run/endless_gains.h"
#include "game/run/endless_receipt.h"
#include "game/run/journey.h"
#include "game/run/run_life.h"
#include "game/run/run_log.h"
#include "game/run/run_modes_page.h"
#include "game/run/run_summary.h"
#include "game/run/unfinished_run.h"
#include "game/settings/user_settings.h"
#include "stage/scratch.h"
#include "stage/scripted_page.h"
#include "stage/stage.h"

namespace {

// A player whose record is on the disk, in the fight of a mission that counts.
struct Player {
  Stage stage;
  Game& game = stage.add<Game>();

  Player() {
    game.profile->persistent = game.settings->persistent = true;
    game.profile->load_profile();
  }
  void fight(const std::string& run) {
    game.kind = {"stage_01", 1, false, true};
    battle_setup::prepare(game);
    game.run.run_id = run;
    waves::begin(game);
  }
  void fell(int count) {
    for (int i = 0; i < count; i++) {
      Enemy& enemy = waves::spawn(game);
      enemy.hp = 0;
      kills::settle(game, enemy);
    }
  }
  void end_boss() {
    game.run.wave_time = 0.001;
    battle::step(game, 0.01);
    for (Enemy& enemy : game.fight.enemies) {
      enemy.hp = 0;
      kills::settle(game, enemy);
    }
    battle::step(game, 0.01);
  }
  void win() {
    for (int wave = 0; wave < 4; wave++) end_boss();
  }
  void play_on(double seconds, double step = Bout::STEP) {
    for (double until = game.run.elapsed + seconds; battle::on(game) && game.run.elapsed < until;) battle::step(game, step);
  }
  int64_t gold() const { return game.profile->state["coins"].whole(); }
};

}  // namespace

TEST(AfterMission, the_damage_test_lasts_thirty_seconds_and_takes_nothing_from_anybody) {
  Player player;
  Game& game = player.game;
  DamageTest& test = game.fight.test;
  player.fight("run");
  player.fell(3);
  game.run.hp *= 0.5;
  player.win();
  ASSERT_EQ(test.stage, DamageTest::REST);
  EXPECT_TRUE(game.fight.enemies.empty());
  EXPECT_TRUE(profile_progression::settled(game.profile->state, "run")) << "the mission is saved before the boss comes";

  player.play_on(10.1);
  ASSERT_TRUE(test.boss);
  EXPECT_TRUE(damage_test::begin(game));
  EXPECT_NE(test.stage, DamageTest::REST) << "it begins once";
  while (test.stage == DamageTest::ARRIVAL) battle::step(game, Bout::STEP);
  const double health = game.run.hp, dealt = game.run.damage_dealt, began = game.run.elapsed;
  while (test.stage == DamageTest::TRIAL) battle::step(game, 0.7);
  EXPECT_NEAR(game.run.elapsed - began, damage_test::SECONDS, 1e-6);
  EXPECT_GT(test.score, 0);
  EXPECT_GE(game.run.hp, health);
  player.play_on(10);
  EXPECT_EQ(game.phase, Phase::WON);
  EXPECT_EQ(game.run.damage_dealt, dealt) << "it is a score of its own";
  EXPECT_TRUE(test.new_record);
  EXPECT_EQ(local_scores::entries_stage(game.profile->state, "stage_01")[0]["damage"].real(), test.score);
}

// Perks can be chosen to the last second, also one that calls more monsters.
TEST(AfterMission, a_hunt_in_the_damage_test_pays_as_ever_and_does_not_end_it) {
  Player player;
  Game& game = player.game;
  const DamageTest& test = game.fight.test;
  player.fight("run");
  player.win();
  while (test.stage != DamageTest::TRIAL) battle::step(game, Bout::STEP);
  for (const Perk& perk : perks::all()) {
    if (perk.effect != Perk::ELITES && perk.effect != Perk::BOSS) continue;
    game.gains.perks.kills = perks::kills_needed();
    game.gains.perks.offer = {&perk};
    const auto held = game.gains.economy.held;
    ASSERT_TRUE(perks::choose(game, 0)) << perk.id;
    player.play_on(0.5);
    EXPECT_EQ(test.stage, DamageTest::TRIAL);
    for (Enemy& enemy : game.fight.enemies) {
      if (enemy.summoner != Summoner::PERK) continue;
      enemy.hp = 0;
      kills::settle(game, enemy);
    }
    for (size_t i = 0; i < CURRENCIES; i++) EXPECT_GE(game.gains.economy.held[i], held[i] + perk.reward[i]) << perk.id;
    EXPECT_EQ(game.fight.test.boss->hp, game.fight.test.boss->max_hp);
  }
  player.play_on(60);
  EXPECT_EQ(game.phase, Phase::WON);
  EXPECT_GT(test.score, 0);
}

TEST(AfterMission, choices_left_open_make_way_for_the_damage_test_and_wait) {
  Player player;
  Game& game = player.game;
  player.fight("run");
  game.gains.economy.held[size_t(Currency::WOOD)] = 1000;
  ASSERT_TRUE(field_cards::open_draw(game));
  const std::vector<size_t> offers = game.gains.cards.offers;
  game.gains.perks.kills = perks::kills_needed();
  ASSERT_TRUE(perks::open(game));
  const std::vector<const Perk*> bonuses = game.gains.perks.offer;
  player.win();
  ASSERT_EQ(game.fight.test.stage, DamageTest::REST);
  EXPECT_FALSE(game.gains.cards.open || game.gains.perks.open);
  EXPECT_TRUE(perks::open(game));
  EXPECT_EQ(game.gains.perks.offer, bonuses);
  game.gains.economy.held = {};
  ASSERT_TRUE(field_cards::open_draw(game)) << "they are paid";
  EXPECT_EQ(game.gains.cards.offers, offers);
}

TEST(AfterMission, what_the_hero_has_put_up_stands_on_for_the_damage_test) {
  Player player;
  player.game.hero_id = "marry";
  player.fight("run");
  const Fighter& hero = player.game.fight.hero;
  for (size_t i = 0; i < hero.skills.size(); i++) if (hero.skills[i].effect["type"].text() == "turret") casting::use(player.game, i);
  player.play_on(1);
  player.win();
  ASSERT_EQ(player.game.fight.test.stage, DamageTest::REST);
  EXPECT_EQ(player.game.fight.deployed.size(), 1u);
}

TEST(AfterMission, the_ground_burns_no_longer_when_the_damage_test_has_begun) {
  Player player;
  Game& game = player.game;
  Spectacle seen;
  game.hero_id = "steve";
  player.fight("run");
  game.fight.spectacle = &seen;
  const auto burns = [&seen] { return std::any_of(seen.sights.begin(), seen.sights.end(), [](const Sight& one) { return one.kind->of_skill; }); };
  Enemy& enemy = waves::spawn(game);
  enemy.hp = enemy.max_hp = 1e9;
  player.play_on(3);
  for (size_t i = 0; i < game.fight.hero.skills.size(); i++) if (game.fight.hero.skills[i].effect["type"].text() == "steve_fire") casting::use(game, i);
  player.play_on(1.5);
  ASSERT_TRUE(burns());
  ASSERT_TRUE(damage_test::begin(game));
  player.play_on(1);
  EXPECT_FALSE(burns());
  game.fight.spectacle = nullptr;
}

TEST(AfterMission, who_begins_anew_in_the_damage_test_is_back_on_the_stage) {
  Player player;
  Game& game = player.game;
  player.fight("run");
  player.win();
  ASSERT_TRUE(game.fight.test.on());
  const std::string own = game.map_profile["background_file"].text();
  game.fight.test.scenery = own;
  game.map_profile.set("background_file", "the boss's arena");
  run_life::reset(game);
  EXPECT_EQ(game.map_profile["background_file"].text(), own);
}

TEST(AfterMission, who_leaves_the_damage_test_has_won_all_the_same_and_has_no_score) {
  Player player;
  player.fight("run");
  player.win();
  player.play_on(15);
  run_life::finish(player.game, true);
  EXPECT_EQ(player.game.phase, Phase::WON);
  EXPECT_TRUE(player.game.fight.enemies.empty());
  EXPECT_TRUE(local_scores::entries_stage(player.game.profile->state, "stage_01").empty());
  EXPECT_TRUE(endless_run::offered(player.game));
}

// Its question covers a part of the game until it is answered.
TEST(AfterMission, a_browser_is_asked_to_keep_the_save_when_the_player_comes_home_and_has_something_to_lose) {
  Player player;
  const ScriptedPage& page = ScriptedPage::open();
  journey::show_base(player.game);
  player.fight("run");
  player.win();
  run_life::finish(player.game, true);
  player.stage.run(1);
  ASSERT_TRUE(player.stage.has("RunSummary"));
  EXPECT_FALSE(page.ran("TrelvoSaves.stay()"));
  player.stage.press("SummaryMainMenu");
  EXPECT_TRUE(page.ran("TrelvoSaves.stay()"));
}

// For those who balance the game. They may name whose runs these are.
TEST(RunLog, tells_a_damage_test_that_was_left_from_one_without_damage) {
  const std::string project = files::user("project");
  setenv("TRELVO_HOME", project.c_str(), 1);
  files::make_folder(project);
  files::jot(project + "/CMakePresets.json", "{}");
  edition().developer = true;
  Player player;
  player.game.settings->persistent = false;
  for (const char* who : {"", "a good player"}) {
    run_log::test_account() = who;
    run_life::reset(player.game);
    player.fight(std::string("run") + who);
    player.win();
    player.play_on(*who ? 60 : 15);
    if (!*who) run_life::finish(player.game, true);
  }
  const std::vector<std::string> lines = text::split(files::read(project + "/build/run-log/runs.jsonl").value_or(""), "\n");
  ASSERT_EQ(lines.size(), 2u) << "without a name only those of players are noted";
  const Value line = json::read_object(lines[0]);
  EXPECT_EQ(line["test_account"].text(), "a good player");
  EXPECT_GT(line["boss_test_damage"].whole(), 0);
  run_life::reset(player.game);
  player.fight("left");
  player.win();
  player.play_on(25);
  run_life::finish(player.game, true);
  EXPECT_EQ(player.game.fight.test.score, 0);
  const std::vector<std::string> more = text::split(files::read(project + "/build/run-log/runs.jsonl").value_or(""), "\n");
  EXPECT_EQ(json::read_object(more.at(1))["boss_test_damage"].whole(), -1);
}

// UPGRADE lay there, and a hand may still be busy with it.
TEST(AfterMission, the_summary_is_seen_before_an_impatient_hand_leaves_it_and_left_soon_after) {
  Player player;
  player.fight("run");
  run_life::finish(player.game, false);
  ASSERT_TRUE(player.stage.wait_for([&player] { return player.stage.has("SummaryContinue"); }));
  const Vec2 at = player.stage.get("SummaryContinue").on_screen().middle();
  double seen = 0;
  while (player.stage.has("RunSummary") && seen < 20) {
    const double before = clocks::running();
    player.stage.press(at);
    player.stage.run(0.2);
    seen += clocks::running() - before;
  }
  EXPECT_GT(seen, 1);
  EXPECT_LT(seen, 5.5);
}

TEST(AfterMission, keys_reach_the_ranking_and_not_the_summary_beneath_it) {
  Player player;
  player.fight("run");
  player.win();
  player.play_on(60);
  ASSERT_EQ(player.game.phase, Phase::WON);
  run_summary::open(player.game);
  player.stage.run();
  for (Key key : {Key::ENTER, Key::ESCAPE}) {
    player.stage.press("SummaryStageRanking");
    ASSERT_TRUE(player.stage.has("StageRankingPopup"));
    player.stage.key(key);
    player.stage.run();
    EXPECT_FALSE(player.stage.has("StageRankingPopup"));
    EXPECT_TRUE(player.stage.has("RunSummary"));
    player.stage.run(0.2);
  }
}

TEST(AfterMission, who_rests_on_gear_that_was_won_reads_what_it_is) {
  Player player;
  Game& game = player.game;
  Random dice(3);
  const Value hat = gear::generate("hat", "rare", dice, gear::config());
  game.profile->state.set("gear", dict_of("won", hat));
  game.phase = Phase::WON;
  game.run.reward_result = dict_of("gear_uids", list_of("won"));
  run_summary::open(game);
  player.stage.run(1);
  EXPECT_TRUE(player.stage.shows(gear::look_name(hat) + std::string(" +0"))) << "as it is called wherever it can be upgraded";
  EXPECT_FALSE(player.stage.shows("CP if equipped"));
  player.stage.hover(*player.stage.get("ReceivedRewards").find_kind<Panel>());
  player.stage.run(1);
  EXPECT_TRUE(player.stage.shows("CP if equipped"));
}

TEST(AfterMission, the_summary_lists_all_that_came_in_also_when_a_server_leaves_out_its_totals) {
  Player player;
  Game& game = player.game;
  player.fight("run");
  player.win();
  player.play_on(60);
  game.run.reward_result = dict_of("crystals", 7, "account_levels", 1);
  game.run.endless = true;
  game.run.endless_cards = {{"worm", "rare"}, {"mantis", "ur"}, {"worm", "common"}, {"mantis", "common"}};
  run_summary::open(game);
  player.stage.run(1);
  EXPECT_TRUE(player.stage.shows("Crystals"));
  EXPECT_TRUE(player.stage.shows("×27")) << "five for each wave's boss, and seven at the end";
  EXPECT_TRUE(player.stage.shows("Profile Lv.1 · Talent Points +0"));
  std::string order;
  for (const auto& tile : player.stage.get<Scroll>("ReceivedRewards").content().children()) if (text::begins(tile->name, "Reward_monster_")) order += tile->name.substr(15) + " ";
  EXPECT_EQ(order, "worm_common worm_rare mantis_common mantis_ur ");
  player.stage.hover("Reward_monster_mantis_ur");
  player.stage.run(1);
  EXPECT_TRUE(player.stage.shows(monster_card::name("mantis").shown() + " / UR"));

  game.phase = Phase::LOST;
  for (int tier : {0, 3}) {
    game.run.reward_result = dict_of("hunt_tier", tier, "total_crystals", 74);
    run_summary::open(game);
    player.stage.run(1);
    EXPECT_EQ(player.stage.shows("×74"), tier > 0) << "a boss that has escaped pays for what it lost";
  }
}

TEST(AfterMission, rewards_are_seen_without_scrolling_also_under_all_that_a_summary_can_say) {
  Player player;
  Game& game = player.game;
  player.fight("run");
  player.win();
  player.play_on(60);
  game.run.reward_result = dict_of("crystals", 7, "coins", 9, "iron", 3, "account_exp", 100, "mithril", 1, "set_stone", 1, "material", "amber_sting", "account_levels", 1);
  run_summary::open(game);
  player.stage.run(1);
  ASSERT_TRUE(player.stage.has("SummaryOpened") && player.stage.shows("View this stage's ranking"));
  Scroll& list = player.stage.get<Scroll>("ReceivedRewards");
  EXPECT_EQ(list.content().children().size(), 7u);
  EXPECT_LE(list.content().size.y, list.size.y);
}

TEST(AfterMission, the_run_without_end_pays_for_kills_and_keeps_its_cards) {
  Player player;
  Game& game = player.game;
  player.fight("run");
  endless_run::begin(game);
  EXPECT_FALSE(game.run.endless) << "the mission isn't won yet";
  player.win();
  player.play_on(60);
  ASSERT_EQ(game.phase, Phase::WON);
  const int64_t gold = player.gold();
  run_modes_page::open(game);
  player.stage.press("Start Endless");
  ASSERT_TRUE(game.run.endless);
  Spectacle seen;
  game.fight.spectacle = &seen;
  for (int i = 0; i < 4000 && game.run.endless_cards.empty(); i++) {
    seen.numbers.clear();
    player.fell(1);
  }
  game.fight.spectacle = nullptr;
  ASSERT_FALSE(game.run.endless_cards.empty());
  const std::string dropped = monster_card::short_name(game.run.endless_cards[0].monster).shown();
  EXPECT_TRUE(std::any_of(seen.numbers.begin(), seen.numbers.end(), [&](const HitNumber& one) { return text::begins(one.text, dropped); })) << "it rises where the card has dropped";
  EXPECT_EQ(game.run.boss_kills, 4);
  const int64_t kills = game.purse.earned.kills;
  run_life::finish(game, true);
  EXPECT_EQ(player.gold(), gold + kills) << "nothing is left to come in behind the summary";
  endless_receipt::close(game);
  EXPECT_EQ(player.gold(), gold + kills);
  EXPECT_EQ(game.purse.unclaimed.kills, 0);
}

TEST(AfterMission, loot_that_was_not_claimed_is_claimed_once_at_the_next_start) {
  int64_t gold = 0;
  {
    Player player;
    player.fight("run");
    player.win();
    player.play_on(60);
    endless_run::begin(player.game);
    player.fell(120);
    endless_receipt::write(player.game);  // as with each card; then the power goes
    gold = player.gold();
    ASSERT_EQ(player.game.purse.unclaimed.kills, 120);
  }
  {
    Player other;
    other.game.profile_slots->active = "another";
    endless_receipt::show_last(other.game);
    EXPECT_EQ(other.gold(), gold) << "it belongs to another profile";
  }
  for (int start = 0; start < 2; start++) {
    Player player;
    endless_receipt::show_last(player.game);
    EXPECT_EQ(player.gold(), gold + 120);
  }
}

TEST(AfterMission, a_run_that_ended_with_the_game_is_settled_at_the_next_start) {
  int64_t counted = 0;
  {
    Player player;
    player.fight("run");
    player.fell(25);
    player.end_boss();
    counted = player.game.run.kills - player.game.run.boss_kills;
    player.fell(5);                       // since then nothing was written down
  }
  for (int start = 0; start < 2; start++) {
    Player player;
    unfinished_run::settle(player.game);
    EXPECT_EQ(player.game.profile->state["daily"]["kills"].whole(), counted);
    EXPECT_TRUE(profile_progression::settled(player.game.profile->state, "run"));
  }
}

// The last wave falls when the disk is full already, and the player quits before there is room again.
TEST(AfterMission, a_victory_that_the_disk_refused_is_one_at_the_next_start) {
  const rlimit free{RLIM_INFINITY, RLIM_INFINITY}, full{100, RLIM_INFINITY};  // bytes of a file
  {
    Player player;
    player.fight("run");
    player.fell(25);
    player.end_boss();
    ::signal(SIGXFSZ, SIG_IGN);
    ASSERT_EQ(::setrlimit(RLIMIT_FSIZE, &full), 0);
    for (int wave = 0; wave < 3; wave++) player.end_boss();
    EXPECT_TRUE(player.game.run.reward_result.has("error"));
    ASSERT_EQ(::setrlimit(RLIMIT_FSIZE, &free), 0);
  }
  for (int start = 0; start < 2; start++) {
    Player player;
    unfinished_run::settle(player.game);
    EXPECT_EQ(player.game.profile->state["cleared"]["stage_01"].whole(), 1);
    EXPECT_EQ(player.game.profile->state["daily"]["wins"].whole(), 1);
    EXPECT_EQ(player.game.profile->state["daily"]["kills"].whole(), 25);
  }
}

TEST(AfterMission, a_victory_that_waits_for_room_on_the_disk_is_saved_before_another_run_begins) {
  const rlimit free{RLIM_INFINITY, RLIM_INFINITY}, full{100, RLIM_INFINITY};  // bytes of a file
  ::signal(SIGXFSZ, SIG_IGN);
  {
    Player player;
    player.fight("run");
    player.end_boss();
    ASSERT_EQ(::setrlimit(RLIMIT_FSIZE, &full), 0);
    for (int wave = 0; wave < 3; wave++) player.end_boss();
    ASSERT_EQ(::setrlimit(RLIMIT_FSIZE, &free), 0);
  }
  Player player;
  Game& game = player.game;
  ASSERT_EQ(::setrlimit(RLIMIT_FSIZE, &full), 0);      // still, at the next start
  EXPECT_FALSE(unfinished_run::settle(game));
  game.kind = {"stage_01", 1, false, true};
  run_life::deploy(game);
  const bool refused = player.stage.wait_for([&] { return player.stage.has("EntryNotice") || battle::on(game); });
  ASSERT_EQ(::setrlimit(RLIMIT_FSIZE, &free), 0);
  ASSERT_TRUE(refused);
  EXPECT_FALSE(battle::on(game)) << "its note would take the place of the victory's";
  run_life::deploy(game);
  ASSERT_TRUE(player.stage.wait_for([&] { return battle::on(game); }));
  EXPECT_EQ(game.profile->state["cleared"]["stage_01"].whole(), 1);
  EXPECT_EQ(game.profile->state["daily"]["wins"].whole(), 1);
}

TEST(AfterMission, who_starts_again_within_the_damage_test_keeps_a_victory_that_the_disk_refused) {
  Player player;
  Game& game = player.game;
  player.fight("run");
  const std::string path = std::exchange(game.profile->path, files::user("file") + "/save.json");
  files::jot(files::user("file"), "no folder");
  player.win();
  ASSERT_TRUE(game.fight.test.on() && game.run.reward_result.has("error"));
  pause_menu::confirm_restart(game);
  player.stage.press("Restart", {.seconds = 0.08});
  player.stage.run(3);
  EXPECT_TRUE(player.stage.has("Retry saving"));
  game.profile->path = path;
  player.stage.run(4);
  EXPECT_EQ(game.profile->state["cleared"]["stage_01"].whole(), 1);
}

// The disk is full before the first wave has been written down, or already when the run begins; a hunt has no waves at all.
TEST(AfterMission, a_victory_outlives_a_disk_that_was_full_from_the_beginning) {
  const rlimit free{RLIM_INFINITY, RLIM_INFINITY}, full{999, RLIM_INFINITY};  // bytes of a file
  ::signal(SIGXFSZ, SIG_IGN);
  struct Case { const char* run; bool hunt, early; };
  for (const auto& [run, hunt, early] : {Case{"first mission", false, true}, {"mission", false, false}, {"next mission", false, true}, {"hunt", true, false}, {"next hunt", true, true}}) {
    SCOPED_TRACE(run);
    int64_t gold = 0;
    {
      Player player;
      Game& game = player.game;
      unfinished_run::settle(game);                    // as each start does
      const Value before = game.profile->state;
      game.profile->state.set("cleared", "stage_01", hunt ? 5 : 0);
      ASSERT_TRUE(game.profile->commit(before));
      game.kind = {"stage_01", 1, hunt, true};
      if (early) ASSERT_EQ(::setrlimit(RLIMIT_FSIZE, &full), 0);
      run_life::take_wall(game, dict_of("run_id", run, "pace", 1, "foods", Value::list()));
      ASSERT_EQ(::setrlimit(RLIMIT_FSIZE, &full), 0);
      for (int wave = 0; wave < (hunt ? 1 : 4); wave++) player.end_boss();
      EXPECT_TRUE(game.run.reward_result.has("error"));
      ASSERT_EQ(::setrlimit(RLIMIT_FSIZE, &free), 0);
      gold = player.gold();
    }
    for (int start = 0; start < 2; start++) {
      Player player;
      unfinished_run::settle(player.game);
      const Value& state = player.game.profile->state;
      EXPECT_TRUE(profile_progression::settled(state, run));
      EXPECT_EQ(state["cleared"]["stage_01"].whole(), hunt ? 5 : 1);
      EXPECT_EQ(state["daily"]["hunts"].whole(), hunt + (hunt && early));
      EXPECT_GT(player.gold(), gold);
    }
  }
}

// As the disk is before each step that saves the victory, so the next start finds it.
TEST(AfterMission, a_victory_outlives_a_game_that_is_killed_while_it_is_saved) {
  static std::vector<std::string> disks;
  disks.clear();
  const std::string home = files::user();
  {
    Player player;
    Game& game = player.game;
    const Value before = game.profile->state;
    game.profile->state.set("cleared", "stage_01", 5);
    ASSERT_TRUE(game.profile->commit(before));
    game.kind = {"stage_01", 1, true, true};
    run_life::take_wall(game, dict_of("run_id", "hunt", "pace", 1, "foods", Value::list()));
    files::before_step = [](const char*) {
      disks.push_back(files::user() + "-" + std::to_string(disks.size()));
      std::filesystem::copy(files::user(), disks.back(), std::filesystem::copy_options::recursive);
    };
    player.end_boss();
    files::before_step = nullptr;
    ASSERT_TRUE(profile_progression::settled(game.profile->state, "hunt"));
  }
  EXPECT_GT(disks.size(), 2u);
  for (const std::string& disk : disks) {
    files::set_user_folder(disk);
    Player player;
    EXPECT_TRUE(unfinished_run::settle(player.game));
    EXPECT_EQ(player.game.profile->state["daily"]["hunts"].whole(), 1) << disk;
    std::filesystem::remove_all(disk);
  }
  files::set_user_folder(home);
}

TEST(AfterMission, who_leaves_a_run_gives_it_up_for_good) {
  struct Way { void (*ask)(Game& game); const char* button; };
  for (const Way& way : {Way{journey::confirm_base, "Confirm"}, Way{pause_menu::confirm_quit, "Confirm"}, Way{pause_menu::confirm_restart, "Restart"}}) {
    {
      Player player;
      player.fight("run");
      player.fell(25);
      player.end_boss();
      way.ask(player.game);
      player.stage.press(way.button, {.seconds = 0.08});
      player.stage.run(0.2);
      EXPECT_TRUE(player.game.base_menu || machine::asked_to_quit() || player.game.phase == Phase::SELECT);
    }
    Player player;
    unfinished_run::settle(player.game);
    EXPECT_FALSE(profile_progression::settled(player.game.profile->state, "run"));
  }
}

TEST(AfterMission, a_full_disk_holds_back_what_drops_without_end_and_takes_nothing) {
  Player player;
  Game& game = player.game;
  player.fight("run");
  player.win();
  player.play_on(60);
  endless_run::begin(game);
  const int64_t gold = player.gold();
  const std::string path = std::exchange(game.profile->path, files::user("file") + "/save.json");
  files::jot(files::user("file"), "no folder");
  for (int i = 0; i < 9000 && game.purse.cards.empty(); i++) player.fell(1);
  ASSERT_FALSE(game.purse.cards.empty());
  const endless_loot::Drop card = game.purse.cards[0];
  const int64_t kills = game.purse.earned.kills;
  EXPECT_EQ(player.gold(), gold);
  game.profile->path = path;
  endless_receipt::close(game);
  EXPECT_EQ(monster_cards::count(game.profile->state, card.monster, card.tier), card.place);
  EXPECT_TRUE(game.purse.cards.empty());
  while (game.purse.unclaimed.kills > 0) endless_gains::claim(game);
  EXPECT_EQ(player.gold(), gold + kills);
}
