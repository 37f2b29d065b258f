#include "game/online/leaderboard_service.h"
#include <cstdlib>
#include <cstring>
#include "base/edition.h"
#include "base/json.h"
#include "base/settings_file.h"
#include "base/text.h"
#include "engine/net/http.h"
#include "game/online/server_address.h"
#include "game/start/links.h"

namespace {

constexpr const char* IDENTITY = "leaderboard-identity.cfg";  // a section for each address
constexpr double PATIENCE = 8;

Value failure(const char* reason) { return dict_of("error", reason); }

std::string chosen_address() {
  const char* chosen = std::getenv("ZOMBIE_LEADERBOARD_URL");
  std::string address = chosen && *chosen ? chosen : links::leaderboard();
  if (text::ends(address, "/")) address.pop_back();
  return address;
}

// On this machine it has to name its port.
bool is_safe(const std::string& address) {
  return ServerAddress::is_private(address) && (text::begins(address, "https://") || text::contains(address.substr(std::strlen("http://")), ":"));
}

}  // namespace

LeaderboardService::LeaderboardService(bool persistent) : address_(chosen_address()), persistent_(persistent && !edition().test_mode) {
  SettingsFile file;
  if (persistent_ && file.load(files::user(IDENTITY))) token_ = file.get(address_, "token").text();
}

TaskOf<Value> LeaderboardService::request(std::string path, Value payload, bool get_only) {
  if (address_.empty()) co_return failure("Online server not connected");
  if (!is_safe(address_)) co_return failure("HTTPS server required");
  http::Request request{.url = address_ + path, .method = get_only ? "GET" : "POST", .headers = {{"Content-Type", "application/json"}}, .seconds = PATIENCE};
  if (!get_only) request.body = json::write(payload);
  if (!token_.empty()) request.headers.emplace_back("Authorization", "Bearer " + token_);
  http::Transfer transfer = http::send(request);
  http::Reply reply = co_await transfer;
  if (reply.result != http::Reply::DONE) co_return failure("Connection unavailable");
  const Value answer = json::read(reply.body).value_or(Value());
  if (answer.kind() != Value::DICT) co_return failure("Invalid server response");
  co_return reply.status == 200 || answer.has("error") ? answer : failure("Server unavailable");
}

TaskOf<Value> LeaderboardService::sign_up(std::string player) {
  const Value payload = dict_of("name", player);
  Value reply = co_await request("/v1/register", payload);
  if (reply.has("error")) co_return reply;
  token_ = reply["token"].text();
  if (token_.empty()) co_return failure("Registration failed");
  if (!persistent_) co_return reply;
  SettingsFile file;
  file.load(files::user(IDENTITY));
  file.set(address_, "token", token_);
  co_return file.save(files::user(IDENTITY), files::Rights::OWNER) ? reply : failure("Identity could not be saved");
}

TaskOf<Value> LeaderboardService::begin(std::string player, std::string hero, std::string stage) {
  if (token_.empty()) {
    Value reply = co_await sign_up(player);
    if (reply.has("error")) co_return reply;
  }
  const Value payload = dict_of("name", player, "hero", hero, "stage", stage);
  Value reply = co_await request("/v1/start", payload);
  co_return reply;
}

TaskOf<Value> LeaderboardService::submit(std::string run, double damage) { return request("/v1/score", dict_of("run_id", run, "damage", damage)); }
TaskOf<Value> LeaderboardService::top() { return request("/v1/top", Value::dict(), true); }
