#include "game/fight/bullets.h"
#include "base/maths.h"
#include "game/fight/aiming.h"
#include "game/fight/fight.h"
#include "game/fight/hits.h"
#include "game/hub/game.h"
#include "game/rules/combat_rules.h"

namespace bullets {
namespace {

enum class Flight { ON, HIT, SPENT };

constexpr double MOST_SECONDS = 3;
constexpr Rect FIELD{-100, -100, 1600, 920};  // beyond it nobody is hit

double share_of_hit(const Bullet& bullet) {
  if (bullet.bounces + bullet.bounced > 0) return bullet.bounced ? bullet.bounce_damage : 1;
  if (bullet.ar_pro) return bullet.follow_up;
  return std::max(bullet.keeps_least, std::pow(bullet.keeps, bullet.pierced));
}

// Every straight bullet asks who stands in its way. So where they all stand in this step is laid out once, from left to right,
// and a bullet looks only at the few beside the piece of its line that it flies now.
struct Mark { Vec2 at; float radius; Enemy* enemy; };
struct Marks {
  std::vector<Mark> all;
  bool laid_out = false;
} heads, bodies;
constexpr float WIDEST = 26;    // of all circles

const std::vector<Mark>& laid_out(const Fight& fight, bool at_head) {
  Marks& marks = at_head ? heads : bodies;
  if (marks.laid_out) return marks.all;
  marks.all.clear();
  for (Enemy& enemy : fight.enemies) if (enemy.exposed()) marks.all.push_back({aim(enemy, at_head), at_head ? enemy.head_radius : enemy.body_radius, &enemy});
  std::sort(marks.all.begin(), marks.all.end(), [](const Mark& a, const Mark& b) { return a.at.x < b.at.x; });
  marks.laid_out = true;
  return marks.all;
}

// How far it flies until it enters the circle around the place that is aimed at; beyond `most` when it doesn't.
float way_to(const Mark& mark, const Bullet& bullet, float most) {
  const float never = most + 1;
  const Vec2 way = mark.at - bullet.at;
  const float along = way.dot(bullet.direction), across = way.cross(bullet.direction);
  const float inside = mark.radius * mark.radius - across * across;
  if (inside < 0 || along > most + mark.radius || along < -mark.radius) return never;
  const float half = std::sqrt(inside);
  return along + half < 0 ? never : std::max(0.0f, along - half);
}

// The way that the bullet at hand flies in this step, and whom it meets there. The next one stands last; of two at the same place
// that is who came first.
struct Meeting { float way; uint32_t serial; Enemy* enemy; };
constexpr size_t CROWD = 64;    // for so many there is room from the start: nothing asks for memory in the middle of a fight
struct Path {
  Vec2 from;
  float length = 0;
  std::vector<Meeting> meetings;
} path;

void look_ahead(const Fight& fight, const Bullet& bullet, float length) {
  path.from = bullet.at;
  path.length = length;
  path.meetings.clear();
  if (bullet.lost) return;
  const std::vector<Mark>& all = laid_out(fight, bullet.at_head);
  path.meetings.reserve(std::max(all.size(), CROWD));
  const float end = bullet.at.x + bullet.direction.x * length;
  const float left = std::min(bullet.at.x, end) - WIDEST, right = std::max(bullet.at.x, end) + WIDEST;
  auto mark = std::lower_bound(all.begin(), all.end(), left, [](const Mark& one, float x) { return one.at.x < x; });
  for (; mark != all.end() && mark->at.x <= right; ++mark) {
    const float way = way_to(*mark, bullet, length);
    if (way <= length && !is_among(bullet.struck, *mark->enemy)) path.meetings.push_back({way, mark->enemy->serial, mark->enemy});
  }
  std::sort(path.meetings.begin(), path.meetings.end(), [](const Meeting& a, const Meeting& b) { return a.way != b.way ? a.way > b.way : a.serial > b.serial; });
}

// To the next whom it meets, or to the end of its way.
Flight fly_straight(Bullet& bullet) {
  bullet.struck.reserve(CROWD);
  if (bullet.age > MOST_SECONDS || !FIELD.has(bullet.at)) return Flight::SPENT;
  while (!path.meetings.empty()) {
    const Meeting next = path.meetings.back();
    path.meetings.pop_back();
    if (!next.enemy->alive()) continue;
    bullet.at = bullet.hit_at = path.from + bullet.direction * next.way;
    bullet.target = *next.enemy;
    bullet.struck.push_back(next.serial);
    if (bullet.most_hits > 0 && int(bullet.struck.size()) >= bullet.most_hits) bullet.stops = true;
    bullet.damage = damage_to(*next.enemy, bullet, share_of_hit(bullet));
    return Flight::HIT;
  }
  bullet.at = path.from + bullet.direction * path.length;
  return Flight::ON;
}

Flight fly_home(Bullet& bullet, Enemy& target, double step) {
  const Vec2 goal = aim(target, bullet.at_head), way = goal - bullet.at;
  const float distance = way.length();
  bullet.beside = bullet.beside.mix(target.aside, std::min(1.0, step / std::max(1e-3, double(distance))));
  if (distance <= step) {
    bullet.at = bullet.hit_at = goal;
    if (bullet.bounces + bullet.bounced > 0) bullet.damage = damage_to(target, bullet, share_of_hit(bullet));
    return Flight::HIT;
  }
  bullet.direction = way / distance;
  bullet.at += bullet.direction * step;
  return Flight::ON;
}

// A beam is there at once, with all of its strength, also where it goes on to.
Flight shine(Game& game, Bullet& bullet) {
  const Enemy* target = bullet.target.get();
  if (!target || target->hp <= 0) return Flight::SPENT;
  const Vec2 goal = aim(*target, bullet.at_head);
  bullet.look->beam(game, bullet, goal + target->aside);
  bullet.beside = target->aside;
  bullet.at = bullet.hit_at = goal;
  return Flight::HIT;
}

// Its target fell on its way.
void lose_target(const Fight& fight, Bullet& bullet) {
  bullet.straight = bullet.stops = true;
  if (fight.lost_bullets_hit) return;
  bullet.lost = true;
  bullet.reach = std::min(bullet.reach, bullet.flown + Bullet::FADES);
}

// After a hit, 0 seconds go on to the next on its line.
Flight fly(Game& game, Bullet& bullet, double seconds) {
  if (bullet.look->beam) return shine(game, bullet);
  if (seconds <= 0) return bullet.straight ? fly_straight(bullet) : Flight::ON;
  bullet.age += seconds;
  const double step = std::min(bullet.speed * seconds, bullet.reach - bullet.flown);
  if (step <= 0) return Flight::SPENT;
  bullet.flown += step;
  if (!bullet.straight) {
    if (bullet.age > MOST_SECONDS) return Flight::SPENT;
    Enemy* target = bullet.target.get();
    if (target && target->hp > 0) return fly_home(bullet, *target, step);
    lose_target(game.fight, bullet);
  }
  look_ahead(game.fight, bullet, float(step));
  return fly_straight(bullet);
}

// On to the nearest whom it has not hit yet, else to any but the last.
bool bounce(Game& game, Bullet& bullet) {
  if (bullet.bounces <= 0) return false;
  Enemy* next = aiming::nearest(game, bullet.hit_at, bullet.struck);
  if (!next || aim(*next).distance(bullet.hit_at) > game.fight.bounce_range) {
    const uint32_t last = bullet.target.serial();
    next = aiming::nearest(game, bullet.hit_at, {&last, 1});
  }
  if (!next || aim(*next).distance(bullet.hit_at) > game.fight.bounce_range) return false;
  const float way = bullet.at.distance(aim(*next));
  bullet.procs = false;
  bullet.echo = false;
  bullet.straight = false;
  bullet.bounces--;
  bullet.bounced++;
  bullet.target = *next;
  bullet.struck.push_back(next->serial);
  bullet.age = bullet.flown = 0;
  bullet.reach = std::max(600.0f, way + 30);
  return true;
}

// One bullet's step, with all that it hits on its way. False when it is over.
bool go_on(Game& game, Bullet& bullet, double seconds) {
  Flight flight = fly(game, bullet, seconds);
  while (flight == Flight::HIT) {
    hits::land(game, bullet);
    if (bounce(game, bullet)) return true;
    if (!bullet.straight || bullet.stops) return false;
    bullet.pierced++;
    flight = fly(game, bullet, 0);
  }
  return flight == Flight::ON;
}

}  // namespace

double damage_to(const Enemy& enemy, const Bullet& bullet, double share) {
  const double past = combat_rules::past_defense(bullet.blow.raw, enemy.defense, bullet.blow.ignored);
  const double hit = combat_rules::emphasised(past, {bullet.blow.critical, bullet.at_head}, {bullet.blow.crit_multiplier, bullet.head_multiplier});
  return hit * share * (enemy.boss ? 1 + bullet.blow.boss_bonus : 1) * bullet.blow.bonus;
}

void advance(Game& game, double seconds) {
  heads.laid_out = bodies.laid_out = false;
  for (Bullet& bullet : game.fight.bullets) if (!go_on(game, bullet, seconds)) game.fight.bullets.remove(bullet);
}

}  // namespace bullets
