// Others who play on the same server: a guild to join, something on the market, a word in the chat. They speak to the server
// directly.
#pragma once
#include "server/service.h"

namespace neighbours {

void move_in(Service& service);
std::vector<std::string> names(Service& service);
void trade(Service& service);                    // something new on the market, as every day

}  // namespace neighbours
