// What somebody has typed, as others may read it: one line that changes nothing but itself.
#pragma once
#include <cstddef>
#include <cstdint>
#include <string>
#include <string_view>

namespace typed_text {

// Without line feeds, signs that turn the direction of what follows, signs that nobody sees, and towers of accents. Whoever has
// typed nothing else has typed nothing.
std::string one_line(std::string_view words, size_t most = size_t(-1));  // characters

bool is_unseen(uint32_t sign);                              // two names that differ by it look the same

}  // namespace typed_text
