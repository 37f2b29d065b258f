// Writing to another player. What is written stays until it is sent, also when the writer or the whole page closes.
#pragma once
#include <functional>
#include <string>
#include "base/geometry.h"
#include "game/events/mails.h"

class Node;
class Panel;

namespace letter {

using Leave = std::function<void(bool sent)>;    // may come after the writer has gone
void show(Game& game, Panel& sheet, Leave leave);
void answer(const Game& game, const mails::Mail& mail);  // the next letter is one to its sender

// A name as it stands on letters, with the number by which one can write to that player.
void signature(Game& game, Node& parent, Rect at, const mails::Person& who);

bool not_offered(const std::string& reason);     // the server does not know what it was asked for: it is still to come

}  // namespace letter
