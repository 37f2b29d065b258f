#include "game/fight/hits.h"
#include "base/maths.h"
#include "game/fight/fight.h"
#include "game/fight/follow_ups.h"
#include "game/fight/kills.h"
#include "game/fight/sparks.h"
#include "game/hub/game.h"
#include "game/rules/attribute_rules.h"
#include "game/rules/combat_rules.h"

namespace hits {
namespace {

double mitigated(const Enemy& enemy, const Blow& blow, double raw) {
  return blow.magical ? combat_rules::past_magic_defense(raw, enemy.mdef, blow.ignored) : combat_rules::past_defense(raw, enemy.defense, blow.ignored);
}

Blow blow_of(Game& game, double attack, bool magical, Source source) {
  const Stats& stats = game.stats;
  Blow blow;
  blow.raw = attack * (1 + std::max(0.0, stats[magical ? Stat::MAGICAL_DAMAGE : Stat::PHYSICAL_DAMAGE]));
  blow.magical = magical;
  blow.ignored = stats[magical ? Stat::IGNORE_MDEF : Stat::IGNORE_DEF];
  blow.boss_bonus = stats[Stat::BOSS_DAMAGE];
  blow.bonus = 1 + stats[Stat::DAMAGE_INCREASE];
  blow.crit_multiplier = stats.get(Stat::CRIT_DAMAGE, 1.5);
  blow.source = source;
  blow.cast = ++game.fight.last_cast;
  return blow;
}

}  // namespace

Blow skill_blow(Game& game, Source source) {
  const Stats& stats = game.stats;
  const double attack = attribute_rules::skill_attack(stats, game.hero_definition) * (1 + stats[Stat::SKILL_DAMAGE]);
  Blow blow = blow_of(game, attack, game.fight.hero.magical, source);
  blow.crit_chance = stats[Stat::SKILL_CRIT] > 0 || game.fight.hero.craft->skills_crit ? stats[Stat::CRIT] : 0;
  return blow;
}

Blow weapon_blow(Game& game, Source source) {
  return blow_of(game, attribute_rules::weapon_attack(game.stats, game.weapon_definition), false, source);
}

void deal(Game& game, Enemy& enemy, const Blow& blow, double share) {
  if (!enemy.alive()) return;
  const bool critical = blow.rolls ? blow.crit_chance > 0 && game.rng.chance(blow.crit_chance) : blow.critical;
  double damage = mitigated(enemy, blow, blow.raw * share) * (critical ? blow.crit_multiplier : 1) * blow.bonus;
  if (enemy.boss) damage *= 1 + blow.boss_bonus;
  const double dealt = apply(game, enemy, damage, blow.source, blow.magical);
  show::number(game, enemy, dealt, {critical, false, blow.magical, blow.poison}, blow.cast);
  kills::settle(game, enemy);
}

void area(Game& game, Vec2 at, double radius, const Blow& blow, double share) {
  for (Enemy& enemy : game.fight.enemies) if (enemy.exposed() && aim(enemy).distance(at) <= radius) deal(game, enemy, blow, share);
}

void land(Game& game, Bullet& bullet) {
  Enemy* enemy = bullet.target.get();
  if (!enemy || enemy->hp <= 0) return;
  const HeroCraft& craft = *game.fight.hero.craft;
  if (bullet.procs && craft.takes_hit && craft.takes_hit(game, bullet, *enemy)) return;
  const bool critical = bullet.blow.critical, headshot = bullet.at_head;
  const double dealt = apply(game, *enemy, bullet.damage * (bullet.procs ? talents::hit(game, *enemy) : 1), bullet.blow.source);
  const bool shot = bullet.blow.source == Source::NORMAL;  // a black hole strikes like one, but nobody aimed
  game.run.headshot_hits += headshot && shot;
  game.run.crit_hits += critical && shot;
  const Vec2 seen_at = bullet.hit_at + enemy->aside;
  if (critical || headshot) {
    sparks::hit(game, seen_at, critical, headshot);
    show::sound(game, critical && headshot ? craft.combo : headshot ? craft.headshot : craft.critical);
  } else {
    sparks::chip(game, seen_at, bullet.direction);
  }
  show::number(game, *enemy, dealt, {critical, headshot});
  if (bullet.echo && enemy->alive()) {
    sparks::echo(game, seen_at);
    deal(game, *enemy, skill_blow(game, Source::OTHER), game.fight.hero.passives.echo_damage);
  }
  follow_ups::send(game, bullet);
  kills::settle(game, *enemy);
  if (bullet.procs && craft.hit) craft.hit(game, bullet);
}

double apply(Game& game, Enemy& enemy, double amount, Source source, bool magical) {
  if (!enemy.alive()) return 0;
  const Enemy* shelter = game.fight.shelter.get();
  const double damage = std::max(0.0, amount) * (shelter ? 1 - shelter->aura : 1) * combat_rules::spread(game.rng) * (1 + enemy.card_bonus) * talents::damage(game);
  const double counted = std::min(damage, enemy.hp);
  game.run.damage_dealt += counted;
  if (game.kind.boss_mode && enemy.boss && !enemy.raid_boss) game.run.hunt_damage += counted;
  (magical ? game.fight.dealt_magical : game.fight.dealt)[size_t(source)] += counted;
  enemies::hurt(game, enemy, damage);
  return damage;
}

}  // namespace hits
