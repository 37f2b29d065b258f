// What the server's staff write for players: records in Thai and English, with a beginning and an end. Any of it may be
// missing, and is then left out.
#pragma once
#include <string>
#include "base/locale.h"

namespace published {

// The player's language, from "title_th", "title_en" and "title"; the other one when it was not written in this one. Cut when it is
// endless.
std::string words(const Value& record, const std::string& field);

double moment(const Value& written);    // Unix seconds; a date as text is meant as the game's zone reads it. 0: none
Text dates(const Value& record);        // "5 Jan – 12 Jan", from its `starts` and `ends`
Text time_left(double ends);            // "2 d 11 h left"

}  // namespace published
