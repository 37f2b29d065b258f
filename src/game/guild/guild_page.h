// A guild of one's own: its tabs, and the first of them with what one reads about it. Who has none finds one here.
#pragma once
#include "game/look/pages.h"

class Game;

namespace guild_page {

// Pages: "guild", "guild_members", "guild_quests", "guild_skills", "guild_boss", "guild_requests"; without a guild "guild_list"
// shows all there are.
void open(Game& game, const std::string& page = "guild");
void draw(Game& game, Control& body, const std::string& page, const Value& status);

}  // namespace guild_page
