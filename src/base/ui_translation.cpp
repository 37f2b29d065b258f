#include "base/ui_translation.h"
#include "base/module_state.h"
#include "base/package.h"
#include "base/phrases.h"
#include "base/text.h"

namespace ui_translation {
namespace {

constexpr size_t LONGEST_PHRASE = 140;  // longer texts are only known as a whole

struct Table {
  Value catalogue;
  Phrases phrases;
};
ModuleState<Table> table;

void load() {
  Value words = package::document("data/localization/th.json")["messages"];
  if (!words.is_dict()) words = Value::dict();
  // Heroes are called the same in every language, also where their name holds a word that the table knows.
  Value core = package::document("data/core/heroes.json");
  for (const Value& hero : core["heroes"].items()) {
    std::string name = hero["display_name"].text();
    for (const std::string& form : {name, text::upper(name), text::lower(name)}) if (!form.empty()) words.set(form, form);
  }
  for (const auto& [english, thai] : words.entries()) {
    if (english.find('\n') == std::string::npos && text::length(english) <= LONGEST_PHRASE) table->phrases.add(english, thai.text());
  }
  table->catalogue = words;
}

std::string line(std::string_view english) {
  const Value& known = table->catalogue[english];
  return known.is_text() ? known.text() : table->phrases.replace(english);
}

}  // namespace

std::string translate(std::string_view english) {
  if (table->catalogue.is_none()) load();
  if (const Value& known = table->catalogue[english]; known.is_text()) return known.text();
  if (english.empty() || text::is_number(english)) return {};

  std::string core = text::trim(english);
  if (const Value& known = table->catalogue[core]; known.is_text()) return text::replace(english, core, known.text());

  std::vector<std::string> lines = text::split(english, "\n");
  for (std::string& one : lines) one = line(one);
  return text::join(lines, "\n");
}

}  // namespace ui_translation
