#include "game/run/run_life.h"
#include "base/clocks.h"
#include "engine/canvas/spare_memory.h"
#include "game/fight/battle_setup.h"
#include "game/fight/damage_test.h"
#include "game/fight/fight.h"
#include "game/fight/gains/field_cards.h"
#include "game/fight/waves.h"
#include "game/hub/game.h"
#include "game/online/server_run.h"
#include "game/online/server_words.h"
#include "game/rules/farm_rules.h"
#include "game/rules/player_profile.h"
#include "game/rules/progression_rules.h"
#include "game/run/damage_score.h"
#include "game/run/endless_gains.h"
#include "game/run/entry.h"
#include "game/run/last_moment.h"
#include "game/run/pace.h"
#include "game/run/raid_journey.h"
#include "game/run/run_log.h"
#include "game/run/run_summary.h"
#include "game/run/save_errors.h"
#include "game/run/settlement.h"
#include "game/run/stage_loading.h"
#include "game/run/unfinished_run.h"
#include "game/sound/game_audio.h"
#include "game/start/web_extra.h"

namespace run_life {
namespace {

std::string new_run_id(Random& random) { return std::to_string(clocks::running_us()) + "-" + std::to_string(random.whole(0, 999'999'999)); }

// {run_id, pace, foods}, or {error}. Food is eaten last: whatever breaks off before leaves it.
Value begin_here(Game& game, bool earns) {
  if (earns && !unfinished_run::settle(game)) return dict_of("error", save_errors::words(game.profile->error).shown());
  const Value eaten = earns ? farm_rules::consume(*game.profile) : dict_of("ok", true, "foods", Value::list());
  const std::string& unsaved = game.profile->error;
  if (!eaten["ok"].flag()) return dict_of("error", unsaved.empty() ? "Not enough selected food" : save_errors::words(unsaved).shown());
  return dict_of("run_id", new_run_id(game.rng), "pace", 1, "foods", eaten["foods"]);
}

TaskOf<Value> begin(Game& game, bool earns) {
  if (!earns || !game.profile->online) co_return begin_here(game, earns);
  Value begun = co_await server_run::begin(game);
  co_return begun;
}

}  // namespace

Task deploy(Game& game) {
  if (game.phase != Phase::SELECT || game.run.deploying) co_return;
  const bool earns = game.kind.reward_eligible;
  if (earns && !entry::allowed(game)) co_return;
  game.run.deploying = true;
  const bool there = co_await stage_loading::before_deploy(game);
  if (!there) {
    game.run.deploying = false;
    co_return;
  }

  game.close_modal();
  Value begun = co_await begin(game, earns);
  if (begun.has("error")) {
    game.run.deploying = false;
    entry::notice(game, server_words::why(begun));
    co_return;
  }
  take_wall(game, begun);
}

void take_wall(Game& game, const Value& begun) {
  const double speed = game.run.speed;                  // developers choose it before the fight
  battle_setup::prepare(game, begun["foods"]);
  game.run.speed = speed;
  game.profile->loadout_locked = true;
  game.run.run_id = begun["run_id"].text();
  game.run.pace = int(begun["pace"].whole(1));
  game.run.cleared_before = int(game.profile->state["cleared"][game.kind.stage_id].whole());
  const std::string music = "stage" + std::to_string(progression_rules::sector_number(game.kind.stage_id));
  if (game.sfx) game.sfx->play_music(music);
  web_extra::soon({"music_" + music});                  // the fight has not waited for it
  unfinished_run::note(game);  // while there is room: a full disk still takes how it ends
  spare_memory::forget_pages();
  waves::begin(game);
}

void finish(Game& game, bool won) {
  if (!is_under_way(game.phase)) return;
  if (game.fight.raid.on()) return raid_journey::finish(game, !won);
  damage_test::leave(game);
  field_cards::hide_draw(game);                         // nobody can choose any more
  if (game.run.endless) endless_gains::claim(game);  // all that came in stands in the summary
  run_log::record(game, won || game.run.mission_cleared || game.run.endless);
  game.phase = won || game.run.mission_cleared || game.run.endless ? Phase::WON : Phase::LOST;
  game.profile->loadout_locked = false;
  last_moment::begin(game);
  run_summary::open_when_settled(game);
}

void follow(Game& game) {
  Tidings& tidings = game.fight.tidings;
  tidings.wave_begun.connect([&game] { pace::apply_chosen(game); });
  tidings.wave_beaten.connect([&game] { unfinished_run::note(game); });
  tidings.test_begun.connect([&game] { damage_score::begin(game); });
  tidings.test_over.connect([&game] { damage_score::end(game); });
  tidings.looted.connect([&game](const Enemy& fallen, const std::string& card) { endless_gains::take(game, fallen, card); });
  tidings.ended.connect([&game](bool won) { finish(game, won); });
}

bool reset(Game& game) {
  if (!settlement::settle_progress(game)) return false;
  if (game.modal) game.close_modal();
  game.profile->loadout_locked = false;
  game.phase = Phase::SELECT;
  damage_score::close_arena(game);
  battle_setup::clear(game);
  return true;
}

}  // namespace run_life
