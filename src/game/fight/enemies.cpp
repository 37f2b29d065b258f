#include "game/fight/enemies.h"
#include "base/maths.h"
#include "game/fight/battle.h"
#include "game/fight/bunker.h"
#include "game/fight/fight.h"
#include "game/fight/marks.h"
#include "game/hub/game.h"

bool Enemy::walks() const { return at.x > stop_x && !maths::near(at.x, stop_x); }

namespace enemies {
namespace {

constexpr double MELEE_SECONDS = 1.5, BOSS_MELEE_SECONDS = 1.25;
constexpr double THROWN_HEIGHT = 80;
constexpr double PUSHED_SECONDS = 0.25, PUSHED_TO = 1240;  // no farther
constexpr double SWAY = 0.035, SWAY_SPEED = 10;
constexpr float FLASH_SECONDS = 0.1f, GLOW_SECONDS = 0.6f;
constexpr float HIT_SOUND_SECONDS = 0.35f;
constexpr int CAST_EVERY = 3;   // attacks
constexpr double COMPOSED = 1.5;  // seconds for which a boss stands upright before another hit makes it flinch
constexpr double HEAD_WIDTH = 0.12, BODY_WIDTH = 0.17;  // of what a straight shot must meet, by the whole body's

void run_down(double& clock, double seconds) { clock = std::max(0.0, clock - seconds); }
void run_down(float& clock, double seconds) { clock = std::max(0.0f, clock - float(seconds)); }

float hit_radius(const Enemy& enemy, double share) {
  return float(maths::clamp(enemy.breed->size.x * share, 9.0, 20.0) * (enemy.boss ? 1.3 : 1));
}

// Where it is hit, as it stands now. A lean is small enough for its sine to be itself.
void hold(Enemy& enemy, double lean, double lift) {
  enemy.lean = float(lean);
  enemy.lift = float(lift);
  const Vec2 middle{0, -enemy.breed->size.y / 2}, up{0, -lift};
  auto leaning = [&](Vec2 point) { return point + Vec2(middle.y - point.y, point.x - middle.x) * lean + up; };
  enemy.head = leaning(enemy.breed->head * enemy.scale);
  enemy.body = leaning(enemy.breed->body * enemy.scale);
}

// Thrown up, it does nothing but fall. True while it is in the air.
bool flies(Enemy& enemy, double seconds) {
  if (enemy.airborne_left <= 0) return false;
  run_down(enemy.airborne_left, seconds);
  hold(enemy, 0, THROWN_HEIGHT * std::sin(maths::PI * enemy.airborne_left / AIRBORNE));
  return enemy.airborne_left > 0;
}

bool appears(Enemy& enemy, double seconds) {
  if (enemy.spawn_left <= 0) return false;
  run_down(enemy.spawn_left, seconds);
  run_down(enemy.flash, seconds);
  enemy.clip_age += seconds;
  if (enemy.spawn_left <= 0) enemy.play(Move::WALK);
  return true;
}

// To the nearest of those who need one most: less than half of it is left to them.
void shield_others(Game& game, Enemy& enemy, double seconds) {
  if (!enemy.shields) return;
  enemy.shield_clock -= seconds;
  if (enemy.shield_clock > 0) return;
  const ShieldRule& rule = *enemy.shields;
  enemy.shield_clock = rule.every;
  for (int given = 0; given < rule.targets; given++) {
    Enemy* nearest = nullptr;
    for (Enemy& other : game.fight.enemies) {
      if (other.hp <= 0 || (other.boss && !rule.bosses) || other.shield >= other.max_hp * rule.share / 2 || other.at.distance(enemy.at) > rule.radius) continue;
      if (!nearest || other.at.distance(enemy.at) < nearest->at.distance(enemy.at)) nearest = &other;
    }
    if (!nearest) return;
    give_shield(*nearest, nearest->max_hp * rule.share);
  }
}

// Slows and pulls take their share of the time in which it could walk.
double time_to_walk(Enemy& enemy, double seconds) {
  double walking = seconds - std::min(seconds, enemy.slow_left) * enemy.slow;
  run_down(enemy.slow_left, seconds);
  if (enemy.pull_left <= 0) return walking;
  const double pulled = std::min(seconds, enemy.pull_left);
  enemy.at = enemy.at.mix(enemy.pull_to, pulled / enemy.pull_left);
  run_down(enemy.pull_left, pulled);
  return std::max(0.0, walking - pulled * (1 - enemy.slow));
}

void start(Enemy& enemy, Move clip) {
  enemy.play(clip);
  enemy.action_left = enemy.breed->length(clip);
}

// Of a pair, the second blow follows soon.
double pause_after_shot(const Enemy& enemy) { return enemy.strikes_again > 0 && enemy.attacks_made % 2 ? enemy.strikes_again : enemy.attack_interval; }

// On its way. A shooter that is near enough stands still for each shot.
bool walk(Game& game, Enemy& enemy, double seconds, double walking) {
  if (enemy.lean != 0 || enemy.lift != 0) hold(enemy, 0, 0);
  if (enemy.halt_left > 0) {
    run_down(enemy.halt_left, seconds);
    return false;
  }
  enemy.at.x = std::max(float(enemy.stop_x), enemy.at.x - float(enemy.speed * walking));
  if (enemy.action_left <= 0 && enemy.clip != Move::WALK) enemy.play(Move::WALK);
  if (!enemy.ranged || enemy.fire_range <= 0 || enemy.at.x - enemy.stop_x > enemy.fire_range) return false;
  enemy.attack_clock -= seconds;
  if (enemy.attack_clock > 0) return false;
  enemy.attacks_made++;
  enemy.attack_clock += pause_after_shot(enemy);
  enemy.halt_left = enemy.breed->halt;
  if (enemy.halt_left > 0) start(enemy, Move::ATTACK);
  show::attack(game, enemy, Move::ATTACK);
  return true;
}

// A shot leaves during the clip. A blow falls when the clock runs out, so its clip begins before that; whoever has just come
// strikes at once.
void show_attack(Game& game, Enemy& enemy) {
  const bool casts = (enemy.attacks_made + 1) % CAST_EVERY == 0 && enemy.breed->has(Move::CAST);
  const Move clip = casts ? Move::CAST : Move::ATTACK;
  const double ahead = enemy.ranged ? 0 : enemy.breed->blow(clip), left = std::max(0.0, enemy.attack_clock);
  const bool begun = ahead > 0 && enemy.action_left > 0 && (enemy.clip == Move::ATTACK || enemy.clip == Move::CAST);
  if (left > ahead || begun) return;
  start(enemy, clip);
  enemy.clip_age = ahead - left;
  enemy.action_left -= ahead - left;
  show::attack(game, enemy, clip, ahead - left);
}

bool fight_at_line(Game& game, Enemy& enemy, double seconds) {
  hold(enemy, enemy.world_boss ? 0 : SWAY * std::sin(SWAY_SPEED * enemy.age), 0);
  if (enemy.action_left <= 0 && enemy.clip != Move::IDLE) enemy.play(Move::IDLE);
  enemy.attack_clock -= seconds;
  show_attack(game, enemy);
  if (enemy.attack_clock > 0) return false;
  enemy.attacks_made++;
  enemy.attack_clock += enemy.ranged ? pause_after_shot(enemy) : enemy.boss ? BOSS_MELEE_SECONDS : MELEE_SECONDS;
  return true;
}

// One step of its life. True when it attacks now.
bool act(Game& game, Enemy& enemy, double seconds) {
  if (flies(enemy, seconds) || enemy.hp <= 0) return false;
  run_down(enemy.hit_sound_left, seconds);
  if (appears(enemy, seconds)) return false;
  run_down(enemy.shield_glow, seconds);
  shield_others(game, enemy, seconds);
  const double stunned = std::min(seconds, enemy.stun_left);
  run_down(enemy.stun_left, seconds);
  seconds -= stunned;
  if (seconds <= 0) return false;
  enemy.age += seconds;
  run_down(enemy.action_left, seconds);
  run_down(enemy.flash, seconds);
  const double walking = time_to_walk(enemy, seconds);
  enemy.clip_age += enemy.clip == Move::WALK ? walking : seconds;  // whoever is slowed takes slower steps
  if (enemy.walks()) return walk(game, enemy, seconds, walking);
  return enemy.pull_left <= 0 && fight_at_line(game, enemy, seconds);
}

}  // namespace

void embody(Enemy& enemy) {
  hold(enemy, 0, 0);
  enemy.head_radius = hit_radius(enemy, HEAD_WIDTH);
  enemy.body_radius = hit_radius(enemy, BODY_WIDTH);
  enemy.spawn_left = enemy.breed->length(Move::SPAWN);
  if (enemy.spawn_left > 0) enemy.play(Move::SPAWN);
}

void advance(Game& game, double seconds) {
  for (Enemy& enemy : game.fight.enemies) {
    if (!act(game, enemy, seconds)) continue;
    if (enemy.ranged) {
      hostile_shots::launch(game, enemy);
      continue;
    }
    if (!enemy.world_boss) marks::claws(game, enemy);
    bunker::strike(game, enemy.attack, enemy.magical, enemy.breed->id);
    if (!battle::on(game)) return;
  }
}

void hurt(Game& game, Enemy& enemy, double amount) {
  const double soaked = std::min(enemy.shield, amount);
  enemy.shield -= soaked;
  enemy.hp = std::max(0.0, enemy.hp - (amount - soaked));
  enemy.flash = FLASH_SECONDS;
  enemy.hurt_at = game.run.elapsed;
  if (enemy.hp <= 0) return;
  const bool stands = !enemy.walks() || enemy.halt_left > 0, composed = !enemy.boss || enemy.clip_age >= COMPOSED;
  if (stands && composed && enemy.action_left <= 0 && enemy.spawn_left <= 0 && enemy.breed->has(Move::HIT)) start(enemy, Move::HIT);
  if (enemy.hit_sound_left > 0) return;
  show::sound(game, *enemy.breed, Move::HIT);
  enemy.hit_sound_left = HIT_SOUND_SECONDS;
}

void stun(Enemy& enemy, double seconds) {
  if (!enemy.boss) enemy.stun_left = std::max(enemy.stun_left, seconds);
}

// Whoever is being pushed or pulled goes on to where that ends.
void slow(Enemy& enemy, double seconds, double share) {
  enemy.slow_left = seconds;
  enemy.slow = maths::clamp(share, 0.0, 1.0);
}

void pull(Enemy& enemy, Vec2 to, double seconds, double slow_seconds, double share) {
  enemy.pull_to = to;
  enemy.pull_left = seconds;
  enemy.slow_left = slow_seconds;
  enemy.slow = maths::clamp(share, 0.0, 1.0);
}

void push(Enemy& enemy, double pixels) {
  const double to = std::min(PUSHED_TO, enemy.at.x + pixels);
  if (!enemy.boss && to > enemy.at.x) pull(enemy, {to, enemy.at.y}, PUSHED_SECONDS, enemy.slow_left, enemy.slow);
}

void lift(Enemy& enemy) {
  if (!enemy.boss) enemy.airborne_left = AIRBORNE;
}

void give_shield(Enemy& enemy, double amount) {
  enemy.shield = std::max(enemy.shield, amount);
  enemy.shield_glow = GLOW_SECONDS;
}

}  // namespace enemies
