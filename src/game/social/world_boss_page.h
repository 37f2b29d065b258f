// The whole server against one: what everybody has dealt today, what that gives, and the way into the next fight. Others open
// it as "world_boss".
#pragma once

class Control;
class Game;
class Value;

namespace world_boss_page {

void open(Game& game);                                               // asks how things stand first
void draw(Game& game, Control& page, const Value& status);

}  // namespace world_boss_page
