// Is all of the game there? Where a document is missing some rule finds nothing, and would blame the player's save for it.
#pragma once
#include <string>
#include <vector>

namespace game_files {

std::vector<std::string> faults();  // a line for each file that is missing or was cut short

}  // namespace game_files
