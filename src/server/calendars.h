// Calendars that give something for every day on which a player comes: one step a day. A "streak" begins anew after a day
// that was missed.
#pragma once
#include "server/service.h"

namespace calendars {

void join(Service& service);

// For tests: as if the player had taken so many steps, the last one so many days ago.
void remember(Service& service, const std::string& player, const std::string& calendar, int64_t claimed, int64_t days_ago);

}  // namespace calendars
