#include "game/fight/waves.h"
#include "base/maths.h"
#include "game/fight/battle.h"
#include "game/fight/fight.h"
#include "game/hub/game.h"
#include "game/run/run_life.h"

namespace waves {
namespace {

constexpr double MINUTE = 60;
constexpr double WALK = 1.872, BOSS_WALK = 0.65;     // of the wave's pace
constexpr double HP = 1.3, BOSS_HP = 1.5, ATTACK = 1.2;
constexpr double BOSS_DEFENSE = 8;
constexpr int BOSS_XP = 15;
constexpr double REACH_SHARE = 0.9;                   // a shooter stays where the hero can hit back

constexpr double HEAD_WIDTH = 0.12, BODY_WIDTH = 0.17;  // of what a straight shot must meet, by the whole body's

float hit_radius(const Enemy& enemy, double share) {
  return float(maths::clamp(enemy.breed->size.x * share, 9.0, 20.0) * (enemy.boss ? 1.3 : 1));
}
const Wave& wave(const Game& game) { return game.fight.waves[size_t(game.run.wave_index)]; }
double rate(const std::vector<double>& by_wave, int index) {
  return by_wave.empty() ? 2.0 / 3 : by_wave[std::min(size_t(index), by_wave.size() - 1)];
}

const Breed& pick(const MonsterCast& cast, Random& random) {
  double sum = 0;
  for (const Breed& breed : cast.regular) sum += breed.weight;
  double left = random.unit() * sum;
  for (const Breed& breed : cast.regular) if ((left -= breed.weight) <= 0) return breed;
  return cast.regular.back();
}

// Health and attack start from the first wave's and grow by the minute; the rest is the wave's own.
void set_strength(const Game& game, Enemy& enemy) {
  const Wave &first = game.fight.waves[0], &now = wave(game);
  const Growth& growth = game.fight.growth;
  const bool boss = enemy.boss;
  enemy.max_hp = (boss ? first.boss_hp * BOSS_HP : first.hp) * growth.of_hp(boss) * growth.hp_scale * HP * enemy.breed->hp;
  enemy.hp = enemy.max_hp;
  enemy.attack = (boss ? first.boss_attack : first.attack) * growth.of_attack(boss) * growth.attack_scale * ATTACK * enemy.breed->attack;
  enemy.defense = now.defense + (boss ? BOSS_DEFENSE : 0);
  enemy.mdef = boss ? now.boss_mdef : now.mdef;
  enemy.speed = now.speed * (boss ? BOSS_WALK : WALK) * enemy.breed->speed;
  enemy.magical = enemy.breed->magical.value_or(now.magical);
  enemy.xp = now.xp * (boss ? BOSS_XP : 1);
}

// A regular one comes through the gate, evenly spread over it; a boss from the edge.
Vec2 place(Game& game, const Enemy& enemy) {
  const Ground& ground = game.fight.ground;
  Vec2 at{ground.spawn_x, game.rng.real(ground.spawn_from, ground.spawn_to)};
  if (!enemy.boss) at = ground.gate + Vec2::at_angle(game.rng.unit() * maths::TURN, std::sqrt(game.rng.unit())) * ground.gate_radius;
  const Vec2 edge = game.fight.monsters->spawn_x;
  if (edge != Vec2() && enemy.summoner == Summoner::NOBODY) at.x = float(game.art_rng.real(edge.x, edge.y));
  return at;
}

void make_shooter(Game& game, Enemy& enemy) {
  const Breed& breed = *enemy.breed;
  enemy.ranged = true;
  enemy.shot = &*breed.shot;
  enemy.attack_interval = breed.interval;
  enemy.attack_clock = breed.windup;
  const double wanted = enemy.stop_x + game.art_rng.real(breed.stands_off.x, breed.stands_off.y);
  const double reach = game.fight.hero.muzzle.x + REACH_SHARE * game.stats[Stat::ATTACK_RANGE];
  enemy.stop_x = std::max(enemy.stop_x, std::min(wanted, reach));
}

}  // namespace

void begin(Game& game) {
  game.phase = Phase::WAVE;
  game.run.wave_time = wave(game).duration;
}

Enemy& spawn(Game& game, const Request& request) {
  Enemy& enemy = game.fight.enemies.add();
  enemy.boss = request.boss;
  enemy.summoner = request.summoner;
  enemy.wood_level = request.wood_level;
  enemy.breed = request.boss ? &game.fight.monsters->boss : &pick(*game.fight.monsters, game.art_rng);
  set_strength(game, enemy);
  enemy.spawned_at = game.run.elapsed;
  enemy.at = place(game, enemy);
  enemy.stop_x = game.fight.ground.stop_x(enemy.at.y, enemy.boss);
  enemy.head = enemy.breed->head;
  enemy.body = enemy.breed->body;
  enemy.head_radius = hit_radius(enemy, HEAD_WIDTH);
  enemy.body_radius = hit_radius(enemy, BODY_WIDTH);
  enemy.spawn_left = enemy.breed->length(Move::SPAWN);
  if (enemy.spawn_left > 0) enemy.play(Move::SPAWN);
  if (enemy.boss && enemy.summoner == Summoner::NOBODY && game.fight.monsters->boss_aura > 0) {
    enemy.aura = game.fight.monsters->boss_aura;
    if (!game.fight.shelter) game.fight.shelter = enemy;
  }
  if (enemy.breed->shield && !game.run.endless && !game.kind.boss_mode) {
    enemy.shields = &*enemy.breed->shield;
    enemy.shield_clock = enemy.shields->first;
  }
  if (enemy.breed->shot) make_shooter(game, enemy);
  return enemy;
}

void populate(Game& game, double seconds) {
  Population& population = game.fight.population;
  for (double& left : population.returning) left -= seconds;
  std::erase_if(population.returning, [](double left) { return left <= 1e-6; });
  int missing = population.wanted + game.run.wave_index * population.for_each_wave - int(population.returning.size());
  for (const Enemy& enemy : game.fight.enemies) missing -= !enemy.boss && enemy.summoner == Summoner::NOBODY;
  for (; missing > 0; missing--) spawn(game);
}

// Those who live grow like new ones, and keep the share of health that they have.
void grow(Game& game, double) {
  Growth& growth = game.fight.growth;
  const int passed = int(game.run.elapsed / MINUTE) - growth.minutes;
  if (passed <= 0) return;
  const double hp[] = {growth.of_hp(false), growth.of_hp(true)}, attack[] = {growth.of_attack(false), growth.of_attack(true)};
  growth.minutes += passed;
  growth.hp += passed * rate(growth.hp_rate, game.run.wave_index);
  growth.attack += passed * rate(growth.attack_rate, game.run.wave_index);
  for (Enemy& enemy : game.fight.enemies) {
    if (enemy.summoner == Summoner::WOOD) continue;
    const double more = growth.of_hp(enemy.boss) / hp[enemy.boss];
    enemy.hp *= more;
    enemy.max_hp *= more;
    enemy.attack *= growth.of_attack(enemy.boss) / attack[enemy.boss];
  }
}

void advance_clock(Game& game, double seconds) {
  if (game.phase != Phase::WAVE) return;
  game.run.wave_time = std::max(0.0, game.run.wave_time - seconds);
  if (game.run.wave_time > 0) return;
  game.phase = Phase::BOSS;
  spawn(game, {.boss = true});
}

void go_on(Game& game, double) {
  if (game.phase != Phase::BOSS) return;
  for (const Enemy& enemy : game.fight.enemies) if (enemy.boss && enemy.hp > 0 && enemy.summoner == Summoner::NOBODY) return;
  if (size_t(game.run.wave_index) + 1 >= game.fight.waves.size()) return run_life::finish(game, true);
  game.run.wave_index++;
  begin(game);
}

}  // namespace waves
