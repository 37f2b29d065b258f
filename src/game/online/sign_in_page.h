// The page before the camp for whoever is not signed in: signing in, a new account, a forgotten password, and the other ways.
#pragma once
#include <string>
#include "base/locale.h"

class Game;

namespace sign_in_page {

void open(Game& game, std::string tab = "login");  // "login", "register", "forgot"
bool say(Game& game, Text words);                  // what went wrong, to whoever has pressed; false: the page is not there
void fill_in_name(Game& game, const std::string& username);

}  // namespace sign_in_page
