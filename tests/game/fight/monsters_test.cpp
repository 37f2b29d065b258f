#include "stage/bout.h"
#include "base/package.h"
#include "game/fight/battlefield.h"
#include "game/fight/bunker.h"
#include "game/fight/hits.h"
#include "game/fight/spitters.h"
#include "game/fight/world_boss.h"
#include "game/rules/expedition_rules.h"
#include "stage/scratch.h"
#include "stage/stage.h"

namespace {

constexpr double STEP = Bout::STEP;
}  // namespace

// By hand from the numbers that stages, difficulties and challenges have now.
TEST(Monsters, are_as_strong_as_their_stage_their_minute_and_their_summoner_make_them) {
  const Value wave = package::document("data/combat.json")["waves"][0], mission = package::document("data/mission_challenges.json");
  const Value floor = package::document("data/core/stages.json")["difficulty_floors"][0];
  const Value first = package::document("data/monster_sets.json")["stage_01"]["difficulties"];  // the fifth sector bends nothing
  const double plain_hp = wave["hp"].real() * floor["monster_hp_multiplier"].real() * 1.3 * mission["mission_hp_base"].real();
  const double plain_attack = wave["atk"].real() * floor["monster_damage_multiplier"].real() * 1.2 * mission["mission_damage_base"].real();
  const double hp = plain_hp * first["hp"][0].real(), attack = plain_attack * first["atk"][0].real();
  const double boss_hp = hp * wave["boss_hp"].real() / wave["hp"].real() * 1.5, boss_attack = attack * wave["boss_atk"].real() / wave["atk"].real();
  const double more_hp = 2 * mission["minute_growth_hp"][0].real(), more_attack = 2 * mission["minute_growth_atk"][0].real();  // in the first two minutes
  const double boss = mission["minute_growth_boss_factor"].real(), pack = mission["elite_hp_multiplier"].real();
  const double fifth_hp = std::pow(mission["chapter_hp_step"].real(), 4), fifth_attack = std::pow(mission["chapter_damage_step"].real(), 4);
  const double wood_hp = mission["wood"]["hp_step"].real(), wood_attack = mission["wood"]["attack_step"].real();
  struct Case { const char* stage; double minutes; waves::Request request; double hp, attack; };
  const Case cases[] = {
      {"stage_01", 0, {}, hp, attack},
      {"stage_01", 0, {.boss = true}, boss_hp, boss_attack},
      {"stage_01", 2, {}, hp * (1 + more_hp), attack * (1 + more_attack)},
      {"stage_01", 2, {.boss = true}, boss_hp * (1 + more_hp * boss), boss_attack * (1 + more_attack * boss)},
      {"stage_05", 0, {}, plain_hp * fifth_hp, plain_attack * fifth_attack},
      {"stage_01", 2, {.summoner = Summoner::CHALLENGE}, hp * (1 + more_hp) * pack, attack * (1 + more_attack)},
      {"stage_01", 2, {.summoner = Summoner::WOOD, .wood_level = 1}, hp * pack, attack},
      {"stage_01", 2, {.summoner = Summoner::WOOD, .wood_level = 3}, hp * pack * (1 + 2 * wood_hp), attack * (1 + 2 * wood_attack)},
      {"stage_01", 2, {.boss = true, .summoner = Summoner::WOOD, .wood_level = 5}, boss_hp * (1 + 4 * wood_hp), boss_attack * (1 + 4 * wood_attack)},
  };
  for (const Case& one : cases) {
    Bout bout("jane", one.stage);
    bout.nobody_comes();
    bout.game->run.elapsed = one.minutes * 60;
    waves::grow(*bout.game, 0);
    const Enemy& enemy = waves::spawn(*bout.game, one.request);
    const Breed& breed = *enemy.breed;
    const double place = double(&one - cases);
    EXPECT_NEAR(enemy.max_hp, one.hp * breed.hp[0], 1e-6 * one.hp) << place;
    EXPECT_NEAR(enemy.attack, one.attack * breed.attack[0], 1e-6 * one.attack) << place;
    EXPECT_EQ(enemy.hp, enemy.max_hp);
  }
}

TEST(Monsters, who_lives_grows_with_the_minutes_and_keeps_their_share_of_health) {
  Bout bout;
  Enemy &enemy = bout.alone({700, 400}, 100), &wood = bout.alone({800, 400}, 100, {.summoner = Summoner::WOOD, .wood_level = 1});
  enemy.hp = 25;
  bout.game->run.elapsed = 185;  // three minutes at once
  waves::grow(*bout.game, 0);
  const double grown = 100 * (1 + 3 * bout.fight.growth.hp_rate[0]);
  EXPECT_GT(grown, 100);
  EXPECT_NEAR(enemy.max_hp, grown, 1e-9);
  EXPECT_NEAR(enemy.hp, grown / 4, 1e-9);
  EXPECT_EQ(wood.max_hp, 100);
}

TEST(Monsters, a_hunted_boss_comes_alone_and_either_falls_or_outlasts_the_clock) {
  Bout won("jane", "stage_01", false, true), lost("jane", "stage_01", false, true);
  ASSERT_EQ(won.fight.enemies.size(), 1u);
  Enemy& boss = *won.fight.enemies.first();
  const double health = expedition_rules::hunt_hp("stage_01");
  EXPECT_EQ(boss.max_hp, health);
  EXPECT_EQ(boss.attack, expedition_rules::boss("stage_01")["atk"].real() * expedition_rules::hunt_attack_multiplier());
  EXPECT_EQ(boss.at, Vec2(1100, 430));
  won.play(2);
  EXPECT_EQ(won.fight.enemies.size(), 1u);
  won.fell(boss);
  battle::step(*won.game, STEP);
  EXPECT_EQ(won.game->phase, Phase::WON);
  EXPECT_EQ(won.game->run.hunt_damage, health);  // however much of it was dealt

  lost.hold();
  lost.fix(Stat::ATTACK_RANGE, 1);
  lost.play(179);
  EXPECT_EQ(lost.game->phase, Phase::BOSS);
  EXPECT_GT(lost.fight.hostile_shots.size() + size_t(lost.game->run.elapsed), 0u);
  lost.play(2);
  EXPECT_EQ(lost.game->phase, Phase::LOST);
}

TEST(Monsters, what_follows_a_won_mission_never_ends_and_sends_a_boss_now_and_then) {
  Bout bout("jane", "stage_02");
  bout.hold();
  bout.fix(Stat::ATTACK_RANGE, 1);
  bout.game->run.endless = true;
  bout.play(405);
  EXPECT_EQ(bout.game->phase, Phase::WAVE);
  EXPECT_EQ(bout.fight.growth.hp, 1);
  int bosses = 0;
  for (const Enemy& enemy : bout.fight.enemies) bosses += enemy.boss;
  EXPECT_EQ(bosses, 40);
  EXPECT_FALSE(bout.fight.shelter);
  bout.fell(*bout.fight.enemies.first());
  EXPECT_EQ(bout.game->run.xp, 0);
  while (bout.fight.enemies.size() < 120) waves::spawn(*bout.game);
  bout.play(30);
  EXPECT_LE(bout.fight.enemies.size(), 121u);  // it is crowded
}

TEST(Monsters, runners_lead_the_swift_wave_and_casters_the_armoured_one) {
  for (const char* stage : {"stage_01", "stage_02", "stage_03", "stage_04", "stage_05"}) {
    Bout bout("jane", stage);
    bout.nobody_comes();
    int casters[4] = {};
    for (int wave : {1, 2}) {
      bout.game->run.wave_index = wave;
      for (int i = 0; i < 300; i++) casters[wave] += waves::spawn(*bout.game).shields != nullptr;
    }
    EXPECT_LT(casters[1], 300 * 0.3) << stage;
    EXPECT_GT(casters[2], 300 * 0.6) << stage;
  }
}

TEST(Monsters, a_caster_shields_the_nearest_who_need_it) {
  Bout bout;
  static const ShieldRule rule{.first = 0.5, .every = 8, .share = 0.2, .radius = 300, .targets = 2};
  Enemy &caster = bout.alone({800, 400}, 1000), &near = bout.alone({820, 400}, 1000), &next = bout.alone({900, 400}, 1000), &far = bout.alone({1200, 400}, 1000);
  Enemy& boss = bout.alone({805, 400}, 1000, {.boss = true});
  bout.fix(Stat::ATTACK_RANGE, 1);
  near.shield = 150;  // enough
  caster.shields = &rule;
  caster.shield_clock = rule.first;
  caster.stun_left = 10;  // it does so all the same
  bout.play(0.6);
  EXPECT_EQ(caster.shield, 200);
  EXPECT_EQ(near.shield, 150);
  EXPECT_EQ(next.shield, 200);
  EXPECT_EQ(far.shield, 0);
  EXPECT_EQ(boss.shield, 0);
  enemies::hurt(*bout.game, next, 250);
  EXPECT_EQ(next.shield, 0);
  EXPECT_EQ(next.hp, 950);
}

TEST(Monsters, while_the_boss_with_an_aura_lives_all_take_less) {
  Bout bout("jane", "stage_02");
  Enemy& enemy = bout.alone({800, 400});
  const auto taken = [&] {
    bout.game->rng.seed(3);
    return hits::apply(*bout.game, enemy, 1000);
  };
  const double plain = taken();
  Enemy& summoned = bout.alone({900, 400}, 10, {.boss = true, .summoner = Summoner::WOOD, .wood_level = 5});
  EXPECT_EQ(taken(), plain);
  Enemy &boss = bout.alone({900, 400}, 10, {.boss = true}), &second = bout.alone({900, 400}, 10, {.boss = true});
  EXPECT_NEAR(taken(), plain * 0.9, 1e-9);
  bout.fell(boss);
  EXPECT_NEAR(taken(), plain * 0.9, 1e-9);  // the second one takes over
  bout.fell(second);
  bout.fell(summoned);
  EXPECT_EQ(taken(), plain);
}

TEST(Monsters, a_shooter_keeps_its_distance_and_needs_time_for_each_shot) {
  Bout bout("jane", "stage_02");
  bout.nobody_comes();
  bout.fix(Stat::ATTACK_RANGE, 500);
  Enemy* crow = nullptr;
  for (int i = 0; i < 2000 && !crow; i++) {                 // they are rare
    Enemy& enemy = waves::spawn(*bout.game);
    if (enemy.breed->id == "crow") crow = &enemy;
    else bout.fight.enemies.remove(enemy);
  }
  ASSERT_TRUE(crow);
  crow->hp = crow->max_hp = 1e6;
  const double from_wall = crow->stop_x - bout.fight.ground.wall_x(crow->at.y);
  EXPECT_GE(from_wall, crow->breed->stands_off.x - 0.01);
  EXPECT_LE(from_wall, crow->breed->stands_off.y + 0.01);
  crow->at.x = float(crow->stop_x);
  crow->attack_clock = 0.1;
  bout.play(0.2);
  ASSERT_EQ(bout.fight.hostile_shots.size(), 1u);
  EXPECT_GT(bout.fight.hostile_shots.first()->wait, 0);
  bout.fell(*crow);  // before it has left
  bout.play(0.4);
  EXPECT_EQ(bout.fight.hostile_shots.size(), 0u);
  EXPECT_EQ(bout.game->run.damage_taken, 0);
}

// A first blow is a warning, the second one follows at once.
TEST(Monsters, the_dangerous_ones_of_the_last_wave_strike_twice) {
  for (int wave : {0, 3}) {
    Bout bout;
    bout.nobody_comes();
    bout.hold();
    bout.fix(Stat::ATTACK_RANGE, 1);
    bout.game->run.wave_index = wave;
    Enemy* mantis = nullptr;
    for (int i = 0; i < 2000 && !mantis; i++) {
      Enemy& enemy = waves::spawn(*bout.game);
      if (enemy.breed->id == "mantis") mantis = &enemy;
      else bout.fight.enemies.remove(enemy);
    }
    ASSERT_TRUE(mantis);
    mantis->at.x = float(mantis->stop_x);
    mantis->attack_clock = 0;
    const auto blows_within = [&](double seconds) {
      const int before = mantis->attacks_made;
      bout.play(seconds);
      return mantis->attacks_made - before;
    };
    EXPECT_EQ(blows_within(3), wave == 3 ? 2 : 1) << wave;
    EXPECT_EQ(blows_within(10), 0) << wave;
  }
}

TEST(Monsters, a_stage_that_nobody_has_cast_gets_zombies_of_whom_some_spit) {
  Bout bout("jane", "stage_00");
  EXPECT_TRUE(scratch::said("No battlefield is known"));  // it is the first one
  EXPECT_EQ(bout.fight.monsters->spitters.size(), 3u);
  bout.nobody_comes();
  const auto spits = [&] {
    int all = 0;
    for (int i = 0; i < 500; i++) all += waves::spawn(*bout.game, {.of_crowd = true}).ranged;
    return all / 500.0;
  };
  EXPECT_EQ(spits(), 0);          // not in the first minute
  bout.game->run.elapsed = 61;
  EXPECT_NEAR(spitters::share(*bout.game), 0.08, 1e-9);
  bout.game->run.wave_index = 2;
  EXPECT_NEAR(spitters::share(*bout.game), 0.16, 1e-9);
  EXPECT_NEAR(spits(), 0.16, 0.05);
  EXPECT_FALSE(waves::spawn(*bout.game, {.summoner = Summoner::CHALLENGE}).ranged);
  bout.play(30);
}

// A cast that names a picture, a clip or a kind of shot that isn't there, drawn all the same.
TEST(Monsters, whom_nobody_knows_fight_like_others) {
  const Value shot = dict_of("sprite", "assets/nothing.png", "kind", 77), ghost = dict_of("id", "ghost", "sheet", "assets/monsters/ghost.webp", "shot", shot);
  package::pretend("data/monster_sets.json", dict_of("stage_01", dict_of("normal", list_of(ghost))));
  Value art = package::document("data/scene_art.json"), plain = art["zombies"][0];
  plain.set("walk_sheet", "enemies/nothing.png");
  art.set("zombies", list_of(plain));
  package::pretend("data/scene_art.json", art);
  Stage stage;
  Game& game = stage.add<Game>();
  battle_setup::prepare(game);
  waves::begin(game);
  game.add<Battlefield>(game);
  for (int i = 0; i < 1500; i++) battle::step(game, STEP);
  stage.run(0.1);
  const Breed& ghostly = *game.fight.enemies.first()->breed;
  EXPECT_EQ(ghostly.id, "ghost");
  EXPECT_FALSE(ghostly.still.is_none());               // it looks like a plain zombie, and has a body that can be hit
  EXPECT_NEAR(ghostly.size.y, 140, 0.01);
  EXPECT_LT(ghostly.head.y, ghostly.body.y);
  EXPECT_GT(game.run.kills + int64_t(game.run.damage_taken), 0);
}

TEST(Monsters, slows_pulls_stuns_and_throws_take_their_share_of_the_way) {
  Bout bout;
  bout.nobody_comes();
  bout.fix(Stat::ATTACK_RANGE, 1);
  const auto after = [&](double seconds, const std::function<void(Enemy&)>& treat) {
    Enemy& enemy = waves::spawn(*bout.game);
    enemy.at = {1000, 400};
    enemy.speed = 30;
    treat(enemy);
    bout.play(seconds);
    const Vec2 at = enemy.at;
    bout.fight.enemies.remove(enemy);
    return at;
  };
  EXPECT_NEAR(after(1, [](Enemy&) {}).x, 970, 1.1);
  EXPECT_NEAR(after(1, [](Enemy& one) { enemies::slow(one, 2, 0.4); }).x, 982, 1.1);
  EXPECT_NEAR(after(1, [](Enemy& one) { enemies::slow(one, 2, 1.5); }).x, 1000, 0.1);
  EXPECT_NEAR(after(1, [](Enemy& one) { enemies::stun(one, 0.5), enemies::stun(one, 0.2); }).x, 985, 1.1);
  EXPECT_NEAR(after(1, [](Enemy& one) { one.boss = true, enemies::stun(one, 5); }).x, 970, 1.1);
  EXPECT_NEAR(after(1, [](Enemy& one) { one.airborne_left = 0.8; }).x, 994, 1.1);
  const Vec2 pulled = after(0.5, [](Enemy& one) { enemies::pull(one, {900, 450}, 0.5, 2, 1); });
  EXPECT_NEAR(pulled.x, 900, 0.1);
  EXPECT_NEAR(pulled.y, 450, 0.1);
}

// They draw back in time; only who has just come strikes without a warning.
TEST(Monsters, a_blow_is_seen_when_it_hurts) {
  for (const bool boss : {false, true}) {
    Bout bout("jane", boss ? "stage_02" : "stage_01");
    Enemy& enemy = bout.alone({500, 400}, 1e9, {.boss = boss});
    enemy.attack_clock = 0;
    enemy.spawn_left = 0;
    enemy.ranged = false;
    for (int blow = 0; blow < 6; blow++) {
      const double before = bout.game->run.damage_taken;
      while (battle::on(*bout.game) && bout.game->run.damage_taken == before) bout.play(Bout::STEP / 2);
      EXPECT_EQ(enemy.clip, enemy.breed->has(Move::CAST) && blow % 3 == 2 ? Move::CAST : Move::ATTACK);
      EXPECT_NEAR(enemy.clip_age, enemy.breed->blow(enemy.clip), 1.5 * Bout::STEP);
      bout.game->run.hp = bout.game->stats[Stat::MAX_HP];
    }
  }
}

// To one who reaches less far than they stand, all of them come closer, and hardly anybody hides behind another's back.
TEST(Monsters, shooters_do_not_stand_in_a_heap) {
  constexpr int FIELDS = 20, EACH = 10;
  int64_t hidden = 0;
  for (int field = 0; field < FIELDS; field++) {
    Bout bout("jane", "stage_04");
    bout.nobody_comes();
    bout.fix(Stat::ATTACK_RANGE, 300);
    bout.game->art_rng.seed(uint64_t(field));
    std::vector<Vec2> places;
    while (places.size() < EACH) {
      const Enemy& enemy = waves::spawn(*bout.game);
      if (enemy.breed->stands_off.x < 100) continue;       // it comes to the wall for its blow
      EXPECT_LE(enemy.stop_x, bout.fight.hero.muzzle.x + 270 + 0.01);
      const auto covers = [&](Vec2 other) { return std::abs(enemy.stop_x - other.x) < 10 && std::abs(enemy.at.y - other.y) < 24; };
      hidden += std::count_if(places.begin(), places.end(), covers);
      places.push_back({enemy.stop_x, enemy.at.y});
    }
  }
  EXPECT_LT(hidden, FIELDS * EACH / 12);                   // placed blindly, it is one in seven
}

TEST(Monsters, a_blow_takes_no_more_than_the_hero_has_and_may_lose) {
  Bout bout("jane", "stage_01", true);
  Game& game = *bout.game;
  bout.nobody_comes();
  bout.fix(Stat::INCOMING_HIT_CAP, 0.1);
  const double most = game.stats[Stat::MAX_HP];
  bunker::strike(game, 1e9, false);
  EXPECT_NEAR(game.run.hp, most * 0.9, 1e-6);
  bout.fix(Stat::EVASION, 1);
  bunker::strike(game, 1e9, false);
  bunker::strike(game, 0, false);
  EXPECT_NEAR(game.run.hp, most * 0.9, 1e-6);
  EXPECT_STREQ(bout.seen.numbers.back().text, "EVADE");
  bout.seen.advance(3);                              // what comes later is counted anew
  bout.fix(Stat::EVASION, 0);
  bout.fix(Stat::INCOMING_HIT_CAP, 0);
  bunker::strike(game, 0.1, true);
  EXPECT_STREQ(bout.seen.numbers.back().text, "-1");
  bunker::strike(game, 1e9, true);
  EXPECT_EQ(game.run.hp, 0);
  EXPECT_NEAR(game.run.damage_taken, most, 1e-6);
  EXPECT_EQ(game.phase, Phase::LOST);
}

// Lightning, lightning, a tornado: each is seen when the clip has come to its blow, and none after it has gone.
TEST(Monsters, the_world_boss_strikes_from_afar_and_leaves_through_its_gate) {
  constexpr const char* QUEEN = "assets/monsters/worldboss/gatequeen.png";
  Bout bout("jane", "stage_03", true);
  Game& game = *bout.game;
  bout.hold();
  bout.fix(Stat::ATTACK_RANGE, 1);
  Enemy& boss = bout.alone({690, 550}, 2e20, {.boss = true});
  const Breed* own = boss.breed;
  EXPECT_FALSE(world_boss::dress(game, boss, "assets/monsters/worldboss/nobody.png", 330));
  EXPECT_EQ(boss.breed, own);
  ASSERT_TRUE(world_boss::dress(game, boss, QUEEN, 330));
  EXPECT_FLOAT_EQ(boss.breed->size.y, 330);
  EXPECT_EQ(boss.hp, 2e20);
  boss.ranged = true;
  boss.attack = 50;
  boss.attack_interval = 3;
  boss.attack_clock = 0.5;

  bout.play(boss.spawn_left + 0.6);
  ASSERT_EQ(bout.fight.hostile_shots.size(), 1u);
  EXPECT_TRUE(bout.seen.sights.empty());                       // it only begins
  bout.play(0.45 * boss.breed->length(Move::ATTACK));
  const auto seen_ends = [&](Vec2 to) { return std::any_of(bout.seen.sights.begin(), bout.seen.sights.end(), [&](const Sight& one) { return one.to == to; }); };
  EXPECT_TRUE(seen_ends(bout.fight.ground.hit_point));
  bout.play(6);
  EXPECT_FALSE(seen_ends(bout.fight.ground.hit_point));
  EXPECT_TRUE(seen_ends({bout.fight.ground.hit_point.x + 80, 480}));

  bout.play(2.5);                                              // in the middle of the next attack
  EXPECT_EQ(world_boss::leave(game, boss), 10 / 12.0);
  EXPECT_EQ(bout.fight.enemies.size(), 0u);
  EXPECT_EQ(game.run.kills, 0);
  ASSERT_EQ(bout.seen.fallen.size(), 1u);
  EXPECT_EQ(bout.seen.fallen[0].clip, Move::WARPOUT);
  bout.play(0.4);
  EXPECT_FALSE(seen_ends(bout.fight.ground.hit_point));
}
