#include "engine/text/breaks.h"
#include <algorithm>
#include <unordered_map>
#include <unicode/ubrk.h>
#include <unicode/utext.h>
#include "base/module_state.h"
#include "base/must.h"
#include "base/package.h"
#include "base/text.h"

namespace breaks {
namespace {

UBreakIterator* opened(UBreakIteratorType kind) {
  UErrorCode error = U_ZERO_ERROR;
  UBreakIterator* made = ubrk_open(kind, "th", nullptr, 0, &error);
  must(U_SUCCESS(error), "texts can be broken into lines and letters");
  return made;
}

std::vector<size_t> found_by(UBreakIterator* breaks, std::string_view text) {
  UErrorCode error = U_ZERO_ERROR;
  UText reader = UTEXT_INITIALIZER;
  utext_openUTF8(&reader, text.data(), int64_t(text.size()), &error);
  ubrk_setUText(breaks, &reader, &error);
  std::vector<size_t> bytes;
  if (U_SUCCESS(error)) for (int32_t at = ubrk_first(breaks); at != UBRK_DONE; at = ubrk_next(breaks)) if (at > 0) bytes.push_back(size_t(at));
  utext_close(&reader);
  return bytes;
}

std::vector<size_t> by_dictionary(std::string_view text) {
  static UBreakIterator* const lines = opened(UBRK_LINE);
  return found_by(lines, text);
}

// ---- the game's own words ----

constexpr size_t LETTER = 3;  // bytes of a Thai letter
constexpr std::string_view AGAIN = "ๆ", CUT_SHORT = "ฯ";  // signs that belong to the word before them

bool thai_at(std::string_view text, size_t byte) { return byte + LETTER <= text.size() && text[byte] == '\xe0' && (text[byte + 1] == '\xb8' || text[byte + 1] == '\xb9'); }
bool begins(std::string_view text, size_t byte, std::string_view with) { return text.substr(byte, with.size()) == with; }

bool mark_at(std::string_view text, size_t byte) { return thai_at(text, byte) && is_mark(text::next(text, byte)); }

struct Words {
  bool read = false;
  std::unordered_map<std::string, std::vector<std::string>> by_letter;  // the first; the longest word in front
};
ModuleState<Words> own;

void read_words() {
  own->read = true;
  const Value document = package::document("data/localization/thai_words.json");
  for (const Value& word : document["words"].items()) {
    const std::string text = word.text();
    if (thai_at(text, 0)) own->by_letter[text.substr(0, LETTER)].push_back(text);
  }
  for (auto& [letter, words] : own->by_letter) std::sort(words.begin(), words.end(), [](const auto& a, const auto& b) { return a.size() > b.size(); });
}

// How many bytes of an own word stand there; 0: none.
size_t own_word(std::string_view text, size_t byte) {
  if (!own->read) read_words();
  const auto known = own->by_letter.find(std::string(text.substr(byte, LETTER)));
  if (known == own->by_letter.end()) return 0;
  for (const std::string& word : known->second) if (begins(text, byte, word) && !mark_at(text, byte + word.size())) return word.size();
  return 0;
}

// Is it only a part of a longer word that the dictionary knows? `ends`: of the dictionary's words.
bool within_another(const std::vector<size_t>& ends, size_t from, size_t to) {
  const auto end = std::upper_bound(ends.begin(), ends.end(), from);
  const size_t begin = end == ends.begin() ? 0 : end[-1];
  return end != ends.end() && *end >= to && *end - begin > to - from;
}

// A stretch of Thai letters. The dictionary sees only what stands between the own words, which else lead it astray.
void add_thai(std::string_view text, std::vector<size_t>& places, size_t offset) {
  std::vector<size_t> ends = by_dictionary(text);
  for (size_t at = 0; at < text.size(); at += LETTER) {
    const size_t length = own_word(text, at);
    if (!length || within_another(ends, at, at + length)) continue;
    if (at) for (size_t end : by_dictionary(text.substr(0, at))) places.push_back(offset + end);
    places.push_back(offset + at + length);
    return add_thai(text.substr(at + length), places, offset + at + length);
  }
  for (size_t end : ends) places.push_back(offset + end);
}

bool has_own_word(std::string_view text, size_t from, size_t to) {
  for (size_t at = from; at < to; at += LETTER) if (own_word(text, at)) return true;
  return false;
}

}  // namespace

std::vector<size_t> lines(std::string_view text) {
  const std::vector<size_t> known = by_dictionary(text);
  std::vector<size_t> places = known;
  for (size_t at = 0; at < text.size();) {
    if (!thai_at(text, at)) {
      text::next(text, at);
      continue;
    }
    const size_t from = at;
    while (thai_at(text, at)) at += LETTER;
    if (!has_own_word(text, from, at)) continue;
    std::erase_if(places, [from, at](size_t place) { return place > from && place <= at; });
    add_thai(text.substr(from, at - from), places, from);
    // Whether a line may end between Thai letters and another sign is not the dictionary's to say.
    if (!std::binary_search(known.begin(), known.end(), at)) std::erase(places, at);
  }
  std::sort(places.begin(), places.end());
  std::erase_if(places, [text](size_t place) { return begins(text, place, AGAIN) || begins(text, place, CUT_SHORT); });
  return places;
}

std::vector<size_t> letters(std::string_view text) {
  static UBreakIterator* const letters = opened(UBRK_CHARACTER);
  return found_by(letters, text);
}

}  // namespace breaks

namespace {

std::vector<size_t> in_characters(std::string_view text, const std::vector<size_t>& bytes) {
  std::vector<size_t> places;
  size_t characters = 0, from = 0;
  for (size_t byte : bytes) {
    characters += text::length(text.substr(from, byte - from));
    from = byte;
    places.push_back(characters);
  }
  return places;
}

}  // namespace

std::vector<size_t> word_breaks(std::string_view text) { return in_characters(text, breaks::lines(text)); }
std::vector<size_t> letter_ends(std::string_view text) { return in_characters(text, breaks::letters(text)); }
