// Where a line may end and where a caret may stand. Thai is written without blanks between its words, so a dictionary finds
// them. What the dictionary lacks, or takes apart, stands in data/localization/thai_words.json: the game's own words and
// the names of its people.
#pragma once
#include <string_view>
#include <vector>

namespace breaks {

constexpr size_t NEAR_THE_END = 8;  // characters: a blank that is nearer to the end of a line wins over the words behind it

// In bytes, the end of the text among them.
std::vector<size_t> lines(std::string_view text);
std::vector<size_t> letters(std::string_view text);  // behind a letter with all its marks

// Thai signs that stay with their neighbour wherever a line ends: vowels and tones above and below belong to the letter
// before them, some vowels are written before theirs.
constexpr bool is_mark(char32_t sign) { return sign == 0xe31 || (sign >= 0xe34 && sign <= 0xe3a) || (sign >= 0xe47 && sign <= 0xe4e); }
constexpr bool leads(char32_t sign) { return sign >= 0xe40 && sign <= 0xe44; }

}  // namespace breaks

// The same in characters.
std::vector<size_t> word_breaks(std::string_view text);
std::vector<size_t> letter_ends(std::string_view text);
