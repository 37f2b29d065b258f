#include "stage/bout.h"
#include "game/fight/bullets.h"
#include "game/fight/firing.h"
#include "game/fight/crafts.h"
#include "game/fight/hits.h"
#include "game/look/hero_assets.h"
#include "game/sound/game_audio.h"
#include "stage/stage.h"

namespace {

constexpr double STEP = Bout::STEP;

std::vector<const Bullet*> flying(Bout& bout) {
  std::vector<const Bullet*> all;
  for (const Bullet& bullet : bout.fight.bullets) all.push_back(&bullet);
  return all;
}

// Nobody rolls anything, so a hit is worth what it says.
void plain(Bout& bout) {
  bout.fix(Stat::CRIT, 0);
  bout.fix(Stat::HEADSHOT, 0);
  bout.fix(Stat::ATTACK_RANGE, 900);
}

double lost(const Enemy& enemy) { return enemy.max_hp - enemy.hp; }

}  // namespace

TEST(Shots, nobody_wastes_any_on_the_doomed) {
  Bout bout;
  Enemy &near = bout.alone({600, 400}, 100), &far = bout.alone({800, 400}, 100);
  near.stop_x = near.at.x - 10;
  far.stop_x = far.at.x - 20;
  plain(bout);
  ASSERT_EQ(aiming::next_target(*bout.game, true), &near);
  for (double damage : {60, 50}) {
    Bullet& bullet = bout.fight.bullets.add();
    bullet.target = near;
    bullet.damage = damage;
  }
  EXPECT_EQ(aiming::next_target(*bout.game, true), &far);
  EXPECT_EQ(aiming::next_target(*bout.game), &near);
  far.hp = 0;
  EXPECT_EQ(aiming::next_target(*bout.game, true), nullptr);
}

TEST(Shots, extra_targets_are_the_nearest_others_and_get_their_share) {
  Bout bout;
  Enemy &first = bout.alone({600, 400}), &second = bout.alone({700, 400}), &third = bout.alone({800, 400}), &fourth = bout.alone({850, 400});
  plain(bout);
  bout.fix(Stat::MULTISHOT, 1.9995);
  firing::volley(*bout.game, first);
  const auto all = flying(bout);
  ASSERT_EQ(all.size(), 3u);
  EXPECT_EQ(all[1]->target.get(), &second);
  EXPECT_EQ(all[2]->target.get(), &third);
  EXPECT_NEAR(all[1]->damage, all[0]->damage * 0.3 * (100 + first.defense) / (100 + second.defense), 1e-6);
  EXPECT_FALSE(all[1]->procs);
  EXPECT_EQ(all[2]->at.y - all[1]->at.y, 16);
  bout.play(1);
  EXPECT_EQ(lost(fourth), 0);
}

TEST(Shots, a_second_volley_follows_a_moment_later) {
  Bout bout;
  Enemy& enemy = bout.alone({600, 400});
  plain(bout);
  bout.fight.hero.double_volley = 1;
  bout.game->run.fire_clock = 1e9;
  firing::volley(*bout.game, enemy);
  EXPECT_EQ(flying(bout).size(), 1u);
  firing::advance_volleys(*bout.game, 0.1);
  EXPECT_EQ(flying(bout).size(), 1u);
  firing::advance_volleys(*bout.game, 0.03);
  EXPECT_EQ(flying(bout).size(), 2u);
  bout.fight.double_volley_delay = 0;
  firing::volley(*bout.game, enemy);
  EXPECT_EQ(flying(bout).size(), 4u);
}

TEST(Shots, pellets_spread_and_each_stops_at_whom_it_meets) {
  Bout bout("max");
  const Vec2 muzzle = bout.fight.hero.muzzle;
  Enemy& near = bout.alone(muzzle + Vec2(120, 40));
  Enemy& behind = bout.alone(muzzle + Vec2(220, 40));
  plain(bout);
  bout.game->run.fire_clock = 1e9;
  firing::pattern(*bout.game, near);
  const auto all = flying(bout);
  ASSERT_EQ(all.size(), 6u);
  EXPECT_NEAR(all.back()->direction.angle() - all.front()->direction.angle(), 18 * 3.14159 / 180, 1e-3);
  bout.play(1.5);
  EXPECT_GT(lost(near), 0);
  EXPECT_EQ(flying(bout).size(), 0u);
  EXPECT_LT(lost(behind), lost(near));
}

TEST(Shots, a_piercing_one_goes_through_all_on_its_line_and_loses_strength) {
  Bout bout("kenny");
  const Vec2 muzzle = bout.fight.hero.muzzle;
  std::vector<Enemy*> row;
  for (int i = 0; i < 4; i++) {
    row.push_back(&bout.alone({}, 1e9));
    row.back()->at = muzzle + Vec2(60 + 45 * float(i), 0) - aim(*row.back());
    row.back()->defense = 0;
  }
  plain(bout);
  bout.game->run.fire_clock = 1e9;
  firing::pattern(*bout.game, *row[0]);
  const double full = flying(bout)[0]->damage;
  const Passives& passives = bout.fight.hero.passives;
  ASSERT_GT(passives.keeps, 0.3);
  battle::step(*bout.game, 0.3);  // all of them in one step
  double share = 1;
  for (const Enemy* enemy : row) {
    EXPECT_GE(lost(*enemy), full * share * 0.79);
    EXPECT_LE(lost(*enemy), full * share * 1.21);
    share = std::max(passives.keeps_least, share * passives.keeps);
  }
}

TEST(Shots, a_ricochet_prefers_whom_it_has_not_hit_and_never_stays) {
  Bout bout;
  Enemy &first = bout.alone({600, 400}), &second = bout.alone({700, 400});
  plain(bout);
  bout.fix(Stat::RICOCHET, 3);
  bout.game->run.fire_clock = 1e9;
  firing::pattern(*bout.game, first);
  std::vector<const Enemy*> hit;
  for (int i = 0; i < 60; i++) {
    const double before[] = {first.hp, second.hp};
    battle::step(*bout.game, STEP);
    if (first.hp < before[0]) hit.push_back(&first);
    if (second.hp < before[1]) hit.push_back(&second);
  }
  EXPECT_EQ(hit, (std::vector<const Enemy*>{&first, &second, &first, &second}));
  EXPECT_EQ(flying(bout).size(), 0u);

  bout.fight.enemies.remove(second);  // alone, nobody is hit twice
  const double before = lost(first);
  firing::pattern(*bout.game, first);
  const double damage = flying(bout)[0]->damage;
  bout.play(2);
  EXPECT_LE(lost(first) - before, damage * 1.21);
}

TEST(Shots, with_a_full_collection_some_fly_on_to_others_behind) {
  Bout bout;
  Enemy &first = bout.alone({600, 400}), &behind = bout.alone({700, 400}), &last = bout.alone({800, 400});
  Enemy &beside = bout.alone({750, 540}), &after = bout.alone({860, 400});
  plain(bout);
  bout.fight.hero.goes_on = 1;
  bout.fight.hero.follow_ups = {0.6, 0.4};
  bout.game->run.fire_clock = 1e9;
  firing::pattern(*bout.game, first);
  const double full = flying(bout)[0]->damage;
  bout.play(1);
  EXPECT_NEAR(lost(behind), full * 0.6, full * 0.6 * 0.21);
  EXPECT_NEAR(lost(last), full * 0.4, full * 0.4 * 0.21);
  EXPECT_EQ(lost(beside), 0);
  EXPECT_EQ(lost(after), 0);
}

TEST(Shots, those_behind_are_found_along_the_line_to_the_body_also_after_a_headshot) {
  Bout bout;
  Enemy &first = bout.alone({500, 400}), &behind = bout.alone({900, 400});
  plain(bout);
  bout.fix(Stat::HEADSHOT, 1);
  bout.fight.hero.goes_on = 1;
  bout.fight.hero.follow_ups = {0.6};
  bout.fight.hero.muzzle = aim(first) - Vec2(100, 0);
  bout.game->run.fire_clock = 1e9;
  firing::pattern(*bout.game, first);
  bout.play(1);
  EXPECT_GT(lost(first), 0);
  EXPECT_GT(lost(behind), 0);
}

TEST(Shots, one_that_pierces_goes_on_behind_its_target_also_when_it_homes) {
  Bout bout;
  Enemy &first = bout.alone({600, 400}), &behind = bout.alone({700, 400}), &last = bout.alone({800, 400}), &beside = bout.alone({750, 540});
  for (Enemy* enemy : {&first, &behind, &last}) enemy->defense = 0;
  plain(bout);
  bout.game->run.fire_clock = 1e9;
  firing::pattern(*bout.game, first);
  const double full = flying(bout)[0]->damage;
  bout.fight.bullets.first()->keeps = 0.5;
  bout.play(1);
  EXPECT_NEAR(lost(behind), full * 0.5, full * 0.5 * 0.21);
  EXPECT_NEAR(lost(last), full * 0.25, full * 0.25 * 0.21);
  EXPECT_EQ(lost(beside), 0);
}

TEST(Shots, movements_take_turns_and_a_great_swing_is_not_cut_short) {
  Bout bout;
  Enemy& enemy = bout.alone({600, 400});
  Pose& pose = bout.fight.hero.pose;
  bout.fight.hero.fires = {{"fire", 0.1}, {"fire_b", 0.5, true}};
  const auto shoot = [&](double now) {
    bout.game->run.elapsed = now;
    firing::pattern(*bout.game, enemy);
    return std::pair(pose.shots, pose.fire_seconds);
  };
  EXPECT_EQ(shoot(10), std::pair(1, 0.5));
  EXPECT_EQ(shoot(10.1), std::pair(2, 0.1));           // that one gives way
  bout.fight.hero.fires = {{"fire", 0.5, true}};
  EXPECT_EQ(shoot(11), std::pair(3, 0.5));
  EXPECT_EQ(shoot(11.2), std::pair(3, 0.5));
  EXPECT_EQ(pose.fired_at, 11);
  EXPECT_EQ(shoot(11.6), std::pair(4, 0.5));
}

// What the hero's moving picture lets one hear runs with it; a newer shot begins anew.
TEST(Shots, a_movement_brings_its_own_sounds) {
  Bout bout("jane", "stage_01", true);
  Enemy& enemy = bout.alone({600, 400});
  bout.game->run.fire_clock = 1e9;
  firing::pattern(*bout.game, enemy);
  EXPECT_FALSE(bout.seen.swing.clip);                  // this one has none
  bout.game->hero_assets->manifest.set("field", "clips", "fire", "sounds", dict_of("equip", 0.5));
  firing::pattern(*bout.game, enemy);
  bout.play(0.1);
  EXPECT_STREQ(bout.seen.swing.clip, "fire");
  EXPECT_NEAR(bout.seen.swing.heard, 0.1 / bout.seen.swing.seconds, 0.2);
  firing::pattern(*bout.game, enemy);
  EXPECT_LT(bout.seen.swing.heard, 0);
}

TEST(Shots, one_that_loses_its_target_hits_the_next_or_fades) {
  for (bool hits : {false, true}) {
    Bout bout;
    const Vec2 muzzle = bout.fight.hero.muzzle;
    Enemy &target = bout.alone({}), &behind = bout.alone({});
    target.at = muzzle + Vec2(200, 0) - aim(target);
    behind.at = muzzle + Vec2(300, 0) - aim(behind);
    plain(bout);
    bout.fight.lost_bullets_hit = hits;
    bout.game->run.fire_clock = 1e9;
    firing::pattern(*bout.game, target);
    battle::step(*bout.game, STEP);
    bout.fell(target);
    bout.play(1);
    EXPECT_EQ(lost(behind) > 0, hits);
    EXPECT_EQ(flying(bout).size(), 0u);
  }
}

TEST(Shots, a_beam_strikes_in_the_step_in_which_it_is_fired) {
  Bout bout("saki");
  Enemy& enemy = bout.alone({800, 400});
  plain(bout);
  battle::step(*bout.game, STEP);
  EXPECT_GT(lost(enemy), 0);
  EXPECT_EQ(flying(bout).size(), 0u);
}

TEST(Shots, every_hero_can_defend_the_wall_with_them) {
  for (const auto& [id, hero] : make<Game>()->content["heroes"].entries()) {
    Bout bout(id.c_str());
    bout.hold();
    bout.play(60);
    EXPECT_GT(bout.game->run.kills, 3) << id;
  }
}

TEST(Shots, all_their_sounds_are_known) {
  Stage stage;
  const GameAudio& audio = stage.add<GameAudio>(true);
  for (const HeroCraft* hero : crafts::heroes())
    for (const char* cue : {hero->shot, hero->headshot, hero->critical, hero->combo}) EXPECT_TRUE(audio.has(cue)) << hero->id << ": " << cue;
}

TEST(Shots, the_magazine_empties_reloads_and_is_never_overfilled) {
  Weapon weapon;
  Stats stats;
  stats.set(Stat::MAGAZINE_SIZE, 2);
  stats.set(Stat::RELOAD_SECONDS, 1);
  weapon.reset(stats, false);
  EXPECT_FALSE(weapon.reload());  // full
  EXPECT_TRUE(weapon.take_round());
  EXPECT_TRUE(weapon.take_round());
  EXPECT_EQ(weapon.reload_left, 1);
  EXPECT_FALSE(weapon.take_round());
  weapon.advance(0.5, 0.5);
  stats.set(Stat::RELOAD_SECONDS, 0.5);
  weapon.fit(stats);              // a reload that runs keeps its progress
  EXPECT_EQ(weapon.reload_left, 0.25);
  weapon.advance(5, 5);
  EXPECT_EQ(weapon.ammo, 2);
  EXPECT_EQ(weapon.reload_left, 0);
  weapon.free_fire_left = 1;
  EXPECT_TRUE(weapon.take_round());
  EXPECT_EQ(weapon.ammo, 2);
}
