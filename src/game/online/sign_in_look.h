// What the pages around signing in are made of. They stand over the picture that the start of the game has shown, at its left,
// so that its heroes can be seen, and can only be left by their own buttons.
#pragma once
#include <string>
#include "engine/controls/field.h"
#include "game/look/pages.h"

namespace sign_in_look {

inline constexpr Color WRONG = rgb(0xb53138);

// An empty frame over the picture. `title` is how the way back knows it, and not shown.
Panel& over_picture(Pages& game, const char* title, Vec2 size);
void cover(Pages& game);                               // only the picture, while somebody is looked for
void stand_alone(Pages& game, Panel& body);            // nothing leads out of this page but what will be put on it
void add_quit(Pages& game, Node& parent, Vec2 at);

// Their buttons work by themselves, never as a press that the server would have to carry out.
Button& button(Pages& game, Node& parent, Text caption, Rect at, Action pressed, int size = 19);
Button& link(Pages& game, Node& parent, Text words, Rect at, Action pressed);
TextField& field(Node& parent, Text hint, Rect at, bool secret = false);
CheckBox& tick_box(Node& parent, Text words, bool on, Rect at);
Label& note(Pages& game, Node& parent, std::string name, Rect at);  // where it is said what went wrong
void tell(Label& note, Text words, Color ink = WRONG);
void divider(Pages& game, Node& parent, Text words, Rect at);

}  // namespace sign_in_look
