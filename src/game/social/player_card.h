// Who is that? A card with what others may know of a player, and what one can do about them: befriend, whisper, block.
#pragma once
#include <string>

class Game;
class Node;

namespace player_card {

inline constexpr const char* NAME = "PlayerCard";
// By their UID or their name. One card at a time; whoever opened it learns from its `left` that it has gone.
Node* open(Game& game, const std::string& uid, const std::string& player = "");

}  // namespace player_card
