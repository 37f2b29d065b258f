// What the staff tell everybody who plays: a notice, once, with its countdown; and when the server is going to close, for as long
// as it says so. Both lie above all pages.
#pragma once
#include <string>

class Game;

namespace staff_notices {

void ensure(Game& game);                         // from now on, while somebody is signed in
std::string clock(double seconds);               // "01:05", "1:02:05"

}  // namespace staff_notices
