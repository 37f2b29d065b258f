#include "game/fight/victors.h"
#include <cmath>
#include "game/fight/fight.h"
#include "game/hub/game.h"

namespace {

constexpr double HURRY = 2.4;                        // times their pace
constexpr double LEAP = 17, LEAPS = 6.5;             // pixels, and how fast
constexpr double CALMS = 0.25;                       // seconds in which a thrown one lands

Enemy one_of_them(const Enemy& enemy) {
  Enemy copy = enemy;
  copy.spawned_at = -10;                             // no gate stands behind it any more
  copy.stun_left = copy.spawn_left = copy.action_left = 0;
  copy.flash = copy.lean = 0;
  return copy;
}

void run(Enemy& one, double seconds) {
  if (one.clip != Move::WALK) one.play(Move::WALK);
  one.clip_age += seconds * HURRY;
  one.at.x = std::max(float(one.stop_x), one.at.x - float(one.speed * HURRY * seconds));
  one.lift = std::max(0.0f, one.lift - float(one.lift * seconds / CALMS));
}

// Each in a time of its own. Bosses are too heavy to leap.
void rejoice(Enemy& one, double seconds) {
  one.clip_age += seconds;
  one.action_left -= seconds;
  const bool leaps = !one.boss && one.serial % 3 != 0;
  if (leaps) one.lift = float(LEAP * std::abs(std::sin(LEAPS * one.age + one.serial)));
  if (one.action_left > 0) return;
  one.play(leaps && one.breed->has(Move::IDLE) ? Move::IDLE : Move::ATTACK);
  one.action_left = one.breed->length(one.clip);
}

}  // namespace

void Victors::advance(const Game& game, bool won_by_them, double seconds) {
  if (!won_by_them) return all_.clear();
  if (all_.empty()) for (const Enemy& enemy : game.fight.enemies) if (enemy.hp > 0) all_.push_back(one_of_them(enemy));
  for (Enemy& one : all_) {
    one.age += seconds;
    if (one.walks()) run(one, seconds);
    else rejoice(one, seconds);
  }
}
