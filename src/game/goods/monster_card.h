// A monster's card: its picture in one of six tiers, with the monster's name on the plate at its foot.
#pragma once
#include <string>
#include "game/look/pages.h"

namespace monster_card {

Text name(const std::string& monster);         // "Kharos, the Scorpion King"; an unknown id as it stands
Text short_name(const std::string& monster);   // as its plate has room for
// In the size that suits such a width; tiers as ids or letters. Where its card was never painted, the monster itself.
Picture picture(const std::string& monster, const std::string& tier, float width);
void add_name(Pages& game, PictureArea& card, const std::string& monster, bool dimmed = false);  // on the plate of such a picture; nothing without one
// `dimmed`: one that the player never had.
PictureArea& add(Pages& game, Node& parent, const std::string& monster, const std::string& tier, Rect at, bool dimmed = false);

}  // namespace monster_card
