// The player's language, and texts that know how to show themselves in it.
//
// A string literal given to a control is English and passes the translation table when it is shown. Everything else
// says what it is, so that a text that slips through untranslated does not compile:
//   "Apply"                       English, translated
//   english(record["name"])       the same, from data
//   exact(player_name)            shown as it stands
//   both("Apply", "ใช้งาน")        a page's own pair
//   fill("Wave %d", wave)         the pattern is translated first, then filled; a large number has its commas
//   capitals("Daily Quest")       translated first, then raised: "DAILY QUEST" stands in no table
#pragma once
#include <string>
#include <string_view>
#include "base/format.h"
#include "base/signal.h"

namespace locale {

const std::string& current();         // "en", "th", or as the system says: "th_TH"
void set(std::string language);
bool thai();                          // begins with "th"
Signal<>& changed();

// An English text in the player's language; itself when the table has none.
const std::string& translate(const std::string& english);

const std::string& raised(const std::string& words);  // in capitals

// Whoever keeps the table: asked once for each text, in Thai only. An empty answer means "as it stands".
void set_translator(std::string (*translator)(std::string_view english));

}  // namespace locale

class Text {
 public:
  Text() = default;
  template <size_t N> Text(const char (&english)[N]) : words_(english) {}
  static Text made(std::string words, bool exact) {
    Text t;
    t.words_ = std::move(words);
    t.exact_ = exact;
    return t;
  }

  static Text in_both(std::string english, std::string thai) {
    Text t = made(std::move(english), true);
    t.thai_ = std::move(thai);
    return t;
  }

  const std::string& shown() const {
    const std::string& words = !exact_ ? locale::translate(words_) : !thai_.empty() && locale::thai() ? thai_ : words_;
    return capitals_ ? locale::raised(words) : words;
  }
  const std::string& words() const { return words_; }  // as written, in English: by these its picture and its sound are found
  bool is_exact() const { return exact_; }
  bool empty() const { return words_.empty(); }
  bool operator==(const Text&) const = default;

 private:
  friend Text capitals(Text text);
  std::string words_, thai_;  // the latter only where it brings its own
  bool exact_ = false, capitals_ = false;
};

inline Text exact(std::string text) { return Text::made(std::move(text), true); }
inline Text exact(int64_t number) { return exact(format::grouped(number)); }
inline Text english(std::string text) { return Text::made(std::move(text), false); }
inline Text capitals(Text text) {
  text.capitals_ = true;
  return text;
}
inline Text both(const char* english, const char* thai) { return Text::in_both(english, thai); }

struct Filling {
  Value shown, words;
  Filling() = default;
  Filling(const Text& text) : shown(text.shown()), words(text.words()) {}
  template <class T> Filling(const T& value) : shown(value), words(shown) {}
};
Text fill(const Text& pattern, std::span<const Filling> values);
template <class... A> Text fill(const Text& pattern, const A&... values) {
  const Filling all[sizeof...(A) + 1] = {Filling(values)...};
  return fill(pattern, std::span<const Filling>(all, sizeof...(A)));
}
