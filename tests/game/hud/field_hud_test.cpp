#include "game/hud/field_hud.h"
#include "base/edition.h"
#include "base/format.h"
#include "base/game_locale.h"
#include "base/text.h"
#include "engine/system/current_window.h"
#include "stage/evening.h"
#include "game/hud/damage_meter.h"
#include "game/hud/hud_colours.h"
#include "game/hud/wave_ring.h"
#include "game/look/ornaments.h"
#include "game/look/ui_theme.h"
#include "game/settings/user_settings.h"

namespace {

std::string facing(Evening& evening) { return evening.game.run.selected_defender_id; }

}  // namespace

TEST(FirstMission, leads_from_the_camp_to_the_wall_to_the_summary_and_home) {
  Evening evening;
  Stage& stage = evening.stage;
  Game& game = evening.game;
  EXPECT_TRUE(stage.shows("CHOOSE A DEFENDER CARD"));
  stage.press("Next");
  stage.press("Confirm");
  evening.play_until_wave();
  EXPECT_FALSE(stage.has("DeployPlus"));
  EXPECT_FALSE(stage.has("Back to Menu"));

  stage.press("NavMenu");                              // the fight rests beneath the menu
  const double paused = game.run.elapsed;
  stage.run(1);
  EXPECT_EQ(game.run.elapsed, paused);
  stage.press("Resume");
  stage.press("TestSpeed");
  for (int minutes = 0; minutes < 60 && battle::on(game); minutes++) stage.run(60.0 / 16);
  ASSERT_FALSE(battle::on(game)) << "the mission has no end";
  EXPECT_GT(game.run.kills, 0);
  stage.run(5);                                        // after a defeat the field is seen for a moment longer
  EXPECT_TRUE(stage.shows(game.phase == Phase::WON ? "STAGE CLEAR!" : "DEFEAT"));
  stage.press("Play again");
  EXPECT_EQ(game.phase, Phase::SELECT);
  stage.press("Next");
  stage.press("Confirm");
  evening.play_until_wave();
  run_life::finish(game, true);
  EXPECT_TRUE(stage.shows("Gold"));
  stage.press(stage.get("SummaryMainMenu").on_screen().middle());  // meant for what stood there when the last boss fell
  EXPECT_TRUE(stage.has("RunSummary"));
  stage.run(1.2);
  stage.press("Exit");
  EXPECT_TRUE(stage.has("Clearing"));
  EXPECT_FALSE(stage.has("FieldHud"));
  for (const char* on : {"Dock_Play", "PlayStart", "MissionDeploy"}) stage.press(on);  // and once more, as players find it
  evening.play_until([&] { return !game.stage_loading; });
  EXPECT_TRUE(stage.has("DefenderWheel"));
}

TEST(FirstMission, enter_alone_leads_into_the_fight_and_into_the_next_one) {
  Evening evening;
  Stage& stage = evening.stage;
  ASSERT_TRUE(stage.has("DefenderWheel"));
  stage.run(0.5);
  stage.key(Key::ENTER);
  ASSERT_TRUE(stage.has("ConfirmLoadoutDeploy"));
  stage.run(0.5);
  stage.key(Key::ENTER);
  evening.play_until_wave();
  run_life::finish(evening.game, true);
  stage.run(1);
  ASSERT_TRUE(stage.has("SummaryContinue"));
  stage.key(Key::ENTER);
  EXPECT_EQ(evening.game.phase, Phase::SELECT);
}

TEST(FirstMission, who_goes_on_pressing_upgrade_when_the_wall_has_fallen_sees_the_summary) {
  Evening evening;
  Stage& stage = evening.stage;
  for (const char* on : {"Next", "Confirm"}) stage.press(on);
  evening.play_until_wave();
  const Rect upgrade = stage.get("FieldUpgrade").on_screen();
  const Vec2 at{upgrade.middle().x, upgrade.y + 10};   // "Play again" reaches as far down
  run_life::finish(evening.game, false);
  for (int presses = 0; presses < 16; presses++) {
    stage.press(at);
    stage.run(0.2);
  }
  ASSERT_TRUE(stage.has("RunSummary"));
  stage.run(0.5);
  stage.press(at);
  EXPECT_EQ(evening.game.phase, Phase::SELECT);
}

TEST(FieldHud, the_second_half_of_a_double_click_home_starts_no_mission) {
  Evening evening;
  Stage& stage = evening.stage;
  evening.game.close_modal();
  stage.run(0.1);
  const Vec2 at = stage.get("SelectBackToMenu").on_screen().middle();
  stage.press(at);
  stage.press(at, {.twice = true});
  stage.run(0.3);
  EXPECT_TRUE(evening.game.base_menu);
  EXPECT_FALSE(evening.game.modal);
  stage.run(0.5);
  stage.press(at);                                     // the camp's dock lies there
  EXPECT_TRUE(evening.game.modal);
}

TEST(Defenders, the_wheel_goes_round_and_only_ones_own_heroes_go_to_the_wall) {
  Evening evening({"saki", "lucas"});                  // besides jane, with whom everybody begins
  Stage& stage = evening.stage;
  EXPECT_EQ(facing(evening), "jane");
  stage.press("DefenderWheelRight");
  const std::string second = facing(evening);
  EXPECT_TRUE(second == "saki" || second == "lucas");
  stage.wheel("DefenderWheel", 1);
  EXPECT_EQ(facing(evening), "jane");
  stage.key(Key::RIGHT);
  EXPECT_EQ(facing(evening), second);
  stage.key(Key::LEFT);
  EXPECT_EQ(facing(evening), "jane");
  stage.press("DefenderWheelLeft");                    // beyond the first stands the last, who is not owned
  EXPECT_EQ(facing(evening), "");
  EXPECT_TRUE(stage.get<Button>("Next").disabled);
  EXPECT_TRUE(stage.shows("Locked"));

  stage.press("DefenderFilter_3");                     // INT: saki alone is owned, and comes first
  EXPECT_EQ(facing(evening), "saki");
  stage.press("Next");
  stage.press("Confirm");
  evening.play_until_wave();
  EXPECT_EQ(evening.game.hero_definition["id"].text(), "saki");
  EXPECT_EQ(evening.state()["active_hero_id"].text(), "saki");
}

TEST(Defenders, a_card_dragged_onto_the_free_place_goes_up) {
  Evening evening({"saki"});
  Stage& stage = evening.stage;
  const Vec2 wall = stage.tree().root().find<Control>("DeployPlus")->on_screen().middle();
  stage.run(0.3);
  stage.drag("DefenderCard_saki", Vec2(900, 650));     // beside it: the page is back, and the choice stands
  EXPECT_TRUE(stage.has("DefenderWheel"));
  EXPECT_EQ(evening.game.phase, Phase::SELECT);
  EXPECT_EQ(facing(evening), "saki");
  stage.run(0.3);
  stage.drag("DefenderCard_saki", wall);
  stage.press("Confirm");
  evening.play_until_wave();
  EXPECT_EQ(evening.game.hero_definition["id"].text(), "saki");
  EXPECT_FALSE(evening.game.modal);
}

TEST(Defenders, who_rests_on_a_card_reads_who_it_is) {
  Evening evening;
  Stage& stage = evening.stage;
  stage.hover("DefenderCard_jane");
  stage.run(0.3);
  EXPECT_FALSE(stage.has("HeroLoreTooltip"));
  stage.run(0.3);
  ASSERT_TRUE(stage.has("HeroLoreTooltip"));
  const Rect card = stage.get("HeroLoreTooltip").on_screen();
  EXPECT_TRUE(Rect(0, 0, 1280, 720).has(card.place()) && Rect(0, 0, 1280, 720).has(card.place() + card.size()));
  stage.hover("Next");
  EXPECT_FALSE(stage.has("HeroLoreTooltip"));
}

TEST(Defenders, the_wheel_that_turns_under_the_pointer_tells_nobodys_story) {
  Evening evening({"kenny", "max", "charlotte"});
  evening.stage.press("DefenderCard_kenny");           // another one lies there then
  evening.stage.run(1.5);
  EXPECT_FALSE(evening.stage.has("HeroLoreTooltip"));
}

TEST(DamageMeter, amounts_are_short_and_shares_honest) {
  struct Amount { double dealt; const char* words; };
  for (Amount one : {Amount{0, "0"}, Amount{9876, "9,876"}, Amount{12345, "12.3k"}, Amount{15000, "15k"}, Amount{999960, "1000k"}, Amount{1234567, "1.23m"}}) {
    EXPECT_EQ(DamageMeter::brief(one.dealt), one.words);
  }
  struct Share { double part, all; const char* words; };
  for (Share one : {Share{0, 0, "0%"}, Share{0, 9, "0%"}, Share{4, 1000, "<1%"}, Share{1, 3, "33%"}, Share{5, 5, "100%"}}) {
    EXPECT_EQ(DamageMeter::percent(one.part, one.all), one.words);
  }
}

TEST(DamageMeter, lists_the_strongest_and_begins_anew_with_each_run) {
  Evening evening;
  evening.deploy();
  Fight& fight = evening.game.fight;
  fight.dealt = {0, 100, 900, 0, 0, 0};
  fight.dealt_magical = {0, 0, 0, 0, 0, 3000};
  evening.stage.run(0.3);
  const Value& skills = evening.game.active_loadout["skills"];
  EXPECT_TRUE(evening.stage.shows("Passive & other"));
  EXPECT_TRUE(evening.stage.shows(skills[0]["display_name"].text()));
  EXPECT_TRUE(evening.stage.shows("75%"));
  evening.stage.press("DamageMeter");
  EXPECT_FALSE(evening.stage.shows("Passive & other"));
  EXPECT_TRUE(evening.stage.shows("Damage"));
  run_life::reset(evening.game);
  evening.stage.run(0.3);
  EXPECT_FALSE(evening.stage.shows("Damage"));
}

TEST(HealthBar, its_heart_beats_while_little_is_left) {
  Evening evening;
  evening.deploy();
  Game& game = evening.game;
  const Control& heart = evening.stage.get<Control>("HealthHeart");
  const auto largest = [&](double share) {
    float most = 0;
    for (int i = 0; i < 12; i++) {
      game.run.hp = game.stats[Stat::MAX_HP] * share;
      evening.stage.run(0.1);
      most = std::max(most, heart.scale.x);
    }
    return most;
  };
  EXPECT_EQ(largest(0.5), 1);
  EXPECT_GT(largest(0.2), 1.1);
  EXPECT_EQ((largest(1), heart.scale.x), 1);
}

TEST(ChallengeButtons, call_when_they_may_and_say_how_long_to_wait) {
  Evening evening;
  evening.deploy();
  Stage& stage = evening.stage;
  Challenges& all = evening.game.fight.challenges;
  const Button& exp = stage.get<Button>("Challenge_exp");
  EXPECT_TRUE(exp.disabled);
  EXPECT_TRUE(text::ends(exp.tip.shown(), "Opens 30 seconds into the mission.")) << exp.tip.shown();
  stage.press("Challenge_wood");
  EXPECT_TRUE(all.wood_is_on());
  EXPECT_TRUE(stage.get<Button>("Challenge_wood").disabled);
  stage.press("CancelWoodChallenge");
  EXPECT_FALSE(all.wood_is_on());
  EXPECT_FALSE(stage.has("CancelWoodChallenge"));
  for (int level : {all.boss_every, all.boss_every + 1}) {
    all.wood_level = level;
    stage.run();
    EXPECT_EQ(stage.get("Challenge_wood").find<Item>("CallsBoss")->visible, level == all.boss_every) << level;
  }

  all.seconds = Challenges::OPEN_AFTER;
  stage.run();
  EXPECT_TRUE(stage.shows("1/2"));
  EXPECT_TRUE(text::ends(exp.tip.shown(), format::fill("A charge comes back every %d seconds.", int64_t(all.recharge_seconds)))) << exp.tip.shown();
  stage.press("Challenge_exp");
  EXPECT_TRUE(stage.shows("0/2"));
  EXPECT_TRUE(stage.get<Button>("Challenge_exp").disabled);
  all.wood_level = all.wood_levels + 1;
  stage.run();
  EXPECT_TRUE(stage.shows("MAX"));
  EXPECT_TRUE(stage.get<Button>("Challenge_wood").disabled);
}

TEST(FieldHud, counts_the_waves_while_a_boss_is_to_be_cleared_and_keeps_cards_and_wood_in_sight_without_end) {
  Evening evening;
  evening.deploy();
  evening.game.run.wave_time = 0.001;
  evening.stage.run(0.1);
  ASSERT_EQ(evening.game.phase, Phase::BOSS);
  const WaveRing& ring = evening.stage.get<WaveRing>("WaveRing");
  EXPECT_TRUE(evening.stage.shows("BOSS"));
  EXPECT_EQ(ring.gem_count, int(evening.game.fight.waves.size()));
  EXPECT_EQ(ring.gem_lit, 1);
  evening.game.run.endless = true;
  evening.stage.run(0.1);
  EXPECT_EQ(ring.gem_count, 0);
  EXPECT_TRUE(evening.stage.has("FieldCardStrip") && evening.stage.has("WoodLevel"));
  EXPECT_FALSE(evening.stage.has("MissionChallenges"));
}

TEST(FieldHud, leaves_hero_and_wall_free_in_a_wide_window) {
  Evening evening;
  evening.game.close_modal();
  for (const Vec2 window : {Vec2(1280, 720), Vec2(2340, 1080)}) {
    Window::current().set_size(window);
    evening.stage.run(0.1);
    const float unit = game_canvas::unit(evening.stage.tree()), hero = evening.game.scene.hero_socket->global().origin.x;
    EXPECT_NEAR(evening.stage.get("HudBlockL").on_screen().x, 12 * unit, 1);
    EXPECT_NEAR(evening.stage.get("HudBlockR").on_screen().right(), window.x - 12 * unit, 1);
    EXPECT_EQ(evening.stage.get("HudBlockL").on_screen().right() < hero, window.x > 1280);
  }
}

TEST(FieldHud, a_layout_moves_the_band_with_the_way_home_and_leaves_what_lies_over_the_field) {
  Evening evening;
  evening.game.close_modal();
  evening.stage.run(0.1);
  const auto where = [&](const char* part) { return evening.stage.get(part).on_screen().place(); };
  const Vec2 portrait = where("HUDPortrait"), home = where("SelectBackToMenu"), menu = where("NavMenu");
  Control& cards = *evening.game.hud.layout_targets["card_strip"].node;
  const Vec2 strip = cards.on_screen().place();
  Control& band = *evening.game.hud.layout_targets["hud"].node;
  band.position = band.position + Vec2(0, -40);
  evening.stage.run(0.1);
  EXPECT_EQ(where("HUDPortrait"), portrait + Vec2(0, -40));
  EXPECT_EQ(where("SelectBackToMenu"), home + Vec2(0, -40));
  EXPECT_EQ(where("NavMenu"), menu);
  EXPECT_EQ(cards.on_screen().place(), strip);
}

TEST(FieldHud, a_developer_who_chose_the_test_speed_at_the_free_wall_fights_at_it) {
  edition().developer = true;
  Evening evening;
  evening.game.close_modal();
  evening.stage.key(Key::F4);
  EXPECT_TRUE(evening.stage.shows("Speed x16"));
  evening.deploy();
  EXPECT_EQ(evening.game.run.speed, 16);
  journey::show_base(evening.game);
  EXPECT_EQ(evening.game.run.speed, 1);
}

TEST(FieldHud, follows_theme_and_language_and_leaves_nothing_behind) {
  Evening evening;
  Game& game = evening.game;
  game.close_modal();
  evening.stage.run(0.1);
  EXPECT_TRUE(evening.stage.shows("Click + on the bunker to choose your defender"));
  game_locale::apply("th");
  ui_theme::apply("sky_dark");
  evening.stage.run(0.1);
  EXPECT_FALSE(evening.stage.shows("Back to Menu"));
  EXPECT_TRUE(game.hud.layout_targets.count("wave"));
  journey::show_base(game);
  evening.stage.run(0.1);
  EXPECT_TRUE(game.hud.layout_targets.empty());
  EXPECT_FALSE(game.hud.damage_meter);
}

TEST(FieldHud, draws_nothing_anew_while_nothing_changes) {
  Evening evening;
  evening.deploy();
  evening.game.find("Battlefield")->remove();          // which draws itself in every frame
  evening.stage.press("NavMenu");                      // the fight rests
  evening.stage.run(2);
  auto draw = [&] {
    evening.stage.run();
    evening.stage.app.capture({1280, 720});
    return evening.stage.tree().redraws();
  };
  draw();                                               // the first one makes what all later ones use
  const uint64_t before = draw();
  ASSERT_GT(before, 0u);
  EXPECT_EQ(draw(), before);
}

TEST(HudColours, follow_the_choice_the_theme_or_the_hero) {
  struct Case { const char *choice, *theme, *hero, *set; };
  const Case cases[] = {{"default", "honey_light", "jane", "09"}, {"default", "mint_dark", "jane", "dark"}, {"theme", "honey_light", "", "honey"},
                        {"theme", "sky_light", "", "02"}, {"theme", "sakura_dark", "", "dark"}, {"hero", "honey_dark", "saki", "07"},
                        {"hero", "honey_light", "nobody", "09"}, {"10", "honey_dark", "", "10"}, {"honey", "honey_light", "", "09"}};
  for (const Case& c : cases) {
    ui_theme::apply(c.theme);
    EXPECT_EQ(hud_colours::id_for(c.choice, c.hero), c.set) << c.choice << " " << c.theme;
  }
  ui_theme::apply(ui_theme::DEFAULT);
  EXPECT_EQ(hud_colours::captions().size(), UserSettings::HUD_COLOURS.size());
}

TEST(HeroPlate, shows_its_level_in_every_mix_of_theme_and_colours) {
  Evening evening;
  evening.deploy();
  for (const char* colours : {"dark", "06"}) {
    for (const char* theme : {"sky_dark", "honey_light"}) {
      evening.game.settings->hud_colour = colours;
      ui_theme::apply(theme);
      evening.stage.run(0.1);
      const LevelRing& ring = *evening.game.find<LevelRing>("LevelRing");
      EXPECT_GT(std::abs(ring.ground->light() - ring.find_kind<Label>()->ink->light()), 0.4f) << colours << " " << theme;
    }
  }
}

TEST(SkillSlots, cast_by_press_and_key_and_by_themselves_after_two_presses) {
  Evening evening;
  evening.deploy();
  Stage& stage = evening.stage;
  Fight& fight = evening.game.fight;
  const auto casts = [&] { return fight.last_cast; };
  fight.casts_itself = {};
  const uint32_t before = casts();
  stage.press("Skill2");                               // sure headshots need nobody in range
  EXPECT_EQ(casts(), before + 1);
  EXPECT_GT(fight.weapon.cooldowns[2], 0);
  EXPECT_FALSE(fight.casts_itself[2]);
  stage.press("Skill2");
  EXPECT_TRUE(fight.casts_itself[2]);
  EXPECT_EQ(casts(), before + 1);
  stage.run(0.5);
  stage.press("Skill2", {.button = PointerButton::RIGHT});
  EXPECT_FALSE(fight.casts_itself[2]);

  evening.fell_everybody();
  fight.weapon.cooldowns = {};
  stage.press("Skill1");
  EXPECT_EQ(casts(), before + 1);
  EXPECT_NE(stage.get("Skill1").shift, Vec2()) << "it is ready and does nothing, and nobody sees why";

  fight.weapon.cooldowns = {};
  stage.key(Key::W);                                   // the second that can be cast
  EXPECT_EQ(casts(), before + 2);
  stage.press("HudStatsButton");                       // a page is open: keys rest, the fight doesn't
  fight.weapon.cooldowns = {};
  stage.key(Key::W);
  EXPECT_EQ(casts(), before + 2);
  const double elapsed = evening.game.run.elapsed;
  stage.run(0.5);
  EXPECT_GT(evening.game.run.elapsed, elapsed);
}

TEST(FieldHud, covers_nobody_when_the_boss_of_the_damage_test_comes) {
  Evening evening;
  evening.deploy();
  evening.fell_everybody();
  const Control& clock = evening.stage.get("WaveRing");
  evening.stage.run(1);
  const Rect before = clock.on_screen();
  const DamageTest& test = evening.game.fight.test;
  ASSERT_TRUE(damage_test::begin(evening.game));
  for (int tries = 0; tries < 200 && !test.boss; tries++) evening.stage.run(0.1);
  ASSERT_TRUE(test.boss);
  evening.stage.run(0.1);
  const Enemy& boss = *test.boss.get();
  const float wide = boss.breed->size.x / 4, middle = boss.at.x + boss.body.x;
  EXPECT_GT(evening.stage.get("TestCountdown").on_screen().x, middle + wide);
  EXPECT_LT(clock.on_screen().right(), middle);
  damage_test::leave(evening.game);
  evening.stage.run(1);
  EXPECT_EQ(clock.on_screen(), before);
}
