#include "stage/untranslated.h"
#include <algorithm>
#include <cctype>
#include <set>
#include "base/package.h"
#include "base/text.h"
#include "base/ui_translation.h"

namespace untranslated {
namespace {

const Value& table() {
  static const Value all = package::document("data/localization/th.json")["messages"];
  return all;
}

// Words of Latin letters. With a digit in it, it is a code.
template <class F> void each_word(std::string_view text, F&& told) {
  std::string word;
  for (size_t i = 0; i <= text.size(); i++) {
    const char c = i < text.size() ? text[i] : ' ';
    if (std::isalnum(static_cast<unsigned char>(c))) {
      word += c;
      continue;
    }
    if (word.size() > 1 && std::none_of(word.begin(), word.end(), [](unsigned char one) { return std::isdigit(one); })) told(word);
    word.clear();
  }
}

std::string without_names(std::string words) {
  words = text::replace(words, "Killcount Challenge", "");
  static const Value heroes = package::document("data/core/heroes.json")["heroes"], bosses = package::document("data/bosses.json");
  auto take_out = [&words](const std::string& name) { for (const std::string& written : {name, text::upper(name)}) words = text::replace(words, written, ""); };
  for (const Value& hero : heroes.items()) take_out(hero["display_name"].text());
  for (const Value& boss : bosses.items()) take_out(boss["name"].text());
  return words;
}

// Names of others, of fonts and of places, which are the same everywhere.
const std::set<std::string>& names() {
  static const std::set<std::string> all = {"google", "facebook", "discord", "english", "trelvo", "dps", "mitr", "itim", "borderless", "pro", "raid"};
  return all;
}

bool is_numeral(const std::string& word) { return word.find_first_not_of("IVX") == std::string::npos; }

// Whatever stands in Latin letters in the Thai of the table, such as "HP".
const std::set<std::string>& same_in_both() {
  static const std::set<std::string> all = [] {
    std::set<std::string> words = names();
    for (const auto& [english, thai] : table().entries()) each_word(thai.text(), [&words](const std::string& word) { words.insert(text::lower(word)); });
    return words;
  }();
  return all;
}

}  // namespace

bool lacks_thai(std::string_view english) {
  if (table().has(text::trim(english))) return false;  // also one that is the same in both languages
  bool lacks = false;
  each_word(without_names(ui_translation::translate(english)), [&lacks](const std::string& word) { lacks |= !table().has(word) && !names().count(text::lower(word)); });
  return lacks;
}

std::string english_word_in(std::string_view shown) {
  if (const size_t address = shown.find("https://"); address != std::string_view::npos) {
    const std::string before = english_word_in(shown.substr(0, address));
    const size_t end = shown.find_first_of(" \n)", address);
    return before.empty() && end != std::string_view::npos ? english_word_in(shown.substr(end)) : before;
  }
  std::string found;
  each_word(without_names(std::string(shown)), [&found](const std::string& word) {
    if (found.empty() && word.size() > 2 && !is_numeral(word) && !same_in_both().count(text::lower(word))) found = word;
  });
  return found;
}

}  // namespace untranslated
