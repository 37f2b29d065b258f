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

// Has the line broken before the answer was here? Then what was asked for may have been done, or may never have arrived.
bool is_lost(const Value& reply);

// The same, for what is done once however often it is asked for: is it to be sent again at once? Not over a silent line, for which
// the player has waited long enough.
bool goes_again(const Value& reply);
inline constexpr const char* SILENT = "silent";  // a mark on such a reply

}  // namespace server_words
