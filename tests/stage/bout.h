// A fight without a window: the first wave has begun, and whoever tests it decides who comes and how time passes.
#pragma once
#include "game/fight/aiming.h"
#include "game/fight/battle.h"
#include "game/fight/battle_setup.h"
#include "game/fight/fight.h"
#include "game/fight/hero_stats.h"
#include "game/fight/kills.h"
#include "game/fight/spectacle.h"
#include "game/fight/waves.h"
#include "game/hub/game.h"
#include "game/rules/player_profile.h"

struct Bout {
  static constexpr double STEP = 1.0 / 30;

  const Own<Game> game = make<Game>();
  Fight& fight = game->fight;
  Spectacle seen;

  explicit Bout(const char* hero = "jane", const char* stage = "stage_01", bool watched = false, bool hunt = false, const char* card = "") {
    game->hero_id = hero;
    if (*card) game->profile->state.set("cards", hero, dict_of(card, 1));
    game->kind.stage_id = stage;
    game->kind.boss_mode = hunt;
    battle_setup::prepare(*game);
    if (watched) fight.spectacle = &seen;
    game->rng.seed(7);
    game->art_rng.seed(7);
    waves::begin(*game);
  }
  void hold() {                 // whatever strikes the bunker
    game->stat_ledger.add_flat("wall", Stat::DAMAGE_REDUCE, 1);
    hero_stats::rebuild(*game);
  }
  void play(double seconds) {
    for (double until = game->run.elapsed + seconds; battle::on(*game) && game->run.elapsed < until;) battle::step(*game, STEP);
  }
  void nobody_comes() { fight.population.wanted = fight.population.for_each_wave = 0; }
  // Somebody who stands where they are put, and nobody else comes.
  Enemy& alone(Vec2 at, double hp = 1e6, const waves::Request& request = {}) {
    nobody_comes();
    Enemy& enemy = waves::spawn(*game, request);
    enemy.at = at;
    enemy.stop_x = at.x;
    enemy.attack_clock = 1e9;
    enemy.hp = enemy.max_hp = hp;
    return enemy;
  }
  void fell(Enemy& enemy) {
    enemy.hp = 0;
    kills::settle(*game, enemy);
  }
  void fix(Stat stat, double value) {  // until something else changes the stats
    game->stat_ledger.set_source("test_" + name_of(stat), {{stat, Modifier::SET, value}});
    hero_stats::rebuild(*game);
  }
};
