// What a new account owes before it may play: the terms, a name that nobody else has, a country. The server says what is left
// of that after each sign-in, and whenever it refuses something for it.
#pragma once
#include <string>
#include "base/task.h"
#include "base/value.h"

class Game;

namespace first_setup {

Task check(Game& game);  // opens the page while something is owed

// Each answers as GET /auth/me does, with what is still owed, or with an `error`.
TaskOf<Value> accept_terms(Game& game, std::string version);
TaskOf<Value> choose_name(Game& game, std::string name);
TaskOf<Value> choose_country(Game& game, std::string code);

TaskOf<Value> check_name(Game& game, std::string name);      // {ok, reason, message}; changes nothing

Value countries();                                           // {code, en, th}
std::string country_name(const std::string& code);           // in the player's language

}  // namespace first_setup
