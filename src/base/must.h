// must() is for mistakes that only we can make: it stops builds with checks and is written to the log in the others, where
// the game goes on as well as it can. What a player can meet is never a must() but a value with a text.
#pragma once
#include <string_view>

// Stops with the sentence when the condition does not hold (release builds write it down and go on). Answers the condition.
bool must(bool condition, std::string_view sentence);
