// The runs that players start: one at a time, with the food it eats, until it is reported (by "run_finish", a transaction) or
// given up. A game that has lost its run starts another one, which takes its place.
#pragma once
#include "server/service.h"

namespace runs {

void join(Service& service);

Value current(const Service::Player& player);  // {run_id, stage, floor, boss, …}; none when there is none

}  // namespace runs
