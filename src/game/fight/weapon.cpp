#include "game/fight/weapon.h"
#include <algorithm>

void Weapon::reset(const Stats& stats, bool infinite) {
  *this = {};
  unlimited = infinite;
  ammo = capacity = std::max(1, int(stats[Stat::MAGAZINE_SIZE]));
  reload_seconds = stats[Stat::RELOAD_SECONDS];
}

void Weapon::advance(double seconds, double cooldown_seconds) {
  free_fire_left = std::max(0.0, free_fire_left - seconds);
  for (double& cooldown : cooldowns) cooldown = std::max(0.0, cooldown - cooldown_seconds);
  if (reload_left <= 0) return;
  reload_left = std::max(0.0, reload_left - seconds);
  if (reload_left <= 0) ammo = capacity;
}

// A reload that runs keeps its progress.
void Weapon::fit(const Stats& stats) {
  capacity = std::max(1, int(stats[Stat::MAGAZINE_SIZE]));
  ammo = std::min(ammo, capacity);
  reload_left *= stats[Stat::RELOAD_SECONDS] / std::max(0.001, reload_seconds);
  reload_seconds = stats[Stat::RELOAD_SECONDS];
}

bool Weapon::reload() {
  if (unlimited || free_fire_left > 0 || reload_left > 0 || ammo == capacity) return false;
  reload_left = reload_seconds;
  return true;
}

bool Weapon::take_round() {
  if (unlimited || free_fire_left > 0) return true;
  if (reload_left > 0 || ammo <= 0) return false;
  if (--ammo == 0) reload();
  return true;
}

void Weapon::attack_done() {
  for (int* charge : {&sure_headshots, &buffed, &spread}) *charge = std::max(0, *charge - 1);
}
