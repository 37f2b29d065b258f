// Who plays: by name and password, as a guest, or with a code; and on which device. The accounts that belong to a provider
// are signed in by providers.h.
#pragma once
#include "server/service.h"

namespace accounts {

void join(Service& service);

// The reply to every way of signing in.
Service::Reply signed_in(Service& service, const std::string& player, bool stay);
// A new player, as everybody begins. `kind` is how he signs in.
std::string add(Service& service, const std::string& kind);
Value of(Service& service, const std::string& player);          // his row of the table

// A code that signs this player in once. It holds for an hour; the staff gives it to whoever has lost his password.
std::string recovery_code(Service& service, const std::string& player);

}  // namespace accounts
