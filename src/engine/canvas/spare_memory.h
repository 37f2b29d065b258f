// Memory for pictures: more is fetched before a fight needs it, and goes back to the system after that. Both take longer than a frame of
// a fight may, so the game says when nobody minds.
#pragma once

namespace spare_memory {

void give_back();             // with the next frame
void set_aside();             // likewise: room for what a fight shows beside what has been drawn for it

// The renderer's side: what was asked for since the last look.
struct Wishes { bool give_back = false, set_aside = false; };
Wishes take_wishes();

}  // namespace spare_memory
