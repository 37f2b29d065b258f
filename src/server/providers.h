// Signing in with an account from elsewhere, and linking one to a player. This server plays the provider itself: its page
// asks for any name, and who gives the same name again is the same person.
//
// The game opens the page in a browser under a number that only both know (a hand-off), and asks until it is done there.
#pragma once
#include "server/service.h"

namespace providers {

void join(Service& service);

}  // namespace providers
