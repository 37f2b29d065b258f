// A window with a few words and a button, for when nothing else can be drawn: it needs a screen, but no graphics driver, and has
// letters for every language of the game, which the system's own boxes may lack.
#pragma once
#include <string>
#include "engine/canvas/picture.h"

class Font;

namespace plain_box {

Image draw(const std::string& words, const std::string& button, const Font& font);
bool show(const std::string& title, const Image& box);  // until the player closes it; false: there is no screen for it

}  // namespace plain_box
