// What Thai players would read in English.
#pragma once
#include <string>
#include <string_view>

namespace untranslated {

// Does this English text, as it passes the translation table, leave words that the table does not know?
bool lacks_thai(std::string_view english);

// English words in a text that is shown as it stands. Names and signs that are the same in both languages count as Thai.
std::string english_word_in(std::string_view shown);

}  // namespace untranslated
