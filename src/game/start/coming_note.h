// In a browser a page may open before its pictures have come. Then a note over it says so, and how far they are.
#pragma once
class Tree;

namespace coming_note { void ensure(Tree& tree); }
