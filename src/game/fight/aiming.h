// Who is shot at. All of these look only at the living who have come into the picture.
#pragma once
#include <span>
#include "game/fight/enemies.h"

namespace aiming {

// In range and nearest to the wall; perhaps without those whom the bullets in the air will fell.
Enemy* next_target(Game& game, bool skip_doomed = false);
Enemy* nearest(Game& game, Vec2 to, std::span<const uint32_t> except = {});
bool reaches(const Game& game, const Enemy& enemy);  // the hero's weapon

}  // namespace aiming
