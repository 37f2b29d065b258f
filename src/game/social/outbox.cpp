/*
 * Keeps a queue of messages in the player's record and hands them out from the front. queue
 * appends, first shows the oldest, and arrived removes it once it is told. queue_counters turns
 * the day's totals into such messages, remembering in TOLD how far it has counted.
 */
#include "game/social/outbox.h"
#include <algorithm>
#include "game/rules/player_profile.h"

namespace outbox {
namespace {

constexpr const char *LETTERS = "social_outbox", *TOLD = "social_counters_sent";
constexpr int64_t MOST_DRAWS = 1000, MOST_HUNTS = 50;  // that one event can tell

std::string identity(const Value& payload) { return payload[payload.has("id") ? "id" : "run_id"].id(); }
bool same(const Value& a, const Value& b) { return a["route"] == b["route"] && identity(a["payload"]) == identity(b["payload"]); }

}  // namespace

bool queue(PlayerProfile& profile, const std::string& route, const Value& payload) {
  const Value entry = dict_of("route", route, "payload", payload), before = profile.state;
  for (const Value& waiting : before[LETTERS].items()) if (same(waiting, entry)) return true;
  if (!before[LETTERS].is_list()) profile.state.set(LETTERS, Value::list());
  profile.state.push(LETTERS, entry);
  return profile.commit(before);
}

bool queue_counters(PlayerProfile& profile) {
  const Value daily = profile.state["daily"];
  const std::string day = daily["day"].text();
  Value told = profile.state[TOLD];
  if (day.empty()) return true;
  if (told["day"].text() != day) told = dict_of("day", day, "draws", 0, "hunts", 0, "n", 0);
  // Only the growth is told: 12 draws today with 10 already told make an event of 2. A new day
  // counts from zero again.
  const int64_t draws = daily["draws"].whole() - told["draws"].whole(), hunts = daily["hunts"].whole() - told["hunts"].whole();
  if (draws <= 0 && hunts <= 0) return true;
  const int64_t number = told["n"].whole() + 1;
  const Value event = dict_of("id", "counters_" + day + "_" + std::to_string(number), "draws", std::clamp<int64_t>(draws, 0, MOST_DRAWS),
                              "hunts", std::clamp<int64_t>(hunts, 0, MOST_HUNTS));
  if (!queue(profile, "/quest/event", event)) return false;
  // TOLD is saved after the event. Should this second save fail, the next call builds the same
  // number and id, and queue recognises the event if it still waits.
  const Value before = profile.state;
  profile.state.set(TOLD, dict_of("day", day, "draws", daily["draws"].whole(), "hunts", daily["hunts"].whole(), "n", number));
  return profile.commit(before);
}

bool arrived(PlayerProfile& profile, const Value& entry) {
  const Value before = profile.state;
  // An entry that is no longer first is not there to remove, and erasing anyway would lose the one
  // behind it.
  if (!same(first(profile), entry)) return true;
  profile.state.erase(LETTERS, 0);
  return profile.commit(before);
}

Value first(const PlayerProfile& profile) { return profile.state[LETTERS][0]; }

}  // namespace outbox
