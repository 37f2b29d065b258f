#include "game/fight/firing.h"
#include "game/fight/aiming.h"
#include "game/fight/casting.h"
#include "game/fight/fight.h"
#include "game/fight/hits.h"
#include "game/fight/sparks.h"
#include "game/hub/game.h"
#include "game/rules/combat_rules.h"

namespace firing {
namespace {

constexpr int MOST_ATTACKS = 12;              // in one step
constexpr double LEAST_SPEED = 0.1;
constexpr double SHORTEST_CLIP = 0.09, LONGEST_CLIP = 0.3;
constexpr Vec2 SECOND_VOLLEY{0, -8};

double interval(const Game& game) { return 1 / std::max(LEAST_SPEED, game.stats[Stat::ATTACK_SPEED]); }

// Sums such as 2.9995 count as 3.
int extra(const Game& game, Stat stat) { return game.fight.hero.hits_more ? int(std::max(0.0, game.stats[stat] + 0.001)) : 0; }

// With what the weapon is loaded with, or without.
combat_rules::Flags roll(Game& game, const Enemy& target, const Weapon& weapon) {
  const Passives& passives = game.fight.hero.passives;
  double headshot = game.stats[Stat::HEADSHOT] + (weapon.tracers ? weapon.tracer_chance : 0), critical = game.stats[Stat::CRIT];
  if (target.boss) {
    headshot += passives.boss_headshot;
    critical += passives.boss_crit;
  }
  return combat_rules::roll(headshot, critical, game.rng, passives.combos, weapon.sure_headshots > 0);
}

// How hard it hits, and the damage that its first target can expect.
void load(const Game& game, Bullet& bullet, const Enemy& target, combat_rules::Flags flags, double strength, const Weapon& weapon) {
  const Stats& stats = game.stats;
  const Fight& fight = game.fight;
  const Passives& passives = fight.hero.passives;
  bullet.at_head = flags.headshot;
  bullet.blow.critical = flags.critical;
  bullet.blow.rolls = false;
  bullet.blow.source = Source::NORMAL;
  bullet.blow.crit_multiplier = stats.get(Stat::CRIT_DAMAGE, 1.5);
  bullet.blow.ignored = stats[Stat::IGNORE_DEF];
  bullet.blow.boss_bonus = stats[Stat::BOSS_DAMAGE];
  bullet.blow.bonus = (1 + stats[Stat::DAMAGE_INCREASE]) * (1 + stats[Stat::PHYSICAL_DAMAGE]);
  bullet.head_multiplier = stats.get(Stat::HEADSHOT_DAMAGE, 2) + (weapon.tracers ? weapon.tracer_damage : 0);
  bullet.skill_bonus = 1 + stats[Stat::SKILL_DAMAGE];

  double raw = std::max(0.0, stats[Stat::ATK]) * fight.hero.damage_coefficient * strength;
  if (weapon.sure_headshots > 0) raw *= bullet.skill_bonus;
  if (flags.headshot) raw *= passives.headshot_damage;
  if (flags.headshot && flags.critical) raw *= passives.combo_damage;
  bullet.blow.raw = raw;
  bullet.damage = bullets::damage_to(target, bullet);
}

void pierce(const Fight& fight, Bullet& bullet) {
  bullet.straight = true;
  bullet.stops = false;
  bullet.keeps = fight.weapon.tracers ? 1 : fight.hero.passives.keeps;
  bullet.keeps_least = fight.hero.passives.keeps_least;
  bullet.reach = std::max(bullet.reach, 1500.0 - bullet.at.x);
  bullet.struck.clear();
}

void apply_passives(Game& game, Bullet& bullet) {
  Fight& fight = game.fight;
  const Passives& passives = fight.hero.passives;
  bullet.ar_pro = fight.hero.goes_on > 0 && game.rng.chance(fight.hero.goes_on);
  bullet.echo = passives.echo_chance > 0 && game.rng.chance(passives.echo_chance);
  if (passives.pierces) pierce(fight, bullet);
  if (fight.weapon.tracers > 0) fight.weapon.tracers--;
  if (fight.hero.craft->fired) fight.hero.craft->fired(game, bullet);
  if (!bullet.straight) {
    bullet.bounces = extra(game, Stat::RICOCHET);
    bullet.bounce_damage = game.stats.get(Stat::RICOCHET_DAMAGE, 0.3);
  }
  if (Enemy* target = bullet.target.get()) casting::with_shot(game, *target);
}

// The hero's hands follow each shot, as fast as they shoot.
void move_hands(Game& game, bool heard) {
  const Fighter& hero = game.fight.hero;
  Pose& pose = game.fight.hero.pose;
  const double now = game.run.elapsed;
  const FireMotion& next = hero.fires[size_t(pose.shots + 1) % hero.fires.size()];
  double seconds = next.seconds > 0 ? std::min(next.seconds, 0.95 * interval(game)) : std::clamp(interval(game), SHORTEST_CLIP, LONGEST_CLIP);
  pose.shot_at = now;
  if (heard) show::swing(game, next.clip, seconds);
  if (next.to_its_end) {
    if (now - pose.fired_at < pose.fire_seconds) return;
    seconds = next.seconds > 0 ? next.seconds : 1;
  }
  pose.shots++;
  pose.fired_at = now;
  pose.fire_seconds = seconds;
}

Bullet& fire(Game& game, Enemy& target, combat_rules::Flags flags, const Shot& shot) {
  Fight& fight = game.fight;
  Bullet& bullet = fight.bullets.add();
  load(game, bullet, target, flags, shot.strength, fight.weapon);
  bullet.at = fight.hero.muzzle + shot.offset;
  bullet.target = target;
  bullet.struck.push_back(target.serial);
  bullet.speed = game.stats[Stat::PROJECTILE_SPEED];
  const Vec2 way = aim(target, bullet.at_head) - bullet.at;
  bullet.direction = way.unit();
  bullet.line = (aim(target) - bullet.at).unit();
  bullet.reach = std::max(game.stats[Stat::ATTACK_RANGE], double(way.length() + 20));
  bullet.look = fight.hero.craft->look;
  bullet.procs = shot.procs;
  if (shot.procs) apply_passives(game, bullet);

  move_hands(game, shot.feedback);
  if (!shot.feedback) return bullet;
  const BulletLook& look = *bullet.look;
  if (look.flashes) sparks::muzzle(game, bullet.at, bullet.direction);
  if (look.casing) show::sight(game, *look.casing, bullet.at + look.casing_from, {}, 1, look.casing_wait);
  show::sound(game, fight.hero.craft->shot);
  return bullet;
}

// Further shots of a volley leave above and below the first.
Vec2 beside(int place) { return {0, place % 2 ? 8 : -8}; }

// The nearest to the muzzle whom this volley has not chosen yet.
Enemy* another(Game& game, std::vector<uint32_t>& chosen) {
  Enemy* next = aiming::nearest(game, game.fight.hero.muzzle, chosen);
  if (!next || !aiming::reaches(game, *next)) return nullptr;
  chosen.push_back(next->serial);
  return next;
}

// Some skills let each attack reach others, too. What else the weapon is loaded with is for its own target.
void shoot_others(Game& game, const Enemy& target) {
  int left = game.fight.weapon.spread > 0 ? game.fight.weapon.spread_targets - 1 : 0;
  for (Enemy& enemy : game.fight.enemies) {
    if (left <= 0) return;
    if (&enemy == &target || !enemy.exposed() || !aiming::reaches(game, enemy)) continue;
    fire(game, enemy, roll(game, enemy, {}), {.feedback = false, .procs = false});
    left--;
  }
}

}  // namespace

void pattern(Game& game, Enemy& target, const Shot& shot) {
  const Fighter& hero = game.fight.hero;
  const Vec2 forward = (aim(target) - hero.muzzle).unit();
  for (int i = 0; i < hero.pellets; i++) {
    Shot pellet = shot;
    pellet.feedback = shot.feedback && i == 0;
    Bullet& bullet = fire(game, target, roll(game, target, game.fight.weapon), pellet);
    if (hero.pellets == 1) continue;
    bullet.straight = bullet.stops = true;  // pellets hit whoever is in their way
    bullet.keeps = 1;
    bullet.reach = game.stats[Stat::ATTACK_RANGE];
    bullet.direction = forward.turned(hero.spread * (double(i) / (hero.pellets - 1) - 0.5));
    bullet.struck.clear();
    if (i > 0) bullet.bounces = 0;
  }
}

void volley(Game& game, Enemy& target) {
  Fight& fight = game.fight;
  const Ref<Enemy> first = target;
  pattern(game, target);
  static std::vector<uint32_t> chosen;
  chosen.assign(1, target.serial);
  const int more = extra(game, Stat::MULTISHOT);
  for (int i = 0; i < more; i++) {
    Enemy* next = another(game, chosen);
    if (next) pattern(game, *next, {false, false, game.stats.get(Stat::MULTISHOT_DAMAGE, 0.3), beside(i)});
  }
  if (fight.hero.double_volley > 0 && game.rng.chance(fight.hero.double_volley)) {
    if (fight.double_volley_delay > 0) {
      Volley& second = fight.volleys.add();
      second.left = fight.double_volley_delay;
      second.target = first;
    } else {
      pattern(game, target, {.feedback = false, .offset = beside(more)});
    }
  }
  shoot_others(game, target);
  fight.weapon.attack_done();
}

void strike(Game& game, Enemy& enemy, double strength, Source source) {
  Bullet blow;
  const combat_rules::Flags flags = roll(game, enemy, {});
  load(game, blow, enemy, flags, strength, {});
  blow.blow.source = source;
  blow.procs = false;
  blow.target = enemy;
  blow.hit_at = aim(enemy, flags.headshot);
  hits::land(game, blow);
}

void advance(Game& game, double seconds) {
  double& clock = game.run.fire_clock;
  clock -= seconds;
  for (int attacks = 0; attacks < MOST_ATTACKS && clock <= 0 && game.fight.weapon.reload_left <= 0; attacks++) {
    Enemy* target = aiming::next_target(game, true);
    if (!target || !game.fight.weapon.take_round()) break;
    clock += interval(game);
    volley(game, *target);
  }
  clock = std::max(0.0, clock);
}

void advance_volleys(Game& game, double seconds) {
  for (Volley& second : game.fight.volleys) {
    second.left -= seconds;
    if (second.left > 0) continue;
    game.fight.volleys.remove(second);
    Enemy* target = second.target.get();
    if (!target || target->hp <= 0) target = aiming::next_target(game);
    if (target) pattern(game, *target, {.offset = SECOND_VOLLEY});
  }
}

}  // namespace firing
