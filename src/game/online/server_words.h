// What the server says, in the player's words.
#pragma once
#include <string>

namespace server_words {

std::string friendly(const std::string& reason);

}  // namespace server_words
