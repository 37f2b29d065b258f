#include "server/records.h"
#include <algorithm>
#include "base/clocks.h"
#include "base/json.h"
#include "base/text.h"
#include "game/rules/combat_power.h"
#include "game/rules/combat_rules.h"
#include "game/rules/guild_talents.h"
#include "game/rules/market_rules.h"
#include "game/rules/operations.h"
#include "game/rules/player_look.h"
#include "game/rules/first_letters.h"
#include "game/rules/player_profile.h"
#include "game/rules/progression_rules.h"
#include "game/rules/refusals.h"
#include "game/rules/state_rules.h"
#include "game/rules/weekly_rules.h"
#include "server/accounts.h"
#include "server/chat.h"
#include "server/first_setup.h"
#include "server/guilds.h"
#include "server/raids.h"
#include "server/runs.h"
#include "server/topic.h"

namespace records {
namespace {

using namespace topic;
using operations::ServerSide;

constexpr int64_t REPLIES_KEPT = 7 * clocks::DAY;
constexpr const char* GUESTS_DO_NOT_TRADE = "Link your account (Google, Facebook or a username) to use the market";

// ---- what a rule knows beyond the record ----

ServerSide side_of(Service& service, const Player& player) {
  ServerSide side;
  side.player = player.id;
  side.day = progression_rules::day();
  const Value& today = player.own["today"];
  if (today["day"].text() == side.day) side.monster_cards = int(today["monster_cards"].whole());
  side.day_before = progression_rules::day(double(clocks::unix_time() - clocks::DAY));
  side.world_fights = raids::fights(service, player.id, "world", side.day);
  side.fights_before = raids::fights(service, player.id, "world", side.day_before);
  side.run = runs::current(player);
  side.market = service.shared("market");
  return side;
}

Value own_after(const Player& player, const ServerSide& side) {
  Value own = player.own;
  own.set("today", dict_of("day", side.day, "monster_cards", side.monster_cards));
  own.set("run", side.run);
  return own;
}

// ---- the market's post ----

void deliver_post(Service& service, Value& market) {
  const Value post = market_rules::take_post(market);
  for (const Value& parcel : post.items()) {
    const std::string& to = parcel["to"].text();
    deliver(service, to, parcel["mail"]);
    const int64_t cash = parcel["cash"].whole();
    if (cash > 0) service.change(to, [cash](Value& state) { state_rules::gain(state, "cash_market", cash); });
  }
}

// What was not sold in time goes back before anybody looks.
void close_expired(Service& service) {
  const Value before = service.shared("market");
  Value market = before;
  market_rules::close_expired(market);
  if (market == before) return;
  deliver_post(service, market);
  service.keep_shared("market", market);
}

// ---- requests ----

Reply profile(Service& service, const Player& asking, const Request&) {
  Player today = asking;
  progression_rules::daily(today.state);
  weekly_rules::initialize(today.state);
  auto profile = make<PlayerProfile>();
  profile->state = today.state;
  if (const Value letter = first_letters::due(*profile, service.content, combat_rules::read_data()); !letter.is_none()) today.state.push("mail", letter);
  if (!(today.state == asking.state)) {
    today.revision++;
    service.keep(today);
  }
  const bool tester = accounts::of(service, asking.id)["tester"].whole() > 0;
  return service.with_record(today, tester ? dict_of("tester", true) : Value::dict());
}

int status_of(const std::string& refusal) {
  if (refusal == refusals::NO_SUCH_RUN) return 404;
  return text::begins(refusal, "Daily ") ? 429 : 400;
}

// What stands against it before any rule is asked.
const char* why_not(Service& service, const Player& asking, const std::string& operation, const Value& arguments) {
  const bool trades = text::begins(operation, "market.sell") || operation == "market.purchase";
  if (trades && accounts::of(service, asking.id)["kind"].text() == "guest") return GUESTS_DO_NOT_TRADE;
  if (operation != "profile_identity.rename") return nullptr;
  const char* problem = first_setup::name_problem(service, asking.id, arguments[0].text());
  return problem ? first_setup::words(problem) : nullptr;
}

// The order matters: a request that is done already is recognised before its revision is looked at, since the lost reply
// itself has moved that.
Reply transaction(Service& service, const Player& asking, const Request& request) {
  const Value& envelope = request.body;
  const std::string &id = envelope["request_id"].text(), &name = envelope["op"].text();
  if (id.empty()) return Service::refusal(400, refusals::INVALID);
  const auto done = service.database.ask("SELECT result FROM replies WHERE player = ? AND request = ?", asking.id, id);
  if (!done.empty()) return service.with_record(asking, dict_of("result", json::read(done[0]["result"].text()).value_or(Value())));
  const bool began_before = name == "run_finish";  // new terms must not cost anybody the run that he was playing
  if (!began_before && first_setup::owed(service, asking.id)) return Service::refusal(403, refusals::TERMS_OWED);
  if (envelope["revision"].whole(-1) != asking.revision) return Service::refusal(409, refusals::PROFILE_CHANGED);
  const auto* operation = operations::find(name);
  if (!operation) return Service::refusal(400, refusals::NOT_ALLOWED);
  if (const char* reason = why_not(service, asking, name, envelope["args"])) return Service::refusal(409, reason);

  if (text::begins(name, "market.")) close_expired(service);
  const Player before = service.player(asking.id);
  ServerSide side = side_of(service, before);
  auto copy = make<PlayerProfile>();
  copy->state = before.state;
  bool changed = false;
  copy->inventory_committed.connect([&changed] { changed = true; });
  const Value result = operation->run({*copy, service.content, service.random, envelope["args"], &side});
  if (!side.refusal.empty()) return Service::refusal(status_of(side.refusal), side.refusal);
  if (!changed) return service.with_record(before, dict_of("result", result));  // some rules tidy the record before they refuse
  if (!PlayerProfile::valid(copy->state)) return Service::refusal(500, "Transaction produced invalid profile");

  Value own = own_after(before, side);
  chat::note_cards(own, name, result);
  service.keep({before.id, before.revision + 1, copy->state, own});
  if (text::begins(name, "market.")) {
    deliver_post(service, side.market);
    service.keep_shared("market", side.market);
  }
  if (copy->state["display_name"].text() != before.state["display_name"].text()) first_setup::take_name(service, before.id, copy->state["display_name"].text());
  service.database.ask("INSERT INTO replies VALUES (?, ?, ?, ?)", before.id, id, json::write(result), now());
  service.database.ask("DELETE FROM replies WHERE at < ?", now() - REPLIES_KEPT);
  service.carried_out(envelope, result);
  return service.with_record(service.player(before.id), dict_of("result", result));
}

}  // namespace

void join(Service& service) {
  service.database.ask("CREATE TABLE IF NOT EXISTS replies (player TEXT, request TEXT, result TEXT, at INTEGER, PRIMARY KEY (player, request))");
  service.on("GET /profile", profile);
  service.on("POST /transaction", transaction);
}

void deliver(Service& service, const std::string& player, const Value& mail) {
  Service::Player to = service.player(player);
  to.state.push("mail", mail);
  service.keep(to);
}

Seen seen(Service& service, const Player& player) {
  auto profile = make<PlayerProfile>();
  profile->state = player.state;
  guild_talents::apply(*profile, guilds::skills(service, player.id));
  const Value data = combat_rules::read_data();
  return {player_look::face(*profile, service.content, data), combat_power::best(*profile, service.content, data)};
}

bool can_have_dealt(Service& service, const Player& player, double damage, double seconds, double grown) {
  constexpr double MARGIN = 10;                          // over the luckiest fights that were measured
  constexpr double ANYBODY = 1e15;
  if (service.anybody_is_strong || player.state.empty()) return damage <= ANYBODY;  // a game without an account keeps its own record
  auto profile = make<PlayerProfile>();
  profile->state = player.state;
  const Value data = combat_rules::read_data();
  double most = 0;                                       // in a second, by the hero who is best at it
  for (const Value& hero : player.state["owned_heroes"].items()) {
    const Value loadout = profile->hero_loadout(service.content, hero.text());
    if (loadout.empty()) continue;
    const Stats stats = profile->hero_combat_stats(service.content, hero.text());
    most = std::max(most, combat_power::offence(stats, loadout["weapon"], loadout["hero"], loadout["skills"], data));
  }
  return damage <= most * seconds * grown * MARGIN;
}

}  // namespace records
