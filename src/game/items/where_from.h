// In a bag that is still empty: where such things come from, and the way there.
#pragma once
#include "base/geometry.h"

class Control;
class Game;

namespace where_from {

enum class Bag { GEAR, MATERIALS, THINGS, CARDS, FOOD };
void add(Game& game, Control& body, Rect at, Bag bag, bool leads_there);  // nothing where something lies in it

}  // namespace where_from
