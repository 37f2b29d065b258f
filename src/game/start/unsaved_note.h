// What the game saves may be refused: by a disk that is full or write-protected, or by a browser, which stores it a moment later
// and may have no room or be forbidden to. A note at the top of the window says so, over everything that is shown: no page has to.
#pragma once

class Tree;

namespace unsaved_note {

void ensure(Tree& tree);  // once

}  // namespace unsaved_note
