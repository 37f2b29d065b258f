// Where a line may end and where a caret may stand. Thai is written without blanks between its words, so a dictionary finds
// them. What the dictionary lacks, or takes apart, stands in data/localization/thai_words.json: the game's own words and
// the names of its people.
#pragma once
#include <string_view>
#include <vector>

namespace breaks {

// In bytes, the end of the text among them.
std::vector<size_t> lines(std::string_view text);
std::vector<size_t> letters(std::string_view text);  // behind a letter with all its marks

}  // namespace breaks

// The same in characters.
std::vector<size_t> word_breaks(std::string_view text);
std::vector<size_t> letter_ends(std::string_view text);
