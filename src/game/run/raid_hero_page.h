// Who shall fight the boss? From the camp that is the page on which a defender is chosen, which then leads into the raid; from
// anywhere else a page of its own. Others open it as "raid", with {"kind": "world"} or "guild".
#pragma once
#include <string>

class Game;

namespace raid_hero_page {

void open(Game& game, const std::string& kind, const std::string& hero = "");

}  // namespace raid_hero_page
