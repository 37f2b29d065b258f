// Combat power that moves when it changes: every label that shows it rolls to the new number, and a change that the player
// made on a page is called out above it. Nothing is worked out while a wave is fought.
#pragma once
#include <string>
#include "game/hub/game.h"

namespace power_toast {

inline constexpr const char* NAME = "CombatPowerToast";

void ensure(Game& game);                       // begins to watch; a second call changes nothing
void check(Game& game);                        // looks now, not a moment later
void follow(Game& game, Label& label, const std::string& hero);  // this label shows that hero's power; empty: the strongest one's
void watch(Game& game, const Control& page, const std::string& hero);  // while it stands, this hero's changes are called out

void rest(Game& game, double seconds);         // the player is told something else first: numbers stay as they are for so long

std::string signed_text(int64_t change);       // "+1,234", "-34"

}  // namespace power_toast
