// A browser stores what the game saves a moment later, and may refuse: its room is full, or the player has forbidden it. As
// long as something is not stored, a note at the top of the window says so, over everything that is shown.
#pragma once

class Tree;

namespace unsaved_note {

void ensure(Tree& tree);  // once, where there is a page that saves

}  // namespace unsaved_note
