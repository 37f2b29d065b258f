// Everything on the battlefield: its nodes, and the lists that every step of the fight walks.
#pragma once
#include <memory>
#include <string>
#include <vector>
#include "base/object.h"
#include "engine/canvas/picture.h"
#include "engine/tree/item.h"

class Bullet;
class Enemy;
struct HitText;
struct HostileShot;

struct DelayedVolley { double left; Handle<Enemy> target; };

struct BattleScene {
  // ---- nodes, from the back to the front ----
  Item* world = nullptr;
  Item* scenery = nullptr;
  std::string scenery_file;
  Item* enemy_layer = nullptr;
  Item* bullet_layer = nullptr;
  Item* effect_layer = nullptr;
  Item* hero_socket = nullptr;
  Item* hero = nullptr;
  Item* parapet = nullptr;
  Picture hero_texture, boss_texture;
  std::vector<Picture> enemy_textures, enemy_walk_sheets;

  // ---- who takes part ----
  std::vector<Handle<Enemy>> enemies;       // in the order in which they came
  std::vector<std::shared_ptr<Bullet>> bullets;
  std::vector<std::shared_ptr<HostileShot>> hostile_shots;
  std::vector<std::shared_ptr<HitText>> effects;
  std::vector<std::shared_ptr<HitText>> poison_effects;
  double poison_effect_clock = 0;
  std::vector<DelayedVolley> delayed_volleys;
  Value boundary_cache;                     // the wall's outline as it was painted last
};
