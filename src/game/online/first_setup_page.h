// What a new account owes, on one page: it ends in the camp, and nowhere else. The list of countries also stands in a small
// dialog of its own, for those who move.
#pragma once
#include "base/task.h"
#include "base/value.h"

class Game;

namespace first_setup_page {

inline constexpr const char* NAME = "FirstSetup";

void open(Game& game, const Value& account);  // as the server describes it; with nothing owed it leads to the camp
void change_country(Game& game, const Value& account, Action back);

}  // namespace first_setup_page
