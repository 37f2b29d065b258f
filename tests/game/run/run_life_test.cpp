#include "game/run/run_life.h"
#include "base/files.h"
#include "engine/system/current_window.h"
#include "engine/system/machine.h"
#include "stage/evening.h"
#include "game/fight/active_hero.h"
#include "game/fight/breeds.h"
#include "game/fight/bunker.h"
#include "game/fight/damage_test.h"
#include "game/fight/gains/run_gains.h"
#include "game/fight/spectacle.h"
#include "game/hub/pause_menu.h"
#include "game/hud/boss_aura_card.h"
#include "game/look/hero_assets.h"
#include "game/rules/expedition_rules.h"
#include "game/rules/farm_rules.h"
#include "game/rules/profile_progression.h"
#include "game/run/pace.h"
#include "game/run/settlement.h"
#include "game/social/social_client.h"

namespace {

void win_without_a_disk(Game& game) {
  game.profile->persistent = true;
  files::jot(files::user("file"), "no folder");
  game.profile->path = files::user("file") + "/save.json";
  run_life::finish(game, true);
}

}  // namespace

TEST(RunLife, what_a_run_earned_is_given_once) {
  Evening evening;
  evening.deploy();
  Game& game = evening.game;
  const std::string run = game.run.run_id;
  evening.stage.run(3);
  evening.fell_everybody();
  const int64_t kills = evening.game.run.kills, counted = evening.state()["daily"]["kills"].whole();
  ASSERT_GT(kills, 0);
  run_life::finish(game, true);
  evening.stage.run(1);
  EXPECT_TRUE(profile_progression::settled(evening.state(), run));
  EXPECT_EQ(evening.state()["daily"]["kills"].whole(), counted + kills);
  const Value settled = evening.state();
  run_life::finish(game, false);
  settlement::settle_progress(game);
  evening.stage.run(1.2);
  evening.stage.press("Exit");
  EXPECT_TRUE(evening.state().same_as(settled)) << "leaving gave something again";
  EXPECT_TRUE(game.base_menu);
  EXPECT_EQ(game.phase, Phase::SELECT);
}

// Without a server. The service is not there now, so it waits.
TEST(RunLife, a_guild_hears_of_it_once) {
  Evening evening;
  Game& game = evening.game;
  game.profile->persistent = true;
  game.profile->path = files::user("save.json");
  game.profile->state.set("social_token", "known there");
  SocialClient::of(game).local->address = "http://127.0.0.1:1";
  evening.deploy();
  const std::string run = game.run.run_id;
  evening.stage.run(3);
  evening.fell_everybody();
  run_life::finish(game, true);
  settlement::settle_progress(game);
  const Value told = dict_of("route", "/quest/event", "payload", dict_of("id", run, "missions", 1, "kills", game.run.kills));
  EXPECT_EQ(evening.state()["social_outbox"], list_of(told));
}

TEST(RunLife, the_end_is_seen_before_it_is_told) {
  for (const bool pressed : {false, true}) {
    Evening evening;
    evening.deploy();
    Game& game = evening.game;
    boss_aura_card::open(game, 0.2);
    while (battle::on(game)) bunker::strike(game, 1e6, false);
    EXPECT_EQ(game.phase, Phase::LOST);
    evening.stage.run(0.5);
    EXPECT_FALSE(game.child("BossAuraPopup")) << "what it said is over";
    EXPECT_FALSE(game.modal) << "the page hides how the bunker breaks";
    if (pressed) evening.stage.press("LastMoment");
    evening.stage.run(pressed ? 0.1 : 2);
    EXPECT_TRUE(evening.stage.has("Play again"));
  }
}

// A wide window has its buttons beyond the canvas.
TEST(RunLife, nothing_can_be_pressed_while_the_end_is_seen_and_who_has_left_reads_no_summary) {
  for (const bool leaves : {false, true}) {
    Evening evening;
    Window::current().set_size({2340, 1080});
    evening.deploy();
    Game& game = evening.game;
    while (battle::on(game)) bunker::strike(game, 1e6, false);
    evening.stage.run(0.2);
    evening.stage.press(evening.stage.get("NavMenu").on_screen().middle());
    EXPECT_FALSE(game.modal);
    if (leaves) journey::show_base(game);
    evening.stage.run(4);
    EXPECT_EQ(evening.stage.has("RunSummary"), !leaves);
  }
}

TEST(RunLife, only_the_blow_that_felled_the_last_boss_is_celebrated) {
  struct Case { const char* what; bool glad; void (*end)(Game& game); };
  for (const Case& c : {
           Case{"a mission's last boss has fallen", true, [](Game& game) { damage_test::begin(game); }},
           Case{"the boss of a hunt has fallen", true, [](Game& game) { game.kind.boss_mode = true, run_life::finish(game, true); }},
           Case{"the damage test is over", false, [](Game& game) { game.run.mission_cleared = true, run_life::finish(game, true); }},
           Case{"a run without end is given up", false, [](Game& game) { game.run.endless = true, run_life::finish(game, true); }},
           Case{"a raid's time is up", false, [](Game& game) { game.kind.boss_mode = true, game.fight.raid.stage = Raid::FIGHT, run_life::finish(game, true); }},
       }) {
    Evening evening;
    evening.deploy();
    c.end(evening.game);
    evening.stage.run(0.7);
    EXPECT_EQ(evening.stage.has("VictoryRibbon"), c.glad) << c.what;
    EXPECT_EQ(evening.game.fight.spectacle->since_won >= 0, c.glad) << c.what;
  }
}

TEST(RunLife, a_bunker_that_breaks_is_seen_in_a_run_without_end_too_and_moves_nobody_in_the_fight) {
  Evening evening;
  evening.deploy();
  Game& game = evening.game;
  evening.stage.run(2);
  game.run.endless = true;
  while (battle::on(game)) bunker::strike(game, 1e6, false);
  EXPECT_EQ(game.phase, Phase::WON);
  std::vector<Vec2> stood, stand;
  for (const Enemy& enemy : game.fight.enemies) stood.push_back(enemy.at);
  ASSERT_FALSE(stood.empty());
  evening.stage.run(0.5);                              // on the screen they come running
  EXPECT_TRUE(evening.stage.has("LastMoment"));
  for (const Enemy& enemy : game.fight.enemies) stand.push_back(enemy.at);
  EXPECT_EQ(stand, stood);
}

TEST(RunLife, nobody_leaves_while_what_was_won_is_not_on_the_disk) {
  Evening evening;
  evening.deploy();
  Game& game = evening.game;
  win_without_a_disk(game);
  EXPECT_TRUE(game.run.reward_result.has("error"));
  evening.stage.run(2);
  EXPECT_TRUE(evening.stage.shows("You get them once the run is saved"));
  EXPECT_FALSE(evening.stage.shows("Nothing this time"));
  game.fight.raid.kind = "world";
  journey::show_base(game);
  EXPECT_FALSE(game.base_menu);
  EXPECT_EQ(game.fight.raid.kind, "world") << "it changes nothing at all";
  pause_menu::confirm_quit(game);                      // the window is asked to close
  evening.stage.press("Confirm");
  EXPECT_FALSE(machine::asked_to_quit());
  evening.stage.press("Cancel");
  game.profile->path = files::user("save.json");
  evening.stage.press("Retry saving");
  evening.stage.run(1.2);
  evening.stage.press("Exit");
  EXPECT_TRUE(game.base_menu);
}

TEST(RunLife, what_could_not_be_saved_is_tried_again_by_itself) {
  Evening evening;
  evening.deploy();
  Game& game = evening.game;
  win_without_a_disk(game);
  evening.stage.run(3.5);
  EXPECT_TRUE(evening.stage.has("Retry saving"));
  game.profile->path = files::user("save.json");
  evening.stage.run(3.5);
  EXPECT_FALSE(evening.stage.has("Retry saving"));
  EXPECT_TRUE(profile_progression::settled(game.profile->state, game.run.run_id));
}

TEST(RunLife, food_is_eaten_when_a_run_begins_and_at_no_other_time) {
  Evening evening;
  Game& game = evening.game;
  auto stews = [&game] { return game.profile->state["farm"]["foods"]["wayfarer_stew"].whole(); };
  game.profile->state.set("farm", "foods", dict_of("wayfarer_stew", 2));
  ASSERT_TRUE(farm_rules::action(*game.profile, "equip_food", "wayfarer_stew", 0));

  game.profile->persistent = true;                     // the disk takes nothing: nobody deploys
  files::jot(files::user("file"), "no folder");
  game.profile->path = files::user("file") + "/save.json";
  run_life::deploy(game);
  evening.play_until([&] { return evening.stage.has("EntryNotice"); });
  EXPECT_FALSE(battle::on(game) || evening.stage.shows("Not enough selected food"));
  EXPECT_EQ(stews(), 2);
  game.profile->persistent = false;
  game.close_modal();

  game.kind.reward_eligible = false;                   // a run that earns nothing costs nothing
  evening.deploy();
  EXPECT_EQ(stews(), 2);
  EXPECT_TRUE(game.run.run_foods.empty());
  run_life::reset(game);

  game.kind.reward_eligible = true;
  evening.deploy();
  EXPECT_EQ(stews(), 1);
  EXPECT_EQ(game.run.run_foods, list_of("wayfarer_stew"));
  run_life::finish(game, false);
  EXPECT_EQ(stews(), 1);
}

TEST(RunLife, a_second_press_on_the_way_to_the_wall_changes_nothing) {
  Evening evening;
  run_life::deploy(evening.game);
  run_life::deploy(evening.game);
  evening.play_until([&] { return battle::on(evening.game); });
  const std::string run = evening.game.run.run_id;
  evening.stage.run(1);
  EXPECT_EQ(evening.game.run.run_id, run);
}

TEST(RunLife, who_goes_to_the_wall_again_finds_the_weapon_loaded_and_every_skill_rested) {
  Evening evening;
  evening.deploy();
  Game& game = evening.game;
  game.fight.weapon.ammo = 1;
  game.fight.weapon.cooldowns = {9, 9, 9};
  run_life::finish(game, true);
  journey::play_again(game);
  EXPECT_EQ(game.phase, Phase::SELECT);
  EXPECT_EQ(game.fight.weapon.ammo, int(game.stats[Stat::MAGAZINE_SIZE]));
  EXPECT_EQ(game.fight.weapon.cooldowns, (std::array<double, 3>{}));
}

TEST(RunLife, a_first_clear_says_what_it_has_opened_and_the_missions_lead_there) {
  Evening evening;
  Game& game = evening.game;
  Stage& stage = evening.stage;
  const std::string boss = expedition_rules::boss("stage_01")["name"].text();
  struct Row { int floor; std::string opened, next_stage; int next_floor; };
  for (const Row& row : {Row{1, "Now open: Difficulty 2", "stage_01", 2}, {1, "", "stage_01", 2}, {5, "Now open: City Rooftops and the hunt for " + boss, "stage_02", 1}}) {
    if (row.floor == 5) game.profile->state.set("cleared", "stage_01", 4);
    game.kind.difficulty_floor = row.floor;
    evening.deploy();
    run_life::finish(game, true);
    stage.run(4);
    EXPECT_EQ(stage.has("SummaryOpened"), !row.opened.empty()) << row.floor;
    EXPECT_TRUE(row.opened.empty() || stage.shows(row.opened)) << row.opened;
    journey::show_base(game);
    stage.run(0.6);
    for (const char* on : {"Dock_Play", "PlayStart", "MissionDeploy"}) stage.press(on);
    evening.play_until([&] { return !game.stage_loading && !game.base_menu; });
    EXPECT_EQ(game.kind.stage_id, row.next_stage);
    EXPECT_EQ(game.kind.difficulty_floor, row.next_floor) << row.floor;
  }
}

// Between the choice of a stage and the fight all numbers are those of a hero who stands there rested, on that very stage.
TEST(RunLife, before_the_fight_everything_shown_is_already_as_it_will_be) {
  Evening evening;
  Game& game = evening.game;
  Stage& stage = evening.stage;
  const Stats plain = game.stats;
  EXPECT_EQ(game.run.hp, plain[Stat::MAX_HP]);
  const double held = game.fight.ground.defense_k;
  EXPECT_GT(held, 0);
  evening.deploy();
  EXPECT_EQ(game.fight.ground.defense_k, held);
  game.gains.economy.held = {500, 500, 500};
  ASSERT_TRUE(run_economy::upgrade(game));
  run_life::finish(game, false);
  stage.run(3);
  journey::show_base(game);
  EXPECT_EQ(game.stats, plain) << "what a run has added stays in it";

  game.profile->state.set("cleared", "stage_01", 5);
  journey::prepare_stage(game, "stage_01", 1, true);
  evening.play_until([&] { return !game.stage_loading && !game.base_menu; });
  EXPECT_EQ(game.gains.economy[Currency::WOOD], 0) << "a hunt has none";
  EXPECT_EQ(game.fight.hunt.left, expedition_rules::hunt_seconds());
  game.close_modal();
  stage.run(0.1);
  EXPECT_TRUE(stage.shows("BOSS"));
  EXPECT_FALSE(stage.shows("CLEAR"));

  game.profile->state.set("cards", game.hero_definition["id"].text(), dict_of("common", 1, "rare", 1));
  stage.run(0.1);
  EXPECT_GT(game.stats[Stat::ATK], plain[Stat::ATK]) << "whatever the player changes there counts at once";
  EXPECT_EQ(game.run.hp, game.stats[Stat::MAX_HP]);
}

TEST(RunLife, a_hunt_is_one_boss_and_its_share_of_health) {
  Evening evening;
  Game& game = evening.game;
  journey::show_base(game);
  game.profile->state.set("cleared", "stage_01", 5);
  journey::prepare_stage(game, "stage_01", 1, true);
  evening.play_until([&] { return !game.stage_loading && !game.base_menu; });
  evening.deploy();
  ASSERT_EQ(game.phase, Phase::BOSS);
  ASSERT_EQ(game.fight.enemies.size(), 1u);
  evening.fell_everybody();
  evening.stage.run(0.1);
  EXPECT_EQ(game.phase, Phase::WON);
  EXPECT_EQ(game.run.reward_result["hunt_share"].real(), 1);
  EXPECT_GT(game.run.reward_result["total_crystals"].whole(), 0);
}

TEST(RunLife, whoever_fights_can_be_seen_from_the_first_moment) {
  for (bool hunts : {false, true}) {
    Evening evening;
    Game& game = evening.game;
    active_hero::read_pictures(game);                  // as the game does when it starts
    if (hunts) {
      game.profile->state.set("cleared", "stage_01", 5);
      journey::show_base(game);
      journey::prepare_stage(game, "stage_01", 1, true);
      evening.play_until([&game] { return !game.stage_loading && !game.base_menu; });
    }
    evening.deploy();
    const MonsterCast& cast = breeds::cast_of("stage_01");
    EXPECT_TRUE(pictures::in_memory(hunts ? cast.hunted.sheet : cast.regular[0].sheet)) << hunts;
    for (const char* clip : {"idle", "fire", "reload"})
      for (const Picture& frame : game.hero_assets->textures("field", clip)) EXPECT_TRUE(pictures::in_memory(frame.path())) << frame.path();
    EXPECT_TRUE(pictures::in_memory(game.scene.hero_texture.path())) << "seen at the end of the first reload";
  }
}

TEST(RunLife, whoever_stays_in_the_camp_no_longer_holds_the_pictures_of_the_last_fight) {
  Evening evening;
  Game& game = evening.game;
  evening.deploy();
  ASSERT_FALSE(game.hero_assets->textures("field", "fire").empty());
  const std::string frame = game.hero_assets->textures("field", "fire")[0].path();
  ASSERT_TRUE(pictures::in_memory(frame));
  journey::show_base(game);
  for (int second = 0; second < 240; second++) evening.stage.run(1);
  EXPECT_FALSE(pictures::in_memory(frame));
  journey::prepare_stage(game, "stage_01", 1, false);
  evening.play_until([&game] { return !game.stage_loading && !game.base_menu; });
  evening.deploy();
  ASSERT_FALSE(game.hero_assets->textures("field", "fire").empty());
  EXPECT_TRUE(pictures::in_memory(frame)) << "the next fight has them again";
}

TEST(Pace, a_fast_fight_is_the_same_fight_in_less_time) {
  struct Row { double speed, frame, passes; } rows[] = {{1, 0.5, 0.5}, {2, 1.0 / 60, 1.0 / 30}, {2, 0.5, 0.2}, {16, 1.0 / 60, 16.0 / 60}, {16, 0.5, 1.6}};
  for (const Row& row : rows) {
    Evening evening;
    evening.deploy();
    pace::set_speed(evening.game, row.speed);
    const double before = evening.game.run.elapsed;
    pace::advance(evening.game, row.frame);
    EXPECT_NEAR(evening.game.run.elapsed - before, row.passes, 1e-3) << row.speed << " x " << row.frame;
  }
}
