#include "game/fight/follow_ups.h"
#include <algorithm>
#include "game/fight/fight.h"
#include "game/hub/game.h"

namespace follow_ups {
namespace {

constexpr float BESIDE = 48;    // pixels from the line

Enemy* next_behind(const Game& game, const Bullet& hit) {
  Enemy* next = nullptr;
  float nearest = 0;
  for (Enemy& enemy : game.fight.enemies) {
    const Vec2 way = aim(enemy) - hit.hit_at;
    const float along = way.dot(hit.line);
    if (enemy.hp <= 0 || along <= 0 || std::abs(way.cross(hit.line)) > BESIDE || (next && along >= nearest)) continue;
    if (std::find(hit.struck.begin(), hit.struck.end(), enemy.serial) != hit.struck.end()) continue;
    next = &enemy;
    nearest = along;
  }
  return next;
}

}  // namespace

void send(Game& game, const Bullet& hit) {
  const std::vector<double>& factors = game.fight.hero.follow_ups;
  if (!hit.ar_pro || hit.straight || size_t(hit.pierced) >= factors.size()) return;
  Enemy* target = next_behind(game, hit);
  if (!target) return;
  Bullet& next = game.fight.bullets.add();
  next.at = hit.hit_at;
  next.direction = next.line = hit.line;
  next.speed = hit.speed;
  next.reach = std::max(0.0, hit.reach - hit.flown);
  next.target = *target;
  next.struck = hit.struck;
  next.struck.push_back(target->serial);
  next.at_head = hit.at_head;
  next.ar_pro = true;
  next.pierced = hit.pierced + 1;
  next.look = hit.look;

  // As strong as the first shot, but for what it ignored of the defence.
  next.blow = hit.blow;
  next.blow.ignored = 0;
  next.head_multiplier = hit.head_multiplier;
  next.skill_bonus = hit.skill_bonus;
  next.follow_up = hit.skill_bonus * factors[size_t(hit.pierced)];
  next.damage = bullets::damage_to(*target, next, next.follow_up);
}

}  // namespace follow_ups
