#include "game/fight/waves.h"
#include "base/maths.h"
#include "game/fight/battle.h"
#include "game/fight/fight.h"
#include "game/fight/gate_crowd.h"
#include "game/fight/spitters.h"
#include "game/hub/game.h"
#include "game/rules/monster_cards.h"
#include "game/rules/player_profile.h"

namespace waves {
namespace {

constexpr double MINUTE = 60;
constexpr double WALK = 1.872, BOSS_WALK = 0.65;     // of the wave's pace
constexpr double HP = 1.3, BOSS_HP = 1.5, ATTACK = 1.2;
constexpr double BOSS_DEFENSE = 8;
constexpr int BOSS_XP = 15;
constexpr size_t CROWDED = 120;                       // an endless run sends no boss into more than this

constexpr float ELITE_SCALE = 1.2f;
constexpr Color SUMMONED = rgb(0xffd59b);
constexpr Vec2 HUNTED_AT{1100, 430};
constexpr double HUNTED_STOPS_AT = 680;

const Wave& wave(const Game& game) { return game.fight.waves[size_t(game.run.wave_index)]; }
bool is_wave_boss(const Enemy& enemy) { return enemy.boss && enemy.summoner == Summoner::NOBODY; }

const Breed& pick(const MonsterCast& cast, int wave, Random& random) {
  double sum = 0;
  for (const Breed& breed : cast.regular) sum += breed.weight[wave];
  double left = random.unit() * sum;
  for (const Breed& breed : cast.regular) if ((left -= breed.weight[wave]) <= 0) return breed;
  return cast.regular.back();
}

const Breed& breed_for(Game& game, const Request& request) {
  const MonsterCast& cast = *game.fight.monsters;
  if (request.boss) return game.kind.boss_mode ? cast.hunted : cast.boss;
  const Breed& newcomer = pick(cast, game.run.wave_index, game.art_rng);
  return request.of_crowd ? spitters::perhaps(game, newcomer) : newcomer;
}

// ---- how strong it is ----
// Health and attack grow by the minute; the rest is the wave's own. The wood ladder counts from the first wave, with steps of
// its own.
void set_strength(const Game& game, Enemy& enemy) {
  const Growth& growth = game.fight.growth;
  const bool boss = enemy.boss, wood = enemy.summoner == Summoner::WOOD;
  const int index = wood ? 0 : game.run.wave_index;
  const Breed& breed = *enemy.breed;
  enemy.max_hp = (boss ? growth.boss.hp * BOSS_HP : growth.regular.hp) * HP * growth.hp_scale * breed.hp[index];
  enemy.attack = (boss ? growth.boss : growth.regular).attack * ATTACK * growth.attack_scale * breed.attack[index];
  if (!game.run.endless) enemy.attack *= growth.mission_attack;
  if (wood) {
    enemy.max_hp *= 1 + (enemy.wood_level - 1) * game.fight.challenges.wood_hp_step;
    enemy.attack *= 1 + (enemy.wood_level - 1) * game.fight.challenges.wood_attack_step;
  } else {
    enemy.max_hp *= growth.of_hp(boss);
    enemy.attack *= growth.of_attack(boss);
  }

  const Wave& now = game.fight.waves[size_t(index)];
  enemy.defense = now.defense + (boss ? BOSS_DEFENSE : 0);
  enemy.mdef = boss ? now.boss_mdef : now.mdef;
  enemy.speed = now.speed * (boss ? BOSS_WALK : WALK) * breed.speed[index];
  enemy.magical = breed.magical.value_or(now.magical);
  enemy.xp = now.xp * (boss ? BOSS_XP : 1);
}

// Who is called by a challenge or a perk is tougher than the rest, and one sees it.
void summon(const Game& game, Enemy& enemy) {
  if (enemy.summoner == Summoner::NOBODY) return;
  enemy.tint = SUMMONED;
  if (enemy.boss) return;
  enemy.scale = ELITE_SCALE;
  enemy.max_hp *= game.fight.challenges.pack_hp;
}

void hunt(const Game& game, Enemy& enemy) {
  const Hunt& hunt = game.fight.hunt;
  enemy.max_hp = hunt.hp;
  enemy.attack = hunt.attack;
  enemy.defense = hunt.defense;
  enemy.speed = hunt.speed;
  enemy.ranged = true;
  enemy.attack_interval = enemy.attack_clock = hunt.interval;
  enemy.at = HUNTED_AT;
  enemy.stop_x = HUNTED_STOPS_AT;
}

// ---- where it comes from, and how far it goes ----
// A stage's own monsters come from the edge, unless somebody has called them.
Vec2 place(Game& game, const Enemy& enemy) {
  const Ground& ground = game.fight.ground;
  const bool gate = challenges::enabled(game) && (!enemy.boss || enemy.summoner == Summoner::WOOD);
  Vec2 at = gate ? gate_crowd::place(game) : Vec2(ground.spawn_x, game.rng.real(ground.spawn_from, ground.spawn_to));
  const Vec2 edge = game.fight.monsters->spawn_x;
  if (edge != Vec2() && enemy.summoner == Summoner::NOBODY) at.x = float(game.art_rng.real(edge.x, edge.y));
  if (enemy.boss) at.y = std::max(at.y, float(ground.spawn_from));  // also who was called keeps their face below what hangs from the upper edge
  return at;
}

// Of some places along its lane, the one where the other shooters leave it the most room.
double free_place(Game& game, const Enemy& enemy, double from, double to) {
  constexpr int TRIED = 6;
  const double first = game.art_rng.unit();
  double best = from, widest = -1;
  for (int i = 0; i < TRIED; i++) {
    const double x = maths::mix(from, to, maths::fract(first + double(i) / TRIED));
    double room = 1e9;
    for (const Enemy& other : game.fight.enemies)
      if (other.ranged && &other != &enemy) room = std::min(room, std::hypot(other.stop_x - x, 2.0 * (other.at.y - enemy.at.y)));
    if (room <= widest) continue;
    widest = room;
    best = x;
  }
  return best;
}

// It stays before the wall, but where the hero can hit back. To one who reaches less far all of them come closer, instead of standing in a heap.
void keep_distance(Game& game, Enemy& enemy) {
  const Breed& breed = *enemy.breed;
  enemy.ranged = true;
  enemy.fire_range = breed.fire_range[game.run.wave_index];
  enemy.attack_interval = breed.interval[game.run.wave_index];
  enemy.attack_clock = breed.windup;
  enemy.strikes_again = breed.again[game.run.wave_index];
  const double wall = breed.id.empty() ? enemy.stop_x : game.fight.ground.wall_x(enemy.at.y);  // plain zombies count from where the others stop
  const double reach = game.fight.hero.muzzle.x + breed.reach_share * game.stats[Stat::ATTACK_RANGE];
  const double farthest = std::max(enemy.stop_x, std::min(wall + breed.stands_off.y, reach));
  const double nearest = std::max(enemy.stop_x, farthest - (breed.stands_off.y - breed.stands_off.x));
  enemy.stop_x = free_place(game, enemy, nearest, farthest);
}

// Shields and the boss's aura belong to missions alone.
void guard(Game& game, Enemy& enemy) {
  if (game.run.endless || game.kind.boss_mode || game.fight.test.on()) return;
  Fight& fight = game.fight;
  if (enemy.breed->shield) {
    enemy.shields = &*enemy.breed->shield;
    enemy.shield_clock = enemy.shields->first;
  }
  if (!is_wave_boss(enemy)) return;
  enemy.aura = fight.monsters->boss_aura;
  if (enemy.aura > 0 && !fight.shelter) fight.shelter = enemy;
}

// ---- what the player's monster cards add against each of them; new ones count from the next wave on ----
double card_bonus(const Fight& fight, const Breed& breed) {
  for (const CardBonus& one : fight.card_bonuses) if (one.breed == &breed) return one.share;
  return 0;
}

void read_card_bonuses(Game& game) {
  Fight& fight = game.fight;
  const Value bonuses = monster_cards::damage_bonuses(game.profile->state);
  fight.card_bonuses.clear();
  auto read = [&](const Breed& breed) {
    const double share = bonuses[breed.id].real();
    if (share > 0) fight.card_bonuses.push_back({&breed, share});
  };
  for (const Breed& breed : fight.monsters->regular) read(breed);
  read(fight.monsters->boss);
  for (Enemy& enemy : fight.enemies) enemy.card_bonus = card_bonus(fight, *enemy.breed);
}

void begin_hunt(Game& game) {
  game.phase = Phase::BOSS;
  if (game.fight.raid.kind.empty()) spawn(game, {.boss = true});  // in a raid it comes later
}

// An endless run has one long wave, and a boss now and then.
void send_endless_boss(Game& game, double seconds) {
  Fight& fight = game.fight;
  fight.next_boss -= seconds;
  if (fight.next_boss > 0) return;
  fight.next_boss += fight.boss_every;
  if (fight.enemies.size() < CROWDED) spawn(game, {.boss = true});
}

}  // namespace

void begin(Game& game) {
  if (game.kind.boss_mode) return begin_hunt(game);
  game.phase = Phase::WAVE;
  game.run.wave_time = wave(game).duration;
  game.fight.next_boss = game.fight.boss_every;
  read_card_bonuses(game);
  game.fight.tidings.wave_begun.emit();
}

Enemy& spawn(Game& game, const Request& request) {
  const Breed& breed = breed_for(game, request);
  Enemy& enemy = game.fight.enemies.add();
  enemy.breed = &breed;
  enemy.boss = request.boss;
  enemy.summoner = request.summoner;
  enemy.wood_level = request.wood_level;
  enemy.spawned_at = game.run.elapsed;
  enemy.card_bonus = card_bonus(game.fight, breed);
  enemy.tint = breed.tint;
  enemy.shot = breed.shot ? &*breed.shot : nullptr;
  set_strength(game, enemy);
  summon(game, enemy);
  if (request.boss && game.kind.boss_mode) {
    hunt(game, enemy);
  } else {
    enemy.at = place(game, enemy);
    enemy.stop_x = game.fight.ground.stop_x(enemy.at.y, enemy.boss) + breed.reach;
    enemy.attack_clock = breed.reach / enemy.speed;  // its first blow falls when the others would have come as far
    if (enemy.shot) keep_distance(game, enemy);
  }
  enemy.hp = enemy.max_hp;
  enemies::embody(enemy);
  guard(game, enemy);
  return enemy;
}

// Those who live grow like new ones, and keep the share of health that they have.
void grow(Game& game, double) {
  Growth& growth = game.fight.growth;
  const int passed = int(game.run.elapsed / MINUTE) - growth.minutes;
  if (passed <= 0 || game.run.endless || game.kind.boss_mode) return;
  const double hp[] = {growth.of_hp(false), growth.of_hp(true)}, attack[] = {growth.of_attack(false), growth.of_attack(true)};
  growth.minutes += passed;
  growth.hp += passed * growth.hp_rate[game.run.wave_index];
  growth.attack += passed * growth.attack_rate[game.run.wave_index];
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
  if (game.run.endless) return send_endless_boss(game, seconds);
  game.run.wave_time = std::max(0.0, game.run.wave_time - seconds);
  if (game.run.wave_time > 0) return;
  game.phase = Phase::BOSS;
  spawn(game, {.boss = true});
}

void advance_hunt(Game& game, double seconds) {
  double& left = game.fight.hunt.left;
  if (!game.kind.boss_mode || game.phase != Phase::BOSS || left <= 0 || game.fight.raid.on()) return;
  left = std::max(0.0, left - seconds);
  if (left > 0) return;
  for (const Enemy& enemy : game.fight.enemies) if (enemy.boss && enemy.hp > 0) return game.fight.tidings.ended.emit(false);
}

void go_on(Game& game, double) {
  if (game.phase != Phase::BOSS || game.fight.test.on() || game.fight.raid.on()) return;
  for (const Enemy& enemy : game.fight.enemies) if (is_wave_boss(enemy) && enemy.hp > 0) return;
  if (game.kind.boss_mode) {
    game.run.hunt_damage = std::max(game.run.hunt_damage, game.fight.hunt.hp);  // a kill is the whole of it
    return game.fight.tidings.ended.emit(true);
  }
  if (size_t(game.run.wave_index) + 1 >= game.fight.waves.size()) {
    if (!damage_test::begin(game)) game.fight.tidings.ended.emit(true);
    return;
  }
  game.fight.tidings.wave_beaten.emit();
  game.run.wave_index++;
  begin(game);
}

}  // namespace waves
