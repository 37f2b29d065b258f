// What signing in may stop for: a question, or something that the player has to know. Whoever asks waits for the answer; a
// question that another page has taken the place of is answered with "no".
#pragma once
#include <string>
#include "base/locale.h"
#include "base/task.h"
#include "base/value.h"

class Game;

namespace sign_in_questions {

// `title` is how the way back knows it, and not shown. Without a "no" it is only a notice. Enter gives the golden answer; one that
// `warns` wants a "no".
struct Question { const char* title; Text heading, words, no, yes; bool warns = false; };
TaskOf<bool> ask(Game& game, Question question);

TaskOf<bool> ask_takeover(Game& game);  // they play on another device: shall they go on here?

// Who was signed in when the game ended: do they go on? `info` is what the server says about the account.
TaskOf<bool> remembered(Game& game, Value state, Value info, std::string kind);

// By the server, in the middle of the game. `on` runs when the player has read it.
void signed_out(Game& game, bool elsewhere, Action on);

}  // namespace sign_in_questions
