// What the server says, in the player's words.
#pragma once
#include <string>

namespace server_words {

inline constexpr const char* PROFILE_CHANGED = "Profile changed; refresh and retry";
inline constexpr const char* TERMS_OWED = "Accept the Terms of Service first";
inline constexpr const char* NONSENSE = "Invalid server response.";

std::string friendly(const std::string& reason);

}  // namespace server_words
