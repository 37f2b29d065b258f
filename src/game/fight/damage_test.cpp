#include "game/fight/damage_test.h"
#include <limits>
#include "game/fight/fight.h"
#include "game/fight/gains/field_cards.h"
#include "game/fight/gains/perks.h"
#include "game/fight/waves.h"
#include "game/fight/world_boss.h"
#include "game/hub/game.h"

namespace damage_test {
namespace {

constexpr double BOSS_HEIGHT = 300, BOSS_HEALTH = 1e20;
constexpr double BEFORE_HERO = 260, OF_REACH = 0.7, FEET = 430;  // where the boss stands
constexpr double LEAST_STAY = 0.1, LEAST_WAY_OUT = 0.3;

void go_to(DamageTest& test, DamageTest::Stage stage, double seconds) {
  test.stage = stage;
  test.left = seconds;
}

// Turrets and flowers stand on for the boss, and what works on the hero goes on.
bool stays(const DeployedKind& kind) { return kind.solid || kind.modifiers || kind.guards || kind.aura; }

// Whoever is left falls, and gives nothing.
void clear_field(Game& game) {
  Fight& fight = game.fight;
  for (Enemy& enemy : fight.enemies) {
    fight.enemies.remove(enemy);
    show::fall(game, enemy);
  }
  challenges::cancel_wood(game);
  fight.bullets.clear();
  fight.volleys.clear();
  fight.hostile_shots.clear();
  for (Deployed& one : fight.deployed) if (!stays(*one.kind)) fight.deployed.remove(one);
  fight.afflictions.clear();
  show::end_skills(game);
}

void bring_boss(Game& game) {
  Enemy& boss = waves::spawn(game, {.boss = true});
  world_boss::dress(game, boss, BOSS, BOSS_HEIGHT);
  boss.test_boss = true;
  boss.ranged = false;
  boss.defense = boss.attack = boss.speed = boss.card_bonus = 0;
  boss.hp = boss.max_hp = BOSS_HEALTH;
  const double reach = std::min(BEFORE_HERO, OF_REACH * game.stats[Stat::ATTACK_RANGE]);
  boss.at = Vec2(game.fight.hero.muzzle.x + reach + boss.breed->size.x / 4 - boss.body.x, FEET);
  boss.stop_x = boss.at.x;
  game.fight.test.boss = boss;
  go_to(game.fight.test, DamageTest::ARRIVAL, std::max(LEAST_STAY, boss.spawn_left));
}

void begin_trial(Game& game) {
  game.fight.test.before = game.run.damage_dealt;
  game.fight.weapon.cooldowns = {};
  go_to(game.fight.test, DamageTest::TRIAL, SECONDS);
}

void measure(Game& game) {
  DamageTest& test = game.fight.test;
  test.score = std::max(0.0, game.run.damage_dealt - test.before);
  if (Enemy* boss = test.boss.get()) boss->hp = boss->max_hp;
}

void send_away(Game& game) {
  Enemy* boss = game.fight.test.boss.get();
  go_to(game.fight.test, DamageTest::DEPARTURE, std::max(LEAST_WAY_OUT, boss ? world_boss::leave(game, *boss) : 0));
}

void end(Game& game) {
  DamageTest& test = game.fight.test;
  test.stage = DamageTest::NONE;
  test.completed = true;
  if (Enemy* boss = test.boss.get()) game.fight.enemies.remove(*boss);
  game.fight.tidings.test_over.emit();
}

// The test's damage is a score of its own, and no part of the run's.
void finish(Game& game) {
  game.run.damage_dealt = game.fight.test.before;
  game.fight.test.measured = true;
  end(game);
  game.fight.tidings.ended.emit(true);
}

}  // namespace

bool begin(Game& game) {
  DamageTest& test = game.fight.test;
  if (test.on()) return true;
  if (test.completed || game.kind.boss_mode || game.run.endless) return false;
  go_to(test, DamageTest::REST, REST_SECONDS);
  game.run.speed = 1;
  clear_field(game);
  field_cards::hide_draw(game);  // what is left open would lie over the countdown and the boss
  perks::close(game);
  game.fight.tidings.test_begun.emit();
  return true;
}

double longest_step(const Game& game) {
  return game.fight.test.stage == DamageTest::TRIAL ? game.fight.test.left : std::numeric_limits<double>::infinity();
}

void advance(Game& game, double seconds) {
  DamageTest& test = game.fight.test;
  if (!test.on()) return;
  test.left = std::max(0.0, test.left - seconds);
  if (test.stage == DamageTest::TRIAL) measure(game);
  if (test.left > 0) return;
  switch (test.stage) {
    case DamageTest::REST: return bring_boss(game);
    case DamageTest::ARRIVAL: return begin_trial(game);
    case DamageTest::TRIAL: return send_away(game);
    default: return finish(game);
  }
}

void leave(Game& game) {
  if (!game.fight.test.on()) return;
  game.fight.test.score = 0;
  end(game);
}

}  // namespace damage_test
