#include "game/online/server_run.h"
#include "base/files.h"
#include "base/journal.h"
#include "base/json.h"
#include "base/module_state.h"
#include "game/fight/fight.h"
#include "game/fight/gains/run_gains.h"
#include "game/goods/reward_popup.h"
#include "game/hub/game.h"
#include "game/look/question.h"
#include "game/online/growing_pause.h"
#include "game/online/online_client.h"
#include "game/online/server_words.h"
#include "game/online/transactions.h"
#include "game/rules/player_profile.h"
#include "game/rules/refusals.h"
#include "game/run/player_file.h"
#include "game/run/save_errors.h"

namespace server_run {
namespace {

constexpr double FASTEST = 2;
constexpr const char* STILL_OPEN = "Finish or abandon the active run first";

// ---- the report ----

Value whole_report(const Game& game, bool won) {
  const RunState& run = game.run;
  Value boss_times = Value::list(), charges = Value::dict();
  for (double seconds : run.boss_times) boss_times.push(seconds);
  for (const Challenge& challenge : game.fight.challenges.all) charges.set(challenge.id, challenge.charges);
  Value report = dict_of("run_id", run.run_id, "won", won, "elapsed", run.elapsed, "kills", run.kills, "damage_taken", run.damage_taken,
                 "damage_dealt", run.damage_dealt, "starting_hp", run.starting_hp, "boss_times", boss_times,
                 "events", run_report::folded_events(run.run_id, run.pending_progress), "challenges", charges,
                 "speed", int64_t(run.speed_peak), "hunt_damage", run.hunt_damage);
  for (const auto& [key, value] : run_gains::report(game).entries()) report.set(key, value);
  return report;
}

Value question_for(const Value& report) {
  return dict_of("op", "run_finish", "args", list_of(report), "request_id", "finish_" + report["run_id"].text());
}

// ---- reports that are not answered yet, by player ----

ModuleState<Value> refused_by_disk;  // all of them, until it takes them; else none

std::string file() { return files::user("run_reports.json"); }
Value kept() { return refused_by_disk->is_none() ? json::read_object(files::read_patiently(file()).value_or("")) : *refused_by_disk; }

void write(const Value& all) {
  const int error = all.empty() ? files::remove(file()) : files::save(file(), json::write(all));
  *refused_by_disk = error ? all : Value();
  if (error && !all.empty()) journal::warn("The run's report could not be kept on the disk: it is lost if the game ends now");
}

void keep(const std::string& player, const Value& question) {
  Value all = kept();
  if (all[player] == question && refused_by_disk->is_none()) return;
  spare_unread(file());
  all.set(player, question);
  write(all);
}

// An answer can be so late that the next run waits there by now.
void forget(const std::string& player, const Value& question) {
  Value all = kept();
  if (all[player]["request_id"] == question["request_id"] && all.erase(player)) write(all);
}

TaskOf<Value> send(OnlineClient& client, Value question) {
  const std::string player = client.player_id;
  while (client.transactions().busy()) co_await next_frame();  // what the player has just pressed comes first
  Value reply = co_await client.transactions().ask(question);
  const bool refused = for_good(reply);
  if (refused || !reply.has("error")) forget(player, question);
  if (refused) client.run_id.clear();
  if (reply.has("error")) {
    reply.set("final", refused);
    co_return reply;
  }
  client.take(reply);
  co_return reply["result"];
}

// What this player's last run still has to report. Answers as report() does; nothing when all is told.
TaskOf<Value> report_kept(Game& game) {
  OnlineClient& client = *game.online_client;
  const Value question = kept()[client.player_id];
  if (question.empty()) co_return Value();
  keep(client.player_id, question);                    // the disk may have room by now
  const Value before = reward_popup::snapshot(game);
  Value result = co_await send(client, question);
  const auto gained = reward_receipt::delta(before, game.profile->state);
  if (!gained.empty() && !reward_popup::gacha_busy(game)) reward_popup::show(game, gained);
  co_return result;
}

// Another run, or none, takes the place of one that is not reported: that one is told of first, or whoever was asked to wait would
// lose what it has brought. Where the server itself is at a loss, not only busy or away for a moment, it must not stop the player.
TaskOf<Value> tell_of_last(Game& game) {
  constexpr int64_t AT_A_LOSS = 500;
  Value last = co_await report_kept(game);
  const bool waits = last.has("error") && !last["final"].flag() && last["http_status"].whole() != AT_A_LOSS;
  co_return waits ? last : Value();
}

// The program may have ended in the middle of a run. Nobody can finish that one any more, so it must not stop the next; but one
// whose report is still to come may be paid yet.
TaskOf<Value> start(OnlineClient& client, Value stage) {
  Value reply = co_await client.post("/run/start", stage);
  if (reply["error"].text() != STILL_OPEN || kept().has(client.player_id)) co_return reply;
  Value gone = co_await client.post("/run/abandon");
  if (gone.has("error")) co_return reply;
  reply = co_await client.post("/run/start", stage);
  co_return reply;
}

}  // namespace

bool for_good(const Value& reply) { return server_words::refuses(reply) && reply["error"].text() != refusals::PROFILE_CHANGED; }

TaskOf<Value> begin(Game& game) {
  OnlineClient& client = *game.online_client;
  while (client.transactions().serves_quick_hand()) co_await next_frame();  // within a run nothing is upgraded
  OnlineClient::Turn turn(client);
  Value last = co_await tell_of_last(game);
  if (last.has("error")) co_return last;
  const Value stage = dict_of("stage", game.kind.stage_id, "floor", game.kind.difficulty_floor, "boss", game.kind.boss_mode);
  Value answer = co_await start(client, stage);
  const Value reply = OnlineClient::with("run_id", Value::TEXT, answer);
  if (reply.has("error")) co_return reply;
  client.take(reply);
  client.run_id = reply["run_id"].text();
  const int64_t pace = std::clamp<int64_t>(reply["pace"].whole(1), 1, int64_t(FASTEST));
  co_return dict_of("run_id", reply["run_id"], "pace", pace, "foods", reply["foods"].is_list() ? reply["foods"] : Value::list());
}

TaskOf<Value> give_up(Game& game) {
  OnlineClient& client = *game.online_client;
  OnlineClient::Turn turn(client);
  Value last = co_await tell_of_last(game);
  if (last.has("error")) co_return last;
  Value reply = co_await client.post("/run/abandon");
  // A lost answer may have been a yes, and nobody is to fight on for a run that is never paid. The next start settles the rest.
  const bool may_have_heard = !reply.has("http_status") && reply["error"].text() != refusals::NO_CONNECTION;
  if (may_have_heard) reply.erase("error");
  if (!reply.has("error")) client.run_id.clear();
  co_return reply;
}

TaskOf<Value> report(Game& game, bool won) {
  OnlineClient& client = *game.online_client;
  keep_report(game, won);
  const Value question = game.run.report;
  Value result = co_await send(client, question);
  co_return result;
}

void keep_report(Game& game, bool won) {
  if (game.run.report.is_none()) game.run.report = question_for(whole_report(game, won));
  keep(game.online_client->player_id, game.run.report);
}

Task report_last(Game& game) {
  Value result = co_await report_kept(game);
  for (GrowingPause pause; result.has("error") && !result["final"].flag();) {
    co_await seconds(pause.next(result));
    while (!game.base_menu) co_await next_frame();  // on the way to a stage it is asked for anyway
    if (!game.online_client->connected()) co_return;
    result = co_await report_kept(game);
  }
  if (!result["final"].flag() || game.modal) co_return;
  notice(game, both("LAST RUN", "รอบล่าสุด"), fill(both("Not saved: %s", "ยังไม่ได้บันทึก: %s"), save_errors::words(result["error"].text())));
}

}  // namespace server_run
