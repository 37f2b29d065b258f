// What players do together: guilds, the boss whom everybody fights, raids and quests. It knows players by their id and by how
// others see them, and none of their records: what it awards it adds up, and whoever keeps a record pays out what is new there.
//
// Every wish is a function of its topic (raids.h, guilds.h). The game's server has them all behind one path, /social; a game
// without a server asks for each at a path of its own.
#pragma once
#include "server/service.h"

namespace social {

void join(Service& service);

// ---- for its topics ----
using Wish = Value (*)(Service& service, const std::string& player, const Value& payload);  // its own fields of the reply, or {error}
Value refusal(const std::string& reason);
bool was_done(Service& service, const std::string& player, const std::string& what);
bool first_time(Service& service, const std::string& player, const std::string& what);      // and never again for this player
void award(Service& service, const std::string& player, const Value& items);                // amounts by id, "crystals" among them
std::string week(int before = 0);                                                           // the Monday on which it began

}  // namespace social
