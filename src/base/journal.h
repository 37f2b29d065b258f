// The game's log: what it did, and what it could not do. Never a token, a password or a key.
#pragma once
#include <string_view>

namespace journal {

void say(std::string_view line);
void warn(std::string_view line);

// Lines go to the error stream unless somebody listens (tests do). An empty function restores the stream.
void listen(void (*listener)(std::string_view line));

}  // namespace journal
