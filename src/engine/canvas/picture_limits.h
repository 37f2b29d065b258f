// How long pictures stay in memory that nobody shows, and how much they may take there. They stand together because each lives on what
// the others leave: what the atlas lets go of is copied again from a picture that is still remembered, and read from its file when it is
// not. Seconds, unless something else is said.
#pragma once
#include <cstddef>

namespace picture_limits {

// ---- as they were read (picture.cpp) ----
constexpr double PIXELS_REST = 20;    // after which a large picture lets go of pixels that nobody asked for
constexpr double REMEMBERED = 120;    // a picture that nobody shows: a page that opens again is whole at once
constexpr float MOST_REMEMBERED = 16e6;  // pixels of all those
constexpr double KEPT_UNTAKEN = 10;   // pictures loaded in the background wait so long to be taken, once the last of them is here
constexpr float MOST_UNTAKEN = 48e6;  // pixels of all those: more than any fight needs. Who looks at one defender after another has many films read
constexpr size_t FREED_IN_FRAME = 3'000'000;  // pixels: the system takes longer than a frame has to take back more

// ---- on the graphics side (atlas.cpp) ----
constexpr double UNSEEN = 45;         // a large one that is not shown goes when the atlas is made anew
constexpr size_t MOST_EXACT = 6;      // copies of exact sizes for one picture

// ---- films that play once (game/gacha/flipbook.cpp) ----
constexpr double FILM_KEPT = 30;      // after somebody has asked for it: they may ask again

}  // namespace picture_limits
