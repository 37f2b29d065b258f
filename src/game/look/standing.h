// How a row, a cell or a tile stands with the player. What they have already (claimed, bought, collected) sinks back under a
// green tick; what is still closed keeps a lavender shade of itself: a promise, not a fault. What can be taken now glows
// (paper.h), all else lies on a sheet.
#pragma once
#include "game/look/pages.h"

// Called once all is on it. Its buttons stay as they are; `mark` is where the tick or the lock has its middle.
void mark_taken(Control& thing, Vec2 mark, float radius = 10);
void mark_locked(Control& thing, Vec2 mark, float radius = 12);
