/*
 * Serves the login calendars and gives out their daily steps. The calendars come from live::news,
 * while a player's progress lies in his own data under the calendar's id. described works out from
 * both what he may claim today; list sends that, and claim relies on the same answer before it
 * gives the rewards and keeps the new progress.
 */
#include "server/calendars.h"
#include "game/rules/progression_rules.h"
#include "game/rules/state_rules.h"
#include "server/accounts.h"
#include "server/live.h"
#include "server/topic.h"

namespace calendars {
namespace {

using namespace topic;

// How far the player is in this round of it: {round, claimed, last, at, result}.
Value progress(const Player& player, const Value& calendar) {
  const Value& known = player.own["calendars"][calendar["id"].text()];
  // Progress counts only for the round it was made in. A calendar with a new `starts` gets an
  // empty dict here and begins at step one.
  return known["round"].whole() == calendar["starts"].whole() ? known : Value::dict();
}

Value described(Service& service, const Player& player, const Value& calendar) {
  const Value known = progress(player, calendar);
  constexpr int64_t FAR_AHEAD = progression_rules::FAR_AHEAD / clocks::DAY;
  const int64_t days = calendar["days"].whole(), yesterday = today() - 1;
  // A last day further ahead than FAR_AHEAD is taken for yesterday, which neither blocks today's
  // step nor breaks a streak.
  const int64_t last = known["last"].whole() > today() + FAR_AHEAD ? yesterday : known["last"].whole();  // nobody waits for a year
  int64_t claimed = known["claimed"].whole();
  const bool finished = claimed >= days, claimed_today = last >= today();  // a clock that went back gives nothing twice
  // With today 100, a last day of 99 keeps the streak, while 98 breaks it and the next step is 1
  // again. The stored count stays until the next claim overwrites it.
  const bool broke = calendar["mode"].text() == "streak" && claimed > 0 && !finished && last < yesterday;
  if (broke) claimed = 0;
  const bool blocked = calendar["not_for_guests"].flag() && accounts::of(service, player.id)["kind"].text() == "guest";
  Value event = calendar;
  event.set("claimed", claimed);
  event.set("next_step", claimed + 1);
  event.set("claimed_today", claimed_today);
  event.set("finished", finished);
  event.set("broke", broke);
  event.set("guest_blocked", blocked);
  event.set("can_claim", !finished && !claimed_today && !blocked);
  return event;
}

Reply list(Service& service, const Player& asking, const Request&) {
  Value events = Value::list();
  const Value all = live::news(service)["calendars"];
  for (const Value& calendar : all.items()) events.push(described(service, asking, calendar));
  return {200, dict_of("events", events, "day", std::to_string(today()), "next_reset", start_of(today() + 1))};
}

Reply claim(Service& service, const Player& asking, const Request& request) {
  const std::string& id = request.body["event_id"].text();
  Value calendar;
  const Value all = live::news(service)["calendars"];
  for (const Value& one : all.items()) if (one["id"].text() == id) calendar = one;
  if (calendar.is_none()) return Service::refusal(404, "This event is over");
  const Value known = progress(asking, calendar), event = described(service, asking, calendar);
  // A repeated request soon after the claim gets the stored result and no second reward. This must
  // come before the can_claim check, which would refuse it as already claimed.
  if (known["last"].whole() == today() && lately(known["at"].whole(), AGAIN)) return service.with_record(asking, dict_of("result", known["result"]));
  if (event["guest_blocked"].flag()) return Service::refusal(409, "Link your account to claim");
  if (!event["can_claim"].flag()) return Service::refusal(409, "Already claimed today");

  const int64_t step = event["next_step"].whole();
  // Steps count from 1 and the list from 0, so step 3 takes rewards[2].
  const Value rewards = calendar["rewards"][step - 1];
  const Value result = dict_of("step", step, "finished", step >= calendar["days"].whole(), "rewards", rewards);
  // Rewards and progress go into the same copy, so one keep stores both.
  Player next = asking;
  for (const auto& [currency, amount] : rewards.entries()) state_rules::gain(next.state, currency, amount.whole());
  next.own.set("calendars", id, dict_of("round", calendar["starts"].whole(), "claimed", step, "last", today(), "at", now(), "result", result));
  next.revision++;
  service.keep(next);
  return service.with_record(next, dict_of("result", result));
}

}  // namespace

void join(Service& service) {
  service.on("GET /login-events", list);
  service.on("POST /login-events/claim", claim);
}

void remember(Service& service, const std::string& player, const std::string& id, int64_t claimed, int64_t days_ago) {
  Player next = service.player(player);
  // The round is taken from the calendar itself, or progress would ignore what is written here.
  const Value all = live::news(service)["calendars"];
  for (const Value& one : all.items())
    if (one["id"].text() == id) next.own.set("calendars", id, dict_of("round", one["starts"].whole(), "claimed", claimed, "last", today() - days_ago));
  service.keep(next);
}

}  // namespace calendars
