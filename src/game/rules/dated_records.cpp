#include "game/rules/dated_records.h"
#include "base/clocks.h"
#include "game/rules/state_rules.h"

namespace dated_records {
namespace {

// Those that another one has followed, newest last. One record has one date at a time: under the others that it had stands as what it
// goes on.
constexpr const char *PAST = "days_before", *AS = "goes_on_as";
constexpr size_t PAST_KEPT = 10;

int64_t midnight(const std::string& date) { return clocks::unix_time(date + "T00:00:00"); }

Value past_of(const Value& state, const Kind& kind, const std::string& date) {
  for (const Value& was : state[PAST][kind.record].items()) if (was[kind.key].text() == date) return was;
  return {};
}

Value latest_of(const Value& state, const Kind& kind, const std::string& date) {
  Value was = past_of(state, kind, date);
  for (size_t dates = 0; dates < PAST_KEPT && was.has(AS); dates++) was = past_of(state, kind, was[AS].text());
  return was.has(AS) ? Value() : was;
}

void put_aside(Value& state, const Kind& kind) {
  const Value now = state[kind.record];
  if (now[kind.key].text().empty()) return;
  Value past = Value::list();
  for (const Value& was : state[PAST][kind.record].items()) if (!(was[kind.key] == now[kind.key])) past.push(was);
  past.push(kind.counter ? dict_of(kind.key, now[kind.key], kind.counter, now[kind.counter]) : now);
  past.cut_front(PAST_KEPT);
  state.set(PAST, kind.record, past);
}

// The one that was put aside under the date `before`.
void goes_on(Value& state, const Kind& kind, const std::string& before, const std::string& now) {
  Value past = Value::list();
  for (const Value& was : state[PAST][kind.record].items()) {
    if (was[kind.key].text() == now) continue;
    Value one = was;
    if (one[kind.key].text() == before) one.set(AS, now);
    past.push(one);
  }
  state.set(PAST, kind.record, past);
}

bool bring_back(Value& state, const Kind& kind, const std::string& date) {
  const Value was = latest_of(state, kind, date);
  if (was.is_none()) return false;
  if (kind.counter) state.set(kind.record, kind.counter, was[kind.counter]);
  else state.set(kind.record, was);
  state.set(kind.record, kind.key, date);
  if (was[kind.key].text() != date) goes_on(state, kind, was[kind.key].text(), date);
  return true;
}

// Since it went on as `was` says.
bool has_reached_more(const Value& state, const Kind& kind, const Value& was) {
  const Value& is = state[kind.record];
  if (kind.counter) return !(was[kind.counter] == is[kind.counter]);
  Value unchanged = is;
  for (const char* date : {kind.key, AS}) unchanged.set(date, was[date]);
  return !(unchanged == was);
}

// A date that was played while the clock ran ahead went on as the one before, and there more was reached. So midnight has come only now,
// and the date is still to be played. Where nothing was reached in between, the clock was wrong for a moment.
bool has_come_at_last(const Value& state, const Kind& kind, const std::string& date) {
  const Value was = past_of(state, kind, date), home = state[kind.record][kind.key];
  if (!was.has(AS) || midnight(date) - midnight(home.text()) != kind.days * clocks::DAY) return false;
  if (!(was[AS] == home) || has_reached_more(state, kind, was)) return true;
  if (!kind.goes_on_in) return false;
  const Kind& other = *kind.goes_on_in;
  const Value there = past_of(state, other, date);
  return there[AS] == home && state[other.record][other.key] == home && has_reached_more(state, other, there);
}

}  // namespace

bool turn_to(Value& state, const Kind& kind, const std::string& date, const std::string& latest) {
  const std::string ahead = state[kind.record][kind.key].text();
  if (ahead > latest) {
    put_aside(state, kind);
    if (!bring_back(state, kind, latest)) {
      state.set(kind.record, kind.key, latest);
      goes_on(state, kind, ahead, latest);
    }
  }
  if (state[kind.record][kind.key].text() >= date) return false;
  const bool fresh = has_come_at_last(state, kind, date);
  put_aside(state, kind);
  return fresh || !bring_back(state, kind, date);
}

Value of(const Value& state, const Kind& kind, const std::string& date) {
  return state[kind.record][kind.key].text() == date ? state[kind.record] : latest_of(state, kind, date);
}

int64_t counted_after(const Value& state, const Kind& kind, const std::string& date, const char* counter) {
  const std::string now = state[kind.record][kind.key].text();
  int64_t sum = now > date ? state[kind.record][counter].whole() : 0;
  for (const Value& was : state[PAST][kind.record].items()) {
    const std::string& then = was[kind.key].text();
    if (then > date && then < now && !was.has(AS)) sum = state_rules::sum(sum, was[counter].whole());
  }
  return sum;
}

}  // namespace dated_records
