// A line of the chat as markup. Whatever players have typed stays text: only things in brackets and "UR" get a colour.
#pragma once
#include <string>
#include "game/social/chat.h"

namespace chat_words {

int size_of(const chat::Line& line);                       // of its letters
std::string marked(const chat::Line& line, bool open);  // open: names lead to their players, and what is rarest runs through all hues

}  // namespace chat_words
