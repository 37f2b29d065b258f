// What every player owes before he may play: the terms, a name of his own, a country.
#pragma once
#include "server/service.h"

namespace first_setup {

void join(Service& service);

bool owed(Service& service, const std::string& player);  // refusals::TERMS_OWED until then: the game opens what is owed
// Why this player cannot bear the name: empty, too_short, too_long, characters, reserved, taken. Null: he can.
const char* name_problem(Service& service, const std::string& player, const std::string& name);
const char* words(const char* problem);                      // the same for people
void take_name(Service& service, const std::string& player, const std::string& name);  // nobody else has it from now on
void finish(Service& service, const std::string& player);                              // for tests: all of it, with any name

}  // namespace first_setup
