// Says for a few seconds that a boss has come who protects all monsters. A press closes it.
#pragma once
#include "game/hub/game.h"

namespace boss_aura_card {

constexpr const char* NAME = "BossAuraPopup";
void open(Game& game, double share, Text boss = {});    // of all damage that they are spared

}  // namespace boss_aura_card
