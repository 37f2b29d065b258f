// One shot of the hero. It homes on its target, or flies straight and hits whoever stands on its line. Who fires it fills it in;
// from then on only its flight and the hero's own craft change it.
#pragma once
#include <vector>
#include "game/fight/blow.h"
#include "game/fight/enemies.h"

struct BulletLook;

struct Bullet : Comer {
  Vec2 at, direction{1, 0};
  Vec2 line{1, 0};              // its first direction, which follow-up shots keep
  double speed = 1050;
  double age = 0;
  double flown = 0, reach = 1e9;             // pixels, and how many it may

  // ---- whom it hits ----
  Ref<Enemy> target;            // of a straight one: the last it hit
  bool straight = false;
  bool stops = true;            // a straight one, at its first hit
  bool lost = false;            // its target fell: it flies on, fading, and harms nobody
  static constexpr double FADES = 140;       // pixels until a lost one is gone
  bool at_head = false;
  int most_hits = 0;            // 0: any number
  std::vector<uint32_t> struck; // serials of those it has hit

  // ---- how hard ----
  Blow blow;
  double damage = 0;            // of the hit at hand, before the fight's own factors
  double head_multiplier = 1;
  double skill_bonus = 1;

  // ---- what a hit leads to ----
  bool procs = true;            // the hero's passives act on it
  bool echo = false, ar_pro = false;
  bool marked = false;          // by the hero's craft, when it was fired, for when it hits
  int pierced = 0;
  double keeps = 0, keeps_least = 0;         // share of its damage from enemy to enemy
  int bounces = 0, bounced = 0;              // ricochets it may still do, and has done
  double bounce_damage = 0.3;
  double follow_up = 1;

  Vec2 hit_at;
  Vec2 beside;                  // of its place it is seen, as its target is (Enemy::aside)
  const BulletLook* look = nullptr;
};

namespace bullets {

void advance(Game& game, double seconds);                // all of them, with what they hit

// What a hit does, from the bullet's own strength and before the fight's own factors.
double damage_to(const Enemy& enemy, const Bullet& bullet, double share = 1);

}  // namespace bullets
