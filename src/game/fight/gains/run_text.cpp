#include "game/fight/gains/run_text.h"
#include "base/must.h"
#include "base/text.h"

namespace {

constexpr const char* SPELLED[] = {"None", "One", "Two", "Three", "Four", "Five", "Six", "Seven", "Eight", "Nine", "Ten"};

double number_of(const Value& record, const std::string& name) {
  if (const size_t by = name.find('/'); by != std::string::npos) return number_of(record, name.substr(0, by)) / number_of(record, name.substr(by + 1));
  for (const char* list : {"modifiers", "reward_modifiers"})
    for (const Value& bonus : record[list].items()) if (bonus["stat"].text() == name) return bonus["value"].real();
  const Value& number = record.has(name) ? record[name] : record["reward"][name];
  must(number.is_number(), "a text names numbers of its own record, not " + name);
  return number.real();
}

std::string written(const Value& record, const std::string& name, bool share) {
  const std::string key = text::lower(name);
  const double number = number_of(record, key) * (share ? 100 : 1);
  if (name != key && number < std::size(SPELLED)) return SPELLED[size_t(number)];
  return format::with_commas(format::trimmed(number));
}

}  // namespace

Text RunText::text() const {
  std::string shown = locale::translate(words);
  for (size_t from = 0; (from = shown.find('{', from)) != std::string::npos;) {
    const size_t to = shown.find('}', from);
    must(to != std::string::npos, "a number's name ends");
    shown.replace(from, to + 1 - from, written(record, shown.substr(from + 1, to - from - 1), shown.compare(to + 1, 1, "%") == 0));
  }
  return exact(std::move(shown));
}
