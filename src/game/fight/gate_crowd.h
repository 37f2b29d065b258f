// A mission's field is never empty: monsters keep coming through the gate, and who falls is replaced a moment later.
#pragma once
#include "base/geometry.h"

class Game;
struct Enemy;

namespace gate_crowd {

void advance(Game& game, double seconds);            // whoever is missing comes
void on_defeated(Game& game, const Enemy& fallen);   // their place stays free for a while
Vec2 place(Game& game);                              // in the gate, evenly spread over it

}  // namespace gate_crowd
