// A hero's card: painted in one of six tiers, loaded at the size at which it is shown.
#pragma once
#include <string>
#include "game/hub/game.h"

namespace hero_card {

const std::string& path(const Game& game, const std::string& hero, std::string_view tier);
Picture picture(const Game& game, const std::string& hero, std::string_view tier, float width);
void write_name(Game& game, PictureArea& card, const std::string& hero);  // over the painted one, which is too small to read on a phone
PictureArea& add(Game& game, Node& parent, const std::string& hero, std::string_view tier, Rect at);

}  // namespace hero_card
