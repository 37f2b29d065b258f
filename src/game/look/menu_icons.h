// Buttons get their pictures from their English captions: one table for the whole game.
#pragma once
#include <string>
#include <string_view>
#include "engine/controls/button.h"

namespace menu_icons {

std::string path(std::string_view caption);                // the picture's package path, empty when it has none

// Gives the button its picture, sized for its width; "X", "+", "‹" and the like become pictures with a tooltip.
void apply(Button& button, std::string_view caption);

// For buttons below each other: icons and captions begin so far from the left edge, in columns.
void in_column(Button& button, float left);

// Dark signs (close, plus, minus) as dark themes show them: cream with a brown outline.
Picture light_close(const Picture& picture, const std::string& key = "close");

// Large buttons: picture and caption in the middle, side by side or one above the other.
void centered_content(Button& button, const Text& caption, bool vertical = false, float icon_size = 24);

}  // namespace menu_icons
