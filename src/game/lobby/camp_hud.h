// What lies on the camp: the player's card, their money, and the ways to everything else. Each way is a place (hub/places.h); one
// that is still to come is grey.
#pragma once

class Control;
class Game;

namespace camp_hud {

void add(Game& game, Control& camp);

}  // namespace camp_hud
