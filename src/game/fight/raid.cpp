#include "game/fight/raid.h"
#include <limits>
#include "game/fight/fight.h"
#include "game/fight/waves.h"
#include "game/fight/world_boss.h"
#include "game/hub/game.h"

namespace raid {
namespace {

constexpr double HEALTH = 2e20;
constexpr double LEAST_ATTACK = 10, ATTACK = 0.04;      // of the hero's health
constexpr double BETWEEN_ATTACKS = 3, FIRST_ATTACK = 2.5;
constexpr Vec2 STANDS{690, 550};

void bring_boss(Game& game) {
  Raid& raid = game.fight.raid;
  Enemy& boss = waves::spawn(game, {.boss = true});
  boss.raid_boss = true;
  boss.hp = boss.max_hp = HEALTH;
  boss.defense = 0;
  boss.attack = std::max(LEAST_ATTACK, ATTACK * game.stats[Stat::MAX_HP]);
  boss.attack_interval = BETWEEN_ATTACKS;
  boss.attack_clock = FIRST_ATTACK;
  boss.ranged = true;
  boss.at = STANDS;
  boss.stop_x = STANDS.x;
  world_boss::dress(game, boss, raid.sheet, BOSS_HEIGHT);
  raid.boss = boss;
  raid.stage = Raid::FIGHT;
  raid.left = SECONDS;
  game.run.damage_dealt = 0;                            // shots at nothing don't count
}

void measure(Game& game) {
  Raid& raid = game.fight.raid;
  raid.score = game.run.damage_dealt;
  if (Enemy* boss = raid.boss.get()) boss->hp = boss->max_hp;
}

}  // namespace

void choose(Game& game, const std::string& kind) { game.fight.raid = {.kind = kind}; }

bool chosen(const Game& game) { return !game.fight.raid.kind.empty() && !game.kind.reward_eligible; }

double fought(const Raid& raid) { return raid.stage == Raid::FIGHT || raid.stage == Raid::OVER ? SECONDS - raid.left : 0; }

double longest_step(const Game& game) {
  const Raid& raid = game.fight.raid;
  return raid.stage == Raid::FIGHT ? raid.left : std::numeric_limits<double>::infinity();
}

void advance(Game& game, double seconds) {
  Raid& raid = game.fight.raid;
  if (!raid.on()) return;
  raid.left = std::max(0.0, raid.left - seconds);
  if (raid.stage == Raid::FIGHT) measure(game);
  if (raid.left > 0) return;
  if (raid.stage == Raid::INTRO) bring_boss(game);
  else game.fight.tidings.ended.emit(true);
}

Value result_of(const Raid& raid, bool defeated) {
  return dict_of("run_id", raid.run_id, "damage", raid.score, "elapsed", fought(raid), "defeated", defeated);
}

void end(Game& game, bool defeated) {
  Raid& raid = game.fight.raid;
  raid.score = raid.stage == Raid::FIGHT ? game.run.damage_dealt : 0;
  raid.result = result_of(raid, defeated);
  raid.stage = Raid::OVER;
  game.phase = defeated ? Phase::LOST : Phase::WON;
  if (Enemy* boss = raid.boss.get()) world_boss::leave(game, *boss);
}

}  // namespace raid
