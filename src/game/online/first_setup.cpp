#include "game/online/first_setup.h"
#include "base/package.h"
#include "game/hub/game.h"
#include "game/online/first_setup_page.h"
#include "game/online/online_client.h"
#include "game/online/sign_in.h"

namespace first_setup {
namespace {

TaskOf<Value> take_step(Game& game, Value step) {
  Value reply = co_await game.sign_in->ask("/auth/setup", step);
  if (reply.has("error")) co_return reply;
  game.sign_in->uid = reply["uid"].text(game.sign_in->uid);
  game.online_client->take(reply);
  if (reply.has("state")) game.sign_in->take_name(reply["display_name"].text());
  co_return reply;
}

}  // namespace

Task check(Game& game) {
  Value account = co_await game.sign_in->account();
  if (account.has("error") || account["setup"].empty()) co_return;
  if (game.modal && game.modal->find(first_setup_page::NAME)) co_return;  // what is written there already stays
  first_setup_page::open(game, account);
}

TaskOf<Value> accept_terms(Game& game, std::string version) { return take_step(game, dict_of("terms", version)); }
TaskOf<Value> choose_name(Game& game, std::string name) { return take_step(game, dict_of("display_name", name)); }

TaskOf<Value> choose_country(Game& game, std::string code) { return take_step(game, dict_of("country", code)); }

TaskOf<Value> check_name(Game& game, std::string name) {
  const Value question = dict_of("display_name", name);
  Value reply = co_await game.online_client->post("/auth/name-check", question);
  co_return reply;
}

Value countries() { return package::document("data/countries.json")["countries"]; }

std::string country_name(const std::string& code) {
  if (code.empty()) return "-";
  for (const Value& country : countries().items()) if (country["code"].text() == code) return country[locale::thai() ? "th" : "en"].text(code);
  return code;
}

}  // namespace first_setup
