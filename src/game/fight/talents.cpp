#include "game/fight/talents.h"
#include "base/format.h"
#include "game/fight/bunker.h"
#include "game/fight/fight.h"
#include "game/hub/game.h"
#include "game/rules/talent_rules.h"

namespace talents {
namespace {

constexpr int MOST_STACKS = 10, CRUSHES_EVERY = 10;
constexpr double VENGEANCE_SECONDS = 3, LOW_HEALTH = 0.3, MOST_SHIELDS = 3;
constexpr Color HEALED = rgb(0x7fe08a);

}  // namespace

Talents read(const Value& state) {
  const Value nodes = talent_rules::config()["nodes"];
  auto strength = [&](const char* id) { return nodes[id]["per_rank"].real() * talent_rules::rank(state, id); };
  auto learned = [&](const char* id) { return talent_rules::rank(state, id) > 0; };
  Talents all;
  all.steady_aim = strength("dex_3") * 0.01;
  all.crushing_blow = strength("str_10") * 0.01;
  all.vengeance = strength("str_7") * 0.01;
  all.second_wind = strength("str_3") * 0.01;
  all.quick_hands = strength("int_3");
  all.spell_shield = strength("int_6") * 0.01;
  if (learned("str_ultimate_left")) all.strength = 1.2;
  if (learned("str_ultimate_right")) all.recovery = 0.01;
  if (learned("int_ultimate_left")) all.waiting = 0.5;
  if (learned("int_ultimate_right")) all.encore = 0.25;
  return all;
}

double damage(const Game& game) {
  const Talents& own = game.fight.talents;
  return own.strength * (game.run.elapsed <= own.wounded_until ? 1 + own.vengeance : 1);
}

double hit(Game& game, const Enemy& enemy) {
  Talents& own = game.fight.talents;
  own.stacks = enemy.serial == own.target ? std::min(MOST_STACKS, own.stacks + 1) : 0;
  own.target = enemy.serial;
  const bool crushes = ++own.hits % CRUSHES_EVERY == 0;
  return (1 + own.stacks * own.steady_aim) * (crushes ? 1 + own.crushing_blow : 1);
}

double absorb(Game& game, double blow) {
  double& shield = game.fight.talents.shield;
  const double held = std::min(shield, blow);
  shield -= held;
  return blow - held;
}

void wounded(Game& game) {
  Talents& own = game.fight.talents;
  RunState& run = game.run;
  if (own.vengeance > 0) own.wounded_until = run.elapsed + VENGEANCE_SECONDS;
  const double most = game.stats[Stat::MAX_HP];
  if (own.second_wind <= 0 || run.hp <= 0 || run.hp >= most * LOW_HEALTH || own.revived_in == run.wave_index) return;
  own.revived_in = run.wave_index;
  const double healed = std::min(most - run.hp, most * own.second_wind);
  run.hp += healed;
  if (game.fight.spectacle) bunker::say(game, "+" + format::grouped(healed), HEALED);
}

void killed(Game& game) {
  for (double& cooldown : game.fight.weapon.cooldowns) cooldown = std::max(0.0, cooldown - game.fight.talents.quick_hands);
}

void cast(Game& game) {
  Talents& own = game.fight.talents;
  const double gained = game.stats[Stat::MAX_HP] * own.spell_shield;
  if (gained > 0) own.shield = std::min(own.shield + gained, gained * MOST_SHIELDS);
}

}  // namespace talents
