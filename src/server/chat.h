// Players among themselves: what they write, whom they know, and whom they do not want to hear.
#pragma once
#include "server/service.h"

namespace chat {

void join(Service& service);

// What a player may read of the lines after that one: `messages`, the ids of `hidden` lines, and the `last` id of all. Polls
// are answered with it, and the push channel sends the same.
Value news(Service& service, const std::string& player, int64_t after);

// What came out of a draw, a box or a fusion: its rarest cards are told to others when the player has seen them.
void note_cards(Value& own, const std::string& operation, const Value& result);

bool is_blocked(Service& service, const std::string& player, const std::string& by);  // then nothing of his reaches that one

void withdraw(Service& service, int64_t line);  // the staff's side

}  // namespace chat
