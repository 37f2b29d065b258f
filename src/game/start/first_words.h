// The language of what is said before the game has read its settings: the player's, else the device's.
#pragma once

namespace first_words {

void choose_language();

}  // namespace first_words
