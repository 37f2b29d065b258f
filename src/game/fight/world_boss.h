// The boss from beyond the gate: who sends it has waves::spawn bring a boss, gives it the strength that it shall have, and dresses
// it here. It then fights like every other, but its blows are lightning, and each third a tornado of fire. Those are only seen and
// heard: what they take from the bunker comes with a shot that nobody sees.
#pragma once
#include <string>
#include "game/fight/enemies.h"

namespace world_boss {

inline constexpr const char* ARENA = "assets/maps/worldboss/worldboss_arena.png";  // where only it is fought
std::string arena(const Game& game);  // the picture of that place, or of a stage's where it is missing; empty: there is neither

bool dress(Game& game, Enemy& boss, const std::string& sheet, double height);  // false: nobody has drawn this one, and it looks as before
double leave(Game& game, Enemy& boss);  // through its gate, off the field at once; how many seconds one sees it go

void strike(Game& game, const Enemy& boss, Move clip);  // its blow falls now (show.h)

void let_go_of_blows();  // their pictures: the next boss asks for them anew

}  // namespace world_boss
