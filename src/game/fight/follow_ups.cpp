#include "game/fight/follow_ups.h"
#include <cmath>
#include "game/fight/fight.h"
#include "game/hub/game.h"

namespace follow_ups {
namespace {

constexpr float BESIDE = 48;    // pixels from the line

// How much of the first hit the next one is worth; 0: there is none. A shot that pierces keeps its share each time, Jane's go by
// a list.
double worth_of_next(const Game& game, const Bullet& hit) {
  if (hit.straight) return 0;                        // those find their way by themselves
  if (hit.keeps > 0) return std::pow(hit.keeps, hit.pierced + 1);
  const std::vector<double>& factors = game.fight.hero.follow_ups;
  return hit.ar_pro && size_t(hit.pierced) < factors.size() ? hit.skill_bonus * factors[size_t(hit.pierced)] : 0;
}

Enemy* next_behind(const Game& game, const Bullet& hit) {
  const Enemy* struck = hit.keeps > 0 ? hit.target.get() : nullptr;
  const Vec2 from = struck ? aim(*struck) : hit.hit_at;
  Enemy* next = nullptr;
  float nearest = 0;
  for (Enemy& enemy : game.fight.enemies) {
    const Vec2 way = aim(enemy) - from;
    const float along = way.dot(hit.line);
    if (!enemy.exposed() || along <= 0 || std::abs(way.cross(hit.line)) > BESIDE || (next && along >= nearest)) continue;
    if (is_among(hit.struck, enemy)) continue;
    next = &enemy;
    nearest = along;
  }
  return next;
}

}  // namespace

void send(Game& game, const Bullet& hit) {
  const double worth = worth_of_next(game, hit);
  Enemy* target = worth > 0 ? next_behind(game, hit) : nullptr;
  if (!target) return;
  Bullet& next = game.fight.bullets.add();
  next.at = hit.hit_at;
  next.beside = hit.beside;
  next.direction = next.line = hit.line;
  next.speed = hit.speed;
  next.reach = std::max(0.0, hit.reach - hit.flown);
  next.target = *target;
  next.struck = hit.struck;
  next.struck.push_back(target->serial);
  next.at_head = hit.at_head;
  next.ar_pro = hit.ar_pro;
  next.keeps = hit.keeps;
  next.pierced = hit.pierced + 1;
  next.look = hit.look;

  // As strong as the first shot, but for what it ignored of the defence.
  next.blow = hit.blow;
  next.blow.ignored = 0;
  next.head_multiplier = hit.head_multiplier;
  next.skill_bonus = hit.skill_bonus;
  next.follow_up = worth;
  next.damage = bullets::damage_to(*target, next, worth);
}

}  // namespace follow_ups
