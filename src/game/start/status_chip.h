// A small capsule in a corner of the window: frames a second, and on phones the battery and how good the connection is.
#pragma once

class Game;
class Tree;

namespace status_chip {

inline constexpr const char* NAME = "StatusChip";
void ensure(Tree& tree, Game* game = nullptr);  // once for the whole run of the program; it makes room for this game's controls

}  // namespace status_chip
