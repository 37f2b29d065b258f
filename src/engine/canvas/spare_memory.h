// Memory that pictures needed and need no longer goes back to the system. That takes longer than a frame of a fight may, so the game
// says when nobody minds.
#pragma once

namespace spare_memory {

void give_back();             // with the next frame

bool asked();                 // the renderer's side; once for each call

}  // namespace spare_memory
