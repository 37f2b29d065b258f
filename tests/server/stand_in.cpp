#include "server/stand_in.h"
#include "base/json.h"
#include "base/text.h"

namespace {

constexpr size_t PACKED_FROM = 1024, MOST = 4'000'000;

std::string token_of(const LoopbackServer::Call& call) {
  const std::string header = call.header("authorization");
  return text::begins(header, "Bearer ") ? header.substr(7) : "";
}

}  // namespace

StandIn::StandIn(const std::string& file) : service(file) {
  wire.on("", [this](const LoopbackServer::Call& call) { return answer(call); });
}

LoopbackServer::Answer StandIn::answer(const LoopbackServer::Call& call) {
  const Value body = json::read_object(call.body);
  const Service::Request request{call.method, call.path, token_of(call), body};
  auto due = std::find_if(faults_.begin(), faults_.end(), [&](const Fault& f) { return (f.path.empty() || f.path == call.path) && (f.op.empty() || f.op == body["op"].text()); });
  const Fault fault = due != faults_.end() ? *due : Fault{.times = 0};
  if (due != faults_.end() && --due->times <= 0) faults_.erase(due);
  const bool wrong = fault.times > 0;
  auto is = [&](Fault::Kind kind) { return wrong && fault.kind == kind; };
  const std::string player = service.player_of(request.token);

  if (is(Fault::LOSE_REQUEST)) return {.hang_up = true};
  if (is(Fault::REFUSE)) return {.status = fault.status, .body = json::write(dict_of("error", fault.text))};
  if (is(Fault::PAGE)) return {.status = fault.status, .body = "<html><h1>Back soon</h1></html>"};
  if (is(Fault::EMPTY)) return {.status = fault.status, .body = "{}"};
  if (is(Fault::SIGN_OUT)) service.end_sessions(player, fault.text);
  if (is(Fault::CHANGED) && !player.empty()) service.change(player, [](Value& state) { state.set("coins", state["coins"].whole() + 1); });

  Service::Reply reply = service.answer(request);
  if (is(Fault::SIGN_OUT_AFTER)) {
    service.end_sessions(player, fault.text);
    reply = service.answer(request);
  }
  if (is(Fault::NO_TIME)) reply.body.erase("server_time");
  Answer answer{.status = reply.status, .body = json::write(reply.body), .headers = {{"Content-Type", "application/json"}}};
  answer.gzip = answer.body.size() >= PACKED_FROM && text::contains(call.header("accept-encoding"), "gzip");
  if (is(Fault::LOSE_REPLY)) answer.hang_up = true;
  if (is(Fault::CUT)) answer.cut_after = answer.body.size() / (answer.gzip ? 20 : 2);
  if (is(Fault::SLOW)) answer.delay = fault.seconds;
  if (is(Fault::SILENT)) answer.silent = true;
  if (is(Fault::HOLD)) answer.hold = true;
  if (is(Fault::LARGE)) answer.body.assign(MOST + 1, ' '), answer.gzip = false;
  if (is(Fault::BADLY_PACKED)) answer.gzip = false, answer.headers.emplace_back("Content-Encoding", "gzip");
  return answer;
}
