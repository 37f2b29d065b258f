#include "game/run/run_summary.h"
#include "base/clocks.h"
#include "base/format.h"
#include "game/goods/item_names.h"
#include "game/goods/reward_popup.h"
#include "game/hub/game.h"
#include "game/look/paper.h"
#include "game/look/warm_glass.h"
#include "game/run/journey.h"
#include "game/run/settlement.h"

namespace run_summary {
namespace {

void add_fact(Game& game, Node& facts, int row, Text caption, std::string value) {
  const float y = 20 + 42 * float(row);
  game.label(facts, std::move(caption), {24, y, 220, 34}, 19, Game::INK_MUTED).aligned(Across::LEFT);
  game.heading(facts, exact(std::move(value)), {244, y, 180, 34}, 21).aligned(Across::RIGHT);
}

void add_buttons(Game& game, Node& body, bool saved) {
  const Rect at{200, 386, 300, 56};
  if (!saved) {  // the only way on: nothing that was won is left behind
    warm_glass::gold_button(game.button(body, "Retry saving", at, [&game] { if (settlement::settle_progress(game)) open(game); }, 22));
    return;
  }
  warm_glass::gold_button(game.button(body, "Exit", at, [&game] { journey::show_base(game); }, 22));
}

}  // namespace

void open(Game& game) {
  const RunState& run = game.run;
  Panel& body = named("RunSummary", game.open_modal(game.phase == Phase::WON ? Text("VICTORY") : Text("DEFEAT"), 470, 700));
  Panel& facts = sheet(body, {32, 84, 448, 200});
  add_fact(game, facts, 0, "Time", format::fill("%d:%02d", int64_t(run.elapsed) / 60, int64_t(run.elapsed) % 60));
  add_fact(game, facts, 1, "Kills", format::grouped(run.kills));
  add_fact(game, facts, 2, "Damage", format::grouped(int64_t(run.damage_dealt)));
  add_fact(game, facts, 3, "Bosses", format::grouped(run.boss_kills));
  const Value& result = run.reward_result;
  const bool saved = !result.has("error");
  game.marks.set(reward_popup::LAST_SHOWN, clocks::running_ms());  // what came in stands here already
  if (saved) reward_tiles(game, body, {32, 296, 636, 80}, result);
  else game.label(body, exact(result["error"].text()), {32, 296, 636, 80}, 18, Game::INK_MUTED).wrap = true;
  add_buttons(game, body, saved);
}

}  // namespace run_summary
