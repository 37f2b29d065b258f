// Who deals the most damage, on all stages or on one, and whose heroes are the strongest: three on a podium, the rest in a list.
#pragma once
#include <string>

class Game;

namespace leaderboard_page {

enum class Board { DAMAGE, POWER };
void open(Game& game, Board board = Board::DAMAGE, const std::string& stage = "");

}  // namespace leaderboard_page
