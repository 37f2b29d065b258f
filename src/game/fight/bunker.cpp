#include "game/fight/bunker.h"
#include <algorithm>
#include "base/format.h"
#include "game/fight/fight.h"
#include "game/fight/marks.h"
#include "game/hub/game.h"
#include "game/rules/combat_rules.h"

namespace bunker {
namespace {

constexpr Vec2 BESIDE{-104, -8};
constexpr double HEAVY = 0.06;  // share of all health that one blow takes
constexpr Color LOSS = rgb(0xff8f82), EVADED = rgb(0xb9e6ed), SHIELDED = rgb(0x9fd4ff);

void remember(Fight& fight, std::string_view monster, double lost) {
  const auto known = std::find_if(fight.struck.begin(), fight.struck.end(), [monster](const Struck& one) { return one.monster == monster; });
  if (known != fight.struck.end()) known->health += lost;
  else fight.struck.push_back({std::string(monster), lost});
}

}  // namespace

void say(Game& game, std::string_view words, Color color, bool loud) { show::words(game, game.fight.ground.hit_point + BESIDE, words, color, loud); }

bool fallen(const Game& game) { return is_over(game.phase) && game.run.hp <= 0; }

void recover(Game& game, double seconds) {
  const double most = game.stats[Stat::MAX_HP], share = game.stats[Stat::REGEN_MAX_HP] + game.fight.talents.recovery;
  const double each_second = game.stats[Stat::HP_REGEN] + most * share;
  game.run.hp = std::min(most, game.run.hp + each_second * seconds);
}

void strike(Game& game, double attack, bool magical, std::string_view monster) {
  if (game.fight.test.on()) return;
  for (const Deployed& one : game.fight.deployed) if (one.kind->guards) return;
  const Stats& stats = game.stats;
  const double held = combat_rules::incoming(attack, stats, magical, game.fight.ground.defense_k);
  if (held <= 0) return;
  if (stats[Stat::EVASION] > 0 && game.rng.chance(stats[Stat::EVASION])) return say(game, "EVADE", EVADED);
  double blow = held * combat_rules::spread(game.rng) * (1 - stats[Stat::DAMAGE_REDUCE]);
  if (stats[Stat::INCOMING_HIT_CAP] > 0) blow = std::min(blow, stats[Stat::MAX_HP] * stats[Stat::INCOMING_HIT_CAP]);
  blow = talents::absorb(game, blow);
  if (blow <= 0) return say(game, "SHIELD", SHIELDED);
  const double lost = std::min(game.run.hp, blow);
  game.run.damage_taken += lost;
  remember(game.fight, monster, lost);
  game.run.hp -= lost;
  const bool heavy = lost >= stats[Stat::MAX_HP] * HEAVY;
  if (game.fight.spectacle) say(game, "-" + format::grouped(std::max(1.0, lost)), LOSS, heavy);  // no hit reads "-0"
  if (heavy) marks::crack(game);
  talents::wounded(game);
  if (game.run.hp > 0) return;
  marks::breach(game);
  game.fight.tidings.ended.emit(false);
}

}  // namespace bunker
