// A small capsule in a corner of the window: frames a second, and on phones the battery and how good the connection is.
#pragma once

class Tree;

namespace status_chip {

inline constexpr const char* NAME = "StatusChip";
void ensure(Tree& tree);   // once for the whole run of the game

}  // namespace status_chip
