// Memory for pictures: more is fetched before a fight needs it, and goes back to the system after that. Both take longer than a frame of
// a fight may, so the game says when nobody minds.
#pragma once
#include <string>

class Picture;

namespace spare_memory {

void give_back();             // with the next frame
void set_aside(double pixels);  // likewise: room for what a fight shows beside what has been drawn for it
bool comes();                 // what was asked for is still being fetched
void settle();                // all has been read and drawn that comes soon: what that took goes back now
void forget_pages();          // a fight begins: their large pictures are no longer kept for their next time
void drawn(const Picture& picture);  // all of its file, as it will be seen: its pixels need not lie there a second time
void forget(const std::string& picture);  // it was requested ahead, and nobody will take it

// The renderer's side: what has been asked for and is not done yet.
struct Wishes { bool give_back = false; double set_aside = 0; };  // pixels
const Wishes& wishes();
void fulfilled();

}  // namespace spare_memory
