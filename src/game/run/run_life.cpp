#include "game/run/run_life.h"
#include "base/clocks.h"
#include "game/fight/battle_setup.h"
#include "game/fight/waves.h"
#include "game/hub/game.h"
#include "game/rules/farm_rules.h"
#include "game/rules/player_profile.h"
#include "game/rules/progression_rules.h"
#include "game/run/entry.h"
#include "game/run/run_summary.h"
#include "game/run/settlement.h"
#include "game/run/stage_loading.h"
#include "game/sound/game_audio.h"

namespace run_life {
namespace {

std::string new_run_id(Random& random) { return std::to_string(clocks::running_us()) + "-" + std::to_string(random.whole(0, 999'999'999)); }

}  // namespace

Task deploy(Game& game) {
  if (game.phase != Phase::SELECT || game.run.deploying) co_return;
  const bool earns = game.kind.reward_eligible;
  if (earns && !entry::allowed(game)) co_return;
  game.run.deploying = true;
  game.close_modal();
  co_await stage_loading::before_deploy(game);

  // Food is eaten last: whatever breaks off before leaves it.
  Value foods = Value::list();
  if (earns) {
    const Value eaten = farm_rules::consume(*game.profile);
    if (!eaten["ok"].flag()) {
      game.run.deploying = false;
      entry::notice(game, "Not enough selected food");
      co_return;
    }
    foods = eaten["foods"];
  }
  battle_setup::prepare(game, foods);
  game.profile->loadout_locked = true;
  game.run.run_id = new_run_id(game.rng);
  if (game.sfx) game.sfx->play_music("stage" + std::to_string(progression_rules::sector_number(game.kind.stage_id)));
  waves::begin(game);
}

void finish(Game& game, bool won) {
  if (game.phase != Phase::WAVE && game.phase != Phase::BOSS) return;
  game.phase = won || game.run.mission_cleared || game.run.endless ? Phase::WON : Phase::LOST;
  game.profile->loadout_locked = false;
  settlement::settle_progress(game);
  if (game.in_tree()) run_summary::open(game);
}

bool reset(Game& game) {
  if (!settlement::settle_progress(game)) return false;
  if (game.modal) game.close_modal();
  game.profile->loadout_locked = false;
  game.phase = Phase::SELECT;
  battle_setup::clear(game);
  return true;
}

}  // namespace run_life
