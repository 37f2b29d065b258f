// How others see the player: portrait, frame and background, tried on the real card before they are taken.
#pragma once
#include <string>
#include "game/lobby/profile_card.h"

namespace profile_page {

void open(Game& game, const std::string& tab = "portrait", const profile_card::Dress& picks = {});

}  // namespace profile_page
