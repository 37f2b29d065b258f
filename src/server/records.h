// The players' records, and every rule that changes one. What a rule needs to know beyond the record is given to it here, and
// what it brings to others is delivered: gear and Cash from the market.
#pragma once
#include "server/service.h"

namespace records {

void join(Service& service);

// Into a player's mail. Nobody tells the game, and his next transaction needs no refresh for it.
void deliver(Service& service, const std::string& player, const Value& mail);

// Whoever sees the player sees this: whose face, and how strong they are with what their guild adds.
struct Seen { std::string hero; int64_t power = 0; };
Seen seen(Service& service, const Service::Player& player);

// Can this player have dealt so much in so many seconds? `grown`: how many times as strong heroes become on the way there.
bool can_have_dealt(Service& service, const Service::Player& player, double damage, double seconds, double grown);

}  // namespace records
