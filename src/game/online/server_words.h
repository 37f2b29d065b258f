// What the server says, in the player's words.
#pragma once
#include <string>
#include "base/value.h"

namespace server_words {

inline constexpr const char* PROFILE_CHANGED = "Profile changed; refresh and retry";
inline constexpr const char* TERMS_OWED = "Accept the Terms of Service first";
inline constexpr const char* NONSENSE = "Invalid server response.";

std::string friendly(const std::string& reason);

// Has it judged the question, so that no other try will change the answer? Whoever signs in again, waits or accepts new terms can
// still ask.
bool refuses(const Value& reply);

}  // namespace server_words
