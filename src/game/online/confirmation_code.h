// Who signs in with a browser sees the same six signs there and in the game: so he knows that the page asks for his own game.
// The game and its server both make them from the number of the hand-off.
#pragma once
#include <string>
#include "base/hashes.h"
#include "base/text.h"

inline std::string confirmation_code(const std::string& hand_off) {
  constexpr size_t SIGNS = 6;
  return text::upper(hashes::sha256("trelvo-code" + hand_off).substr(0, SIGNS));
}
