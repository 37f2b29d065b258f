// The page on which test profiles are made and switched. Each has a save and settings of its own.
#pragma once
#include <string>

class Game;

namespace profile_slots_page {

void open(Game& game);
// Plays on with another profile: the main scene starts anew. False, and nothing changed, while that cannot be.
bool switch_to(Game& game, const std::string& id);

}  // namespace profile_slots_page
