// A hero shown large in a tall frame: in the light of the hour, swaying a little and blinking, with sparkles that rise before
// those who have a rare card.
#pragma once
#include <string>
#include "game/look/pages.h"

namespace hero_portrait {

Panel& add(Pages& game, Node& parent, Rect at, const std::string& hero, const std::string& tier);

}  // namespace hero_portrait
