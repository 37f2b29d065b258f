// For who has no guild: founding one, joining one, and a list of all there are.
#pragma once
#include "game/look/pages.h"

class Game;

namespace guild_finder {

enum class Order { LEVEL_DOWN, LEVEL_UP, MEMBERS, POWER, NAME };
struct Wish { std::string query; Order order = Order::LEVEL_DOWN; bool open_only = false; std::string selected; };
std::vector<Value> found(const Value& guilds, const Wish& wish);
std::vector<Value> recommended(const Value& guilds);  // at most three

void draw(Game& game, Control& body, const std::string& page);  // "guild_list": all of them
void draw_recommended(Game& game, Control& area, const Value& guilds);
void draw_all(Game& game, Control& area, const Value& guilds);

}  // namespace guild_finder
