// A hero shown large in a tall frame: in the light of the hour, swaying a little and blinking, with sparkles that rise before
// those who have a rare card.
#pragma once
#include <string>
#include "game/look/pages.h"

class Game;

namespace hero_portrait {

Panel& add(Game& game, Node& parent, Rect at, const std::string& hero, const std::string& tier);

// ---- its parts ----

Panel& create(Game& game, Node& parent, const std::string& tier, Rect at);  // the frame, with nobody in it

// The hero alone, in any frame. For whom no full portrait was painted, and without a hero, the figure is cut out of the picture
// at `path`, from the head to the thighs. Nothing where there is neither.
PictureArea* add_portrait(Panel& frame, const std::string& path, const std::string& hero = "");
void add_sparkles(Control& parent, const std::string& tier);  // none below SR

}  // namespace hero_portrait
