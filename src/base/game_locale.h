// Chooses the language of the game. The Thai table is read when it is first needed.
#pragma once
#include <string_view>

namespace game_locale {

void apply(std::string_view language);  // "en" or "th"; anything else is English

}  // namespace game_locale
