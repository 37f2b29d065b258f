// How an entry of the collection book is shown wherever it stands: its picture and its title.
#pragma once
#include <string>
#include "base/geometry.h"
#include "base/value.h"

class Game;
class Node;
class PictureArea;

namespace collection_entry {

std::string art_path(const Game& game, const Value& entry);
std::string title(const Game& game, const Value& entry);  // "Jane / SSR", in the player's language
PictureArea& picture(Game& game, Node& parent, const Value& entry, Rect at, bool missing = false);  // grey while the player never had it

}  // namespace collection_entry
