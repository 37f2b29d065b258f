#include "game/rules/save_text.h"
#include <algorithm>
#include <vector>
#include "base/json.h"

namespace {

std::vector<std::string> sorted_names(const Value& dict) {
  std::vector<std::string> names;
  names.reserve(dict.size());
  for (const auto& [name, value] : dict.entries()) names.push_back(name);
  std::sort(names.begin(), names.end());
  return names;
}

void join(std::string& text, const std::string& part, bool first) {
  text += first ? "\n" : ",\n";
  text += part;
}

}  // namespace

// The writer indents by depth, so the part is written inside as many objects as it will stand in, and cut out.
const std::string& SaveText::part(Parts& kept, const std::string& name, const Value& value, int depth) {
  Part& part = kept[name];
  if (!part.text.empty() && part.value.same_as(value)) return part.text;
  Value wrapped = dict_of(name, value);
  for (int i = 1; i < depth; i++) wrapped = dict_of("", wrapped);
  std::string text = json::write(wrapped, json::Layout::TABS, json::Order::SORTED);
  size_t before = 2, after = 2;                    // "{\n" and "\n}"
  if (depth == 2) before = 9, after = 5;           // "{\n\t\"\": {\n" and "\n\t}\n}"
  part = {value, text.substr(before, text.size() - before - after)};
  return part.text;
}

void SaveText::many(const std::string& name, const Value& dict, std::string& text) {
  text = "\t" + json::write(Value(name)) + ": {";
  bool first = true;
  for (const auto& entry : sorted_names(dict)) {
    join(text, part(gear_, entry, dict[entry], 2), first);
    first = false;
  }
  text += "\n\t}";
  if (gear_.size() > dict.size() * 2 + 64) gear_.clear();  // pieces that are long gone
}

void SaveText::write(const Value& record, std::string& text) {
  text = "{";
  bool first = true;
  for (const auto& name : sorted_names(record)) {
    const Value& value = record[name];
    if (name == "gear" && !value.empty()) {
      Part& gear = entries_[name];
      if (!gear.value.same_as(value)) many(name, value, gear.text);
      gear.value = value;
      join(text, gear.text, first);
    } else {
      join(text, part(entries_, name, value, 1), first);
    }
    first = false;
  }
  text += "\n}";
}
