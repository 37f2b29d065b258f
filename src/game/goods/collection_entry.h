// How an entry of the collection book is shown wherever it stands: its picture and its title.
#pragma once
#include <string>
#include "base/value.h"

class Game;

namespace collection_entry {

std::string art_path(const Game& game, const Value& entry);
std::string title(const Game& game, const Value& entry);  // "Jane / SSR", in the player's language

}  // namespace collection_entry
