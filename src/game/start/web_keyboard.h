// In a phone's browser the game's text fields cannot call up the keyboard. There, a field that gets the focus opens a small
// text entry over the page instead, and what is typed there goes into the field. Everywhere else nothing happens.
#pragma once

class Tree;

namespace web_keyboard {
inline constexpr const char* NAME = "WebKeyboard";
void ensure(Tree& tree);
}
