// What the server says, in the player's words.
#pragma once
#include <string>

class Value;

namespace server_words {

inline constexpr const char* PROFILE_CHANGED = "Profile changed; refresh and retry";
inline constexpr const char* TERMS_OWED = "Accept the Terms of Service first";
inline constexpr const char* NONSENSE = "Invalid server response.";

std::string friendly(const std::string& reason);

// A field that the server sends in both languages ("title", "title_th", "title_en"), in the player's; cut when it is endless.
std::string said(const Value& record, const std::string& field);

}  // namespace server_words
