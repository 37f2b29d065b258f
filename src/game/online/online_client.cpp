#include "game/online/online_client.h"
#include <cmath>
#include "base/clocks.h"
#include "base/edition.h"
#include "base/json.h"
#include "base/must.h"
#include "engine/net/http.h"
#include "game/fight/active_hero.h"
#include "game/goods/new_marks.h"
#include "game/hub/game.h"
#include "game/look/question.h"
#include "game/online/heartbeat.h"
#include "game/online/impatient_hand.h"
#include "game/online/please_wait.h"
#include "game/online/server_run.h"
#include "game/online/server_words.h"
#include "game/online/transactions.h"
#include "game/rules/game_clock.h"
#include "game/rules/guild_talents.h"
#include "game/rules/refusals.h"
#include "game/run/endless_receipt.h"
#include "game/run/journey.h"
#include "game/run/raid_report.h"

namespace {

Value failure(const char* reason) { return dict_of("error", reason); }

bool is_being_renewed(int status) { return status == 502 || status == 503 || status == 504 || status >= 520; }

// What a server does not say may stand there all the same, as nothing.
void drop_nothings(Value& answer) {
  const Value all = answer;
  for (const auto& [name, value] : all.entries()) if (value.is_none()) answer.erase(name);
  for (const char* part : {"result", "reply"}) {
    if (!all[part].is_dict()) continue;
    Value inner = all[part];
    drop_nothings(inner);
    answer.set(part, std::move(inner));
  }
}

// Every answer is an object, and whatever went wrong stands in its `error`.
Value understood(const http::Reply& reply) {
  if (reply.result == http::Reply::NOT_STARTED) return failure(refusals::NO_CONNECTION);
  if (reply.result == http::Reply::TIMED_OUT) return dict_of("error", refusals::CUT_OFF, server_words::SILENT, true);
  if (reply.result != http::Reply::DONE) return failure(refusals::CUT_OFF);
  Value answer = json::read(reply.body).value_or(Value());
  if (answer.kind() != Value::DICT) return failure(is_being_renewed(reply.status) ? refusals::RENEWED : refusals::NONSENSE);
  drop_nothings(answer);
  if (reply.status < 400) return answer;
  if (!answer.has("error")) answer = failure(refusals::UNEXPLAINED);
  answer.set("http_status", reply.status);
  return answer;
}

}  // namespace

OnlineClient::OnlineClient(Game& game) : game_(game), transactions_(make<Transactions>(*this, game)) {
  name = "OnlineClient";
  every(*this, heartbeat::SECONDS, [this] { heartbeat::beat(*this); });
}

OnlineClient::~OnlineClient() = default;

void OnlineClient::enter() { transactions_->hand().watch(); }
void OnlineClient::leave() {
  if (game_.profile->online != this) return;
  game_.profile->online = nullptr;
  game_clock::date_by_server(false);
}

// ---- requests ----

TaskOf<Value> OnlineClient::post(std::string path, Value payload) {
  must(!transactions_->in_run() || !transactions_->looks_back(), "an action asks rules or posts itself, never both: it runs again, and would post again");
  Value reply = co_await request("POST", path, json::write(payload));
  co_return reply;
}

TaskOf<Value> OnlineClient::get(std::string path) {
  Value reply = co_await request("GET", path, std::string());
  co_return reply;
}

Value OnlineClient::with(const char* part, Value::Kind kind, Value reply) {
  return reply.has("error") || reply[part].kind() == kind ? reply : failure(refusals::NONSENSE);
}

TaskOf<Value> OnlineClient::request(std::string method, std::string path, std::string body) {
  const std::string asked_as = token;
  http::Request request{.url = address.base + path, .method = method, .headers = {{"Content-Type", "application/json"}}, .body = body, .seconds = patience};
  if (!token.empty()) request.headers.emplace_back("Authorization", "Bearer " + token);
  if (edition().web) {  // the page itself may still be loading over the same thin line: what goes on arriving is waited for
    request.silent_seconds = std::lround(patience);
    request.seconds = 0;
  }
  const double asked = clocks::passed();
  http::Transfer transfer = http::send(request);
  http::Reply answer = co_await transfer;
  Value reply = understood(answer);

  const std::string& reason = reply["error"].text();
  const bool elsewhere = reason == refusals::ELSEWHERE;
  if (reply["http_status"].whole() == 401 && (elsewhere || reason == refusals::SIGN_IN) && connected() && token == asked_as) kick(elsewhere);
  if (reason == refusals::TERMS_OWED) at_frame_end(*this, [this] { setup_owed.emit(); });
  game_clock::sync(reply["server_time"].real(), clocks::passed() - asked);
  co_return reply;
}

double OnlineClient::server_now() const { return game_clock::synced() ? game_clock::now() : 0; }

// ---- who is signed in ----

bool OnlineClient::connected() const { return !token.empty() && game_.profile->online == this; }

void OnlineClient::sign_in(const std::string& new_token, const std::string& id, const Value& profile) {
  token = new_token;
  player_id = id;
  game_.profile = make<PlayerProfile>();  // the one on this device keeps its own record
  game_.profile->online = this;
  game_clock::date_by_server(true);
  take_back_to(profile);
  at_frame_end(*this, [this] {
    if (!connected()) return;
    server_run::report_last(game_);
    endless_receipt::show_last(game_);
    raid_report::deliver(game_);
  });
}

void OnlineClient::kick(bool elsewhere) {
  token.clear();
  transactions_->forget();
  at_frame_end(*this, [this, elsewhere] { signed_out.emit(elsewhere); });
}

// ---- the record ----

void OnlineClient::take(const Value& reply) { if (reply["revision"].whole(revision_) >= revision_) take_back_to(reply); }

void OnlineClient::take_back_to(const Value& reply) {
  if (reply["state"].kind() != Value::DICT) return;
  newest_ = reply["state"];
  revision_ = reply["revision"].whole(revision_);
  tester_ = reply["tester"].flag(tester_);
  waiting_mail_ = 0;
  for (const auto& mail : newest_["mail"].items()) waiting_mail_ += mail_waiting(mail);
  if (!transactions_->looks_back()) show_newest();  // else at the end of the press
}

void OnlineClient::show(const Value& state) {
  PlayerProfile& profile = *game_.profile;
  if (profile.state.same_as(state)) return;
  profile.state = state;
  guild_talents::apply(profile, state["online_guild"]);
}

void OnlineClient::show_newest() {
  show(newest_);
  if (connected()) new_marks::sync(game_, address.base + "|" + player_id, revision_);
}

TaskOf<Value> OnlineClient::record() {
  Value reply = co_await get("/profile");
  co_return with("state", Value::DICT, reply);
}

TaskOf<bool> OnlineClient::renew() {
  Value reply = co_await record();
  if (reply.has("error")) co_return false;
  take_back_to(reply);
  co_return true;
}

Task OnlineClient::refresh_profile() {
  while (transactions_->serves_quick_hand()) co_await next_frame();
  if (busy()) co_return;
  const Turn turn(*this);
  Value reply = co_await record();
  if (reply.has("error")) notice(game_, both("ACCOUNT", "บัญชี"), server_words::why(reply));
  else start_over(reply);
}

void OnlineClient::start_over(const Value& reply) {
  take_back_to(reply);
  active_hero::refresh(game_);
  game_.close_modal();
  journey::show_base(game_);
}

bool OnlineClient::mail_waiting(const Value& mail) {
  if (!mail.is_dict() || mail["claimed"].flag()) return false;
  const bool brings = (mail["rewards"].is_dict() && !mail["rewards"].empty()) || (mail["attachments"].is_list() && !mail["attachments"].empty());
  return brings || !mail["read"].flag(true);
}

// ---- one thing at a time ----

OnlineClient::Turn::Turn(OnlineClient& client) : client_(client), wait_(std::make_unique<PleaseWait>(client.tree())) { client.turns_++; }
OnlineClient::Turn::~Turn() {
  if (!client_) return;  // whoever was signed in has gone
  client_->turns_--;
  at_frame_end(*client_, [&client = *client_] { client.transactions_->next(); });
}

bool OnlineClient::busy() const { return turns_ > 0 || transactions_->busy(); }
Value OnlineClient::transact(const std::string& operation, const Value& arguments) { return transactions_->transact(operation, arguments); }
void OnlineClient::perform(Action action, bool queue_if_busy) {
  transactions_->perform(std::move(action), queue_if_busy ? Press::BY_ITSELF : Press::ONCE);
}
void OnlineClient::perform_in_a_row(Action action) { transactions_->perform(std::move(action), Press::IN_A_ROW); }
