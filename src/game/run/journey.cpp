#include "game/run/journey.h"
#include "engine/system/page.h"
#include "game/fight/battle.h"
#include "game/fight/battle_setup.h"
#include "game/fight/battlefield.h"
#include "game/fight/fight.h"
#include "game/fight/maps/battle_map.h"
#include "game/hub/authoring.h"
#include "game/hub/game.h"
#include "game/hub/places.h"
#include "game/hud/field_hud.h"
#include "game/lobby/camp.h"
#include "game/look/thai_wrap.h"
#include "game/look/warm_glass.h"
#include "game/online/server_run.h"
#include "game/online/server_words.h"
#include "game/rules/expedition_rules.h"
#include "game/rules/player_profile.h"
#include "game/run/endless_receipt.h"
#include "game/run/entry.h"
#include "game/run/raid_journey.h"
#include "game/run/run_life.h"
#include "game/run/settlement.h"
#include "game/run/stage_loading.h"
#include "game/run/unfinished_run.h"
#include "game/sound/game_audio.h"

namespace journey {
namespace {

void leave_field(Game& game) {
  for (const char* part : {"Battlefield", "FieldHud"}) if (Node* found = game.child(part)) found->remove();
}

void close_base(Game& game) {
  if (!game.base_menu) return;
  if (game.sfx) game.sfx->stop_music();  // the stage's own begins with the fight
  game.base_menu->remove();
  game.base_menu = nullptr;
}

// A browser may clear away what a page has saved, unless the player wants it kept. Some ask, in a box that covers a part of the game:
// here it is in nobody's way.
void ask_to_keep_saves(const Game& game) {
  Page* page = Page::current();
  if (page && game.profile->persistent && !game.profile->state["cleared"].empty()) page->run("TrelvoSaves.stay()");
}

// A server is told, and while it cannot be, the run goes on. Until it has answered the page stays open: the fight stands still.
TaskOf<bool> give_up(Game& game) {
  if (!battle::on(game)) co_return true;
  if (game.profile->online && game.kind.reward_eligible) {
    Value reply = co_await server_run::give_up(game);
    if (reply.has("error")) {
      entry::notice(game, server_words::why(reply));
      co_return false;
    }
  }
  unfinished_run::forget(game);  // as the dialog has said
  co_return true;
}

bool loses(const Game& game) { return battle::on(game) && !game.run.endless && !game.run.mission_cleared; }

Text what_leaving_means(const Game& game) {
  const RunState& run = game.run;
  if (game.fight.raid.on()) return both("Leave now? The fight ends here, and the damage you have dealt counts.", "ออกตอนนี้? การต่อสู้จะจบทันทีและนับดาเมจที่ทำไปแล้ว");
  if (run.endless) return "Leave Endless? The stage stays cleared and you keep its rewards and your monster cards.";
  if (run.mission_cleared) return "Leave now? The stage is already cleared and you keep its rewards.";
  return "Leave now? Unclaimed rewards and quest progress will be lost.";
}

// Leaving a mission that is won already ends it as won, which leads to its summary.
Task leave_run(Game& game) {
  if (battle::on(game) && (game.run.mission_cleared || game.run.endless)) {
    game.close_modal();
    run_life::finish(game, true);
    co_return;
  }
  bool left = co_await give_up(game);
  if (!left) co_return;
  game.close_modal();
  show_base(game);
}

}  // namespace

void say_what_leaving_means(Game& game, Panel& body) {
  Label& words = named("ReturnToBaseMessage", game.label(body, what_leaving_means(game), {28, 82, 424, 64}, 18));
  thai_wrap::balance(words);
  if (!loses(game) || game.fight.raid.on()) return;
  const Text kept = both("You keep all that you had before. This menu pauses the fight.", "ของที่มีอยู่ก่อนยังอยู่ครบ เปิดเมนูค้างไว้ก็พักการต่อสู้ได้");
  thai_wrap::fit(game.label(body, kept, {28, 132, 424, 24}, 15, Game::INK_MUTED).aligned(Across::CENTRE), 15, 12, 1);
}

void gild_answer(const Game& game, Button& leave, Button& stay) {
  warm_glass::gold_button(loses(game) ? stay : leave);
}

void confirm_base(Game& game) {
  Panel& body = named("ReturnToBaseDialog", game.open_modal("RETURN TO BASE?", 244, 480));
  say_what_leaving_means(game, body);
  Button& leave = game.button(body, "Confirm", {42, 169, 182, 46}, [&game] { return leave_run(game); });
  gild_answer(game, leave, game.button(body, "Cancel", {256, 169, 182, 46}, [&game] { places::open(game, "menu"); }));
}

void show_base(Game& game) {
  if (!settlement::settle_progress(game)) return;
  endless_receipt::close(game);
  raid_journey::leave(game);
  authoring::stop(game);
  run_life::reset(game);
  game.kind.reward_eligible = game.kind.boss_mode = false;
  leave_field(game);
  camp::open(game);
  endless_receipt::show_last(game);
  ask_to_keep_saves(game);
}

void open_field(Game& game) {
  close_base(game);
  leave_field(game);
  game.add<Battlefield>(game).put_at(0);
  game.add<FieldHud>(game).put_at(1);
}

Task prepare_stage(Game& game, std::string stage, int floor, bool as_boss) {
  if (game.stage_loading) return Task();
  return stage_loading::enter(game, std::move(stage), floor, as_boss);
}

// Everything is still there. Signed in, the server has to open the stage anew.
Task play_again(Game& game) {
  const RunKind kind = game.kind;
  if (game.profile->online) return prepare_stage(game, kind.stage_id, kind.difficulty_floor, kind.boss_mode);
  if (!run_life::reset(game)) return Task();
  places::open(game, "defenders");
  return Task();
}

// What was won already is the player's; the server may still be hearing of it. Where it could not be saved, the summary sees to that.
Task restart(Game& game) {
  while (game.run.reporting) co_await next_frame();
  const bool won = game.run.mission_cleared;
  if (won && settlement::owes(game)) {
    game.close_modal();
    run_life::finish(game, true);
    co_return;
  }
  bool left = won;
  if (!left) left = co_await give_up(game);
  if (!left) co_return;
  endless_receipt::close(game);
  run_life::reset(game);
}

std::optional<Text> start_stage(Game& game, const std::string& stage, int floor, bool as_boss) {
  const Text refused = "Could not prepare this stage.";
  if (!settlement::settle_progress(game)) return refused;
  const Value& state = game.profile->state;
  if (expedition_rules::full(state)) return Text("Stash full / list, fuse or salvage equipment before starting.");
  if (as_boss && !expedition_rules::boss_available(state, stage)) return refused;
  const Value& row = game.content["stages"][stage];
  if (!row["enabled"].flag() || !game.profile->floor_unlocked(stage, floor)) return refused;
  const std::string& map = row["map_id"].text();
  const Value profile = battle_map::published(map);
  if (profile.is_none() || !game.maps.has(map)) return refused;

  run_life::reset(game);
  game.kind = {stage, floor, as_boss, true};
  game.map_id = map;
  game.map_profile = profile;
  game.fight.raid = {};
  game.fight.other_map = {};
  battle_setup::clear(game);                            // now for this stage
  open_field(game);
  authoring::show_layout(game, profile["layout"]);
  places::open(game, "defenders");
  return std::nullopt;
}

}  // namespace journey
