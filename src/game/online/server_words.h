// What the server says, in the player's words.
#pragma once
#include <string>
#include "base/locale.h"
#include "base/value.h"

namespace server_words {

std::string friendly(const std::string& reason);
Text why(const Value& reply);  // it was refused

// Has it judged the question, so that no other try will change the answer? Whoever signs in again, waits or accepts new terms can
// still ask.
bool refuses(const Value& reply);

// Has the line broken before the answer was here? Then what was asked for may have been done all the same.
bool is_lost(const Value& reply);

}  // namespace server_words
