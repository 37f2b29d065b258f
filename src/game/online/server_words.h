// What the server says, in the player's words.
#pragma once
#include <string>

namespace server_words {

inline constexpr const char* PROFILE_CHANGED = "Profile changed; refresh and retry";

std::string friendly(const std::string& reason);

}  // namespace server_words
