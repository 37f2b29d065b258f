// Players who belong to the game's staff carry a word before their name: Admin, GM, Staff or DEV. The server says so beside the
// name; whatever else stands there shows nothing.
#pragma once
#include <string>
#include "game/look/pages.h"

namespace staff_tag {

std::string word(const Value& tag);               // empty: none
Color color(const Value& tag);
std::string markup(const Value& tag);             // to stand before a name in rich text; empty without a word
void mark(Pages& game, Label& name, const Value& tag);  // a pill before the name, which makes room for it

}  // namespace staff_tag
