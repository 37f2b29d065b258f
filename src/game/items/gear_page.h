// One piece of gear and all that can be done with it: wear it, upgrade it, sell it, lock it, melt it down. The bag opens it
// with a right press or a long touch; whatever is done leads to the items page, from whichever page it was opened.
#pragma once
#include <string>

class Game;

namespace gear_page {

void open(Game& game, const std::string& uid);              // nothing when the player no longer has it
void confirm_salvage(Game& game, const std::string& uid);   // the same page, with the question whether to melt the piece down
std::string not_for_sale(const Game& game, const std::string& uid);  // why it cannot be put on the market now; empty: it can

}  // namespace gear_page
