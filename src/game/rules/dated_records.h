// What a player has reached on a day or in a week: today's quests, this week's, the wins that still count. However the clock is set,
// each date has a record of its own. One that had begun already comes back as it was, so it pays nothing again; and midnight opens a
// new one, also for who has played that date before while the clock ran ahead.
//
// Where the clock has gone back to a date without a record, the latest one goes on there: it is the same one, so what it has paid
// there it does not pay at home again.
#pragma once
#include <cstdint>
#include <string>
#include "base/value.h"

namespace dated_records {

struct Kind {
  const char *record, *key;            // in the player's state; where it has its date
  int days = 1;                        // for which it is kept
  const char* counter = nullptr;       // what alone belongs to the date; none: all of the record
  const Kind* goes_on_in = nullptr;    // when that counter is full, another one of the same days still counts there
};
inline constexpr Kind DAILY{"daily", "day"}, WEEKLY{"weekly", "week", 7}, ACCOUNT{"account", "day", 1, "wins"}, PASS{"season_pass", "day", 1, "matches", &ACCOUNT};

// Turns to a date; the clock shows `latest`. True when that one has no record yet: the caller begins it.
bool turn_to(Value& state, const Kind& kind, const std::string& date, const std::string& latest);

Value of(const Value& state, const Kind& kind, const std::string& date);  // now, or some time ago; else none
int64_t counted_after(const Value& state, const Kind& kind, const std::string& date, const char* counter);  // in all that came since

}  // namespace dated_records
