// What the hands do in the garden: seeds fall from the bag, water runs from the can, fruit rises and flies to the storage. The
// record has changed before anything moves, so leaving in the middle loses nothing.
#pragma once
#include "engine/canvas/picture.h"
#include "engine/tree/item.h"

namespace garden_moves {

enum Move { PLANT, WATER, HARVEST };
double lasts(Move move);                                                    // seconds
void play(Node& over, Vec2 at, Move move, const Picture& fruit = {}, Vec2 storage = {});  // where the fruit goes

}  // namespace garden_moves
