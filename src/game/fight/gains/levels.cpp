#include "game/fight/gains/levels.h"
#include <cstdio>
#include "game/fight/fight.h"
#include "game/fight/gains/level_up.h"
#include "game/hub/game.h"
#include "game/rules/combat_rules.h"

namespace levels {
namespace {

constexpr double SHARE = 0.5;
constexpr Vec2 WORDS_AT{348, 215};
constexpr Color WORDS = rgb(0x91e7d3);

void rise(Game& game) {
  game.run.level++;
  char text[24];
  snprintf(text, sizeof text, "LEVEL %d", game.run.level);
  show::words(game, WORDS_AT, text, WORDS);
  show::sound(game, "levelup_run");
  level_up::reached(game, game.run.level);
}

}  // namespace

bool all_reached(const Game& game) { return game.run.level >= game.fight.max_level; }

int64_t counted(int64_t amount) { return int64_t(SHARE * double(amount)); }

// Parts of a point are kept for the next time.
void gain_xp(Game& game, int64_t amount) {
  RunState& run = game.run;
  const int most = game.fight.max_level;
  if (run.endless || all_reached(game)) return;
  run.xp_remainder += SHARE * double(std::max<int64_t>(0, amount)) * (1 + game.stats[Stat::XP_INCOME]);
  run.last_xp_gain = int64_t(run.xp_remainder);
  run.xp_remainder -= double(run.last_xp_gain);
  run.xp += run.last_xp_gain;
  while (run.level < most && run.xp >= combat_rules::xp_required(run.level, game.data)) {
    run.xp -= combat_rules::xp_required(run.level, game.data);
    rise(game);
  }
  if (run.level >= most) run.xp = 0;
}

}  // namespace levels
