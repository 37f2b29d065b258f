// The Thai words for the game's English texts: whole texts first, then known phrases within longer ones. Heroes keep
// their names.
#pragma once
#include <string>
#include <string_view>

namespace ui_translation {

std::string translate(std::string_view english);  // empty: shown as it stands

}  // namespace ui_translation
