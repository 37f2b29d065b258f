// Who has the keyboard. On a page it is the golden button: what Enter and Space press is what the eye falls upon. Where there is
// none, it is the page's "X".
#pragma once
#include <functional>

class Button;
class Control;

// Whatever covers the page for a moment has the keyboard too: a key closes it and goes no further. Without this Enter would
// press the button beneath once more, and Escape close the page under the card. Keys without a use in the game (Alt, the
// volume) close nothing.
void own_keys(Control& card, std::function<void()> close);

// A card that goes with any press or key, once it could be seen: the second half of a double press would take it away at once.
void goes_by_any_press(Control& card, std::function<void()> close);

// From the "X" of its own page, and from nobody else: a field that is written in keeps it, and so does the first golden button of
// several.
void leads_by_key(Button& golden);

// What has only just come up takes no press for a moment: one that was meant for what stood there before, or the second half of a
// double one, would choose unseen. This holds Enter and Space.
constexpr double SETTLES = 0.35;                       // seconds
void settle_keys(Control& come);
