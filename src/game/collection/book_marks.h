// Red dots of the collection: something can be added to it that the player has not looked at yet. What they have seen is
// remembered on this device, for each player apart. Tabs are named by their captions; only "Cards" and "GEM" have dots.
#pragma once
#include <string>
#include <string_view>

class Control;
class Game;

namespace book_marks {

bool waits(const Game& game);                        // on any page of the book
bool waits(const Game& game, std::string_view tab);
void visit(const Game& game, std::string_view tab);  // its page opens: from the next time on, all that can be added now has been seen
bool fresh(const std::string& id);                   // it had not been seen before the latest visit
void dot(const Game& game, Control& tab_button, std::string tab);

}  // namespace book_marks
