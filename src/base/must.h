// Sentences for developers. must() is for mistakes that only we can make: it stops builds with checks and is
// written to the log in the others, where the game goes on as well as it can. What a player can meet is never
// a must() but a value with a text.
#pragma once
#include <string_view>

// Stops with the sentence when the condition does not hold (release builds write it down and go on). Answers the condition.
bool must(bool condition, std::string_view sentence);

namespace journal {

// One line to the log: what the game did, what it could not do. Never a token, a password or a key.
void say(std::string_view line);
void warn(std::string_view line);

// Lines go to the error stream unless somebody listens (tests do). An empty function restores the stream.
void listen(void (*listener)(std::string_view line));

}  // namespace journal
