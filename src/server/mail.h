// What lies in the players' mail, and what they write to each other.
#pragma once
#include "server/service.h"

namespace mail {

void join(Service& service);

}  // namespace mail
