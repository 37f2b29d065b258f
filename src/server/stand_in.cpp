#include "server/stand_in.h"
#include <algorithm>
#include "base/clocks.h"
#include "base/json.h"
#include "base/text.h"
#include "game/rules/refusals.h"
#include "server/chat.h"
#include "server/live.h"

namespace {

using Answer = LoopbackServer::Answer;
using Call = LoopbackServer::Call;

constexpr size_t PACKED_FROM = 1024, MOST = 4'000'000;

constexpr const char* KINDS[] = {  // as they are called over the wire, in the order of Fault::Kind
    "lose_request", "lose_reply", "cut", "slow", "silent", "hold", "twice", "refuse", "page", "empty", "changed", "large", "badly_packed", "no_time",
        "die", "sign_out", "sign_out_after", "lie", "nothings"};

Value lie(const Value& truth, Random& random) {
  static const std::vector<Value> LIES = {
      Value(), true, false, 0, -1, 7, 2.5, -1e300, 1e300, int64_t(1) << 53, INT64_MAX, INT64_MIN, "", "jane", "ur", "stage_99", "[img]x[/img]%s%d", "-5", std::string(5000, 'x'),
      Value::list(), Value::dict(), list_of(1, "a", Value()), list_of(Value::list(), Value::dict()), dict_of("", 1), dict_of("id", Value::dict(), "count", -3)};
  const bool holds = (truth.is_list() || truth.is_dict()) && !truth.empty();
  if (!holds || random.chance(0.1)) return random.pick(LIES);
  Value told = truth;
  const size_t place = size_t(random.whole(0, int64_t(truth.size()) - 1));
  if (truth.is_list()) {
    told.set(place, lie(truth[place], random));
    return told;
  }
  const std::string name = truth.name_at(place);
  if (random.chance(0.1)) told.erase(name);
  else told.set(name, lie(truth[name], random));
  return told;
}

Value with_nothings(Value answer) {
  if (!answer.is_dict()) return answer;
  for (const char* name : {"error", "guest_key"}) if (!answer.has(name)) answer.set(name, Value());
  return answer;
}

std::string token_of(const Call& call) {
  const std::string header = call.header("authorization");
  return text::begins(header, "Bearer ") ? header.substr(7) : "";
}

// A page from elsewhere could send a form here, but never JSON.
bool is_from_game(const Call& call) { return call.method == "GET" || text::begins(call.header("content-type"), "application/json"); }

Answer written(const Service::Reply& reply) {
  if (!reply.page.empty()) return {.status = reply.status, .body = reply.page, .headers = {{"Content-Type", reply.kind}}};
  return {.status = reply.status, .body = json::write(reply.body), .headers = {{"Content-Type", "application/json"}}};
}

}  // namespace

StandIn::StandIn(const std::string& file, int port) : service(file), wire(port) {
  service.address = wire.url();
  wire.on("", [this](const Call& call) { return answer(call); });
  wire.feed = [this](LoopbackServer::Listener& listener) { return push(listener); };
}

// The chat's push channel. Whoever listens has said who he is and what he has read; an empty list tells him that all is well.
std::string StandIn::push(LoopbackServer::Listener& listener) {
  constexpr double LOOKS = 0.1, SAYS_SOMETHING = 25;  // seconds
  const double now = clocks::running();
  if (listener.said.empty() || now < listener.next) return "";
  const Value hello = json::read_object(listener.said);
  const std::string player = service.player_of(hello["token"].text());
  listener.leave = player.empty();
  if (listener.leave) return "";
  const bool first = listener.next == 0, silent = now - listener.spoke >= SAYS_SOMETHING;
  listener.next = now + LOOKS;
  const Value news = chat::news(service, player, first ? hello["after"].whole() : listener.heard);
  const bool withdrawn = news["hidden"].size() != listener.hidden;
  if (!first && !silent && !withdrawn && news["messages"].empty()) return "";
  listener.heard = news["last"].whole();
  listener.hidden = news["hidden"].size();
  listener.spoke = now;
  return json::write(news);
}

Answer StandIn::answer(const Call& call) {
  if (!is_from_game(call)) return written(Service::refusal(415, refusals::INVALID));
  const std::string path = text::begins(call.path, "/api/") ? call.path.substr(4) : call.path;  // a browser finds it beside the page
  const Service::Request request{call.method, path, token_of(call), json::read_object(call.body), call.query, call.header("cookie"), call.header("referer")};
  if (tests_over_the_wire && text::begins(call.path, "/test/")) return written(command(request));
  clocks::sleep(-late);
  const Guard back([this] { clocks::sleep(late); });
  return answer_with(next_fault(request), request, text::contains(call.header("accept-encoding"), "gzip"));
}

// The first that was laid out for this request; one without `times` when all goes well.
Fault StandIn::next_fault(const Service::Request& request) {
  const std::string &operation = request.body["op"].text(), &route = request.body["route"].text();
  auto meant = [&](const Fault& f) { return (f.path.empty() || f.path == request.path) && (f.op.empty() || f.op == operation || f.op == route); };
  const auto due = std::find_if(faults_.begin(), faults_.end(), meant);
  if (due == faults_.end()) return {.times = 0};
  const Fault fault = *due;
  if (--due->times <= 0) faults_.erase(due);
  return fault;
}

Answer StandIn::answer_with(const Fault& fault, const Service::Request& request, bool packed) {
  auto is = [&fault](Fault::Kind kind) { return fault.times > 0 && fault.kind == kind; };
  if (is(Fault::LOSE_REQUEST)) return {.hang_up = true};
  if (is(Fault::REFUSE)) return written(Service::refusal(fault.status, fault.text));
  if (is(Fault::PAGE)) return {.status = fault.status, .body = "<html><h1>Back soon</h1></html>"};
  if (is(Fault::EMPTY)) return {.status = fault.status, .body = "{}"};

  const std::string player = service.player_of(request.token);
  if (is(Fault::SIGN_OUT)) service.end_sessions(player, fault.text);
  if (is(Fault::CHANGED) && !player.empty()) service.change(player, [](Value& state) { state.set("coins", state["coins"].whole() + 1); });
  Service::Reply reply = is(Fault::DIE) ? ask_and_die(request, fault.commands) : service.answer(request);
  if (is(Fault::SIGN_OUT_AFTER)) {
    service.end_sessions(player, fault.text);
    reply = service.answer(request);
  }
  if (is(Fault::NO_TIME)) reply.body.erase("server_time");

  if (is(Fault::NOTHINGS)) {
    if (reply.body.has("result")) reply.body.set("result", with_nothings(reply.body["result"]));
    reply.body = with_nothings(reply.body);
  }
  if (is(Fault::LIE)) for (int lies = 0; lies < 3; lies++) reply.body = lie(reply.body, service.random);

  Answer answer = written(reply);
  answer.gzip = packed && answer.body.size() >= PACKED_FROM;
  if (is(Fault::LOSE_REPLY) || is(Fault::DIE)) answer.hang_up = true;
  if (is(Fault::CUT)) answer.cut_after = answer.body.size() / (answer.gzip ? 20 : 2);
  if (is(Fault::SLOW)) answer.delay = fault.seconds;
  if (is(Fault::SILENT)) answer.silent = true;
  if (is(Fault::HOLD)) answer.hold = true;
  if (is(Fault::TWICE)) answer.twice = true;
  if (is(Fault::LARGE)) answer.body.assign(MOST + 1, ' '), answer.gzip = false;
  if (is(Fault::BADLY_PACKED)) answer.gzip = false, answer.headers.emplace_back("Content-Encoding", "gzip");
  return answer;
}

// What was carried out is told only when it outlived the server.
Service::Reply StandIn::ask_and_die(const Service::Request& request, int commands) {
  std::vector<std::pair<Value, Value>> deeds;
  const std::string player = service.player_of(request.token);
  const auto tell = std::exchange(service.carried_out, [&deeds](const Value& envelope, const Value& result) { deeds.emplace_back(envelope, result); });
  service.database.die_after(commands);
  const Service::Reply reply = service.answer(request);
  service.go_on_after_its_death();
  service.carried_out = tell;
  for (const auto& [envelope, result] : deeds)
    if (!service.database.ask("SELECT 1 FROM replies WHERE player = ? AND request = ?", player, envelope["request_id"]).empty()) tell(envelope, result);
  return reply;
}

// ---- over the wire ----

// /test/fault {path, op, kind, times, seconds, status, text}   what is to go wrong
// /test/heal                                                   no more
// /test/clock {time, speed}                                    Unix seconds, and how fast they pass
// /test/say   {text, seconds}                                  a notice of the staff
// /test/shutdown {seconds, message}                            it is going to close; no seconds: it is not
// /test/give  {player, state}                                  laid over the player's record; by his UID, name or id
Service::Reply StandIn::command(const Service::Request& request) {
  const Value& body = request.body;
  if (request.path == "/test/heal") return heal(), Service::Reply{};
  if (request.path == "/test/fault") {
    const auto kind = std::find(std::begin(KINDS), std::end(KINDS), body["kind"].text());
    if (kind == std::end(KINDS)) return Service::refusal(400, "No such fault");
    fault({.path = body["path"].text(), .op = body["op"].text(), .kind = Fault::Kind(kind - KINDS), .times = int(body["times"].whole(1)),
           .seconds = body["seconds"].real(1), .status = int(body["status"].whole(500)), .text = body["text"].text(refusals::NOT_KEPT)});
    return {};
  }
  if (request.path == "/test/clock") {
    clocks::drive(body["time"].real(clocks::unix_time()));
    speed = body["speed"].real(1);
    return {};
  }
  if (request.path == "/test/say") return live::say(service, body["text"].text(), body["seconds"].real()), Service::Reply{};
  if (request.path == "/test/shutdown") return live::close_in(service, body["seconds"].real(), body["message"].text()), Service::Reply{};
  if (request.path != "/test/give") return Service::refusal(404, "Not found");
  const std::string& who = body["player"].text();
  const auto found = service.database.ask("SELECT player FROM accounts WHERE ? IN (player, uid, name, username)", who);
  if (found.empty()) return Service::refusal(404, refusals::NO_SUCH_PLAYER);
  service.change(found[0]["player"].text(), [&body](Value& state) {
    for (const auto& [name, value] : body["state"].entries()) state.set(name, value);
  });
  return {};
}
