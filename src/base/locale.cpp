#include "base/locale.h"
#include <unordered_map>
#include <vector>
#include "base/module_state.h"
#include "base/text.h"

namespace locale {
namespace {

struct State {
  std::string language = "en";
  Signal<> changed;
  std::unordered_map<std::string, std::string> known;  // in Thai; looking a text up scans phrases, so each is kept
  std::unordered_map<std::string, std::string> raised;
};
ModuleState<State> state;
std::string (*translator)(std::string_view) = nullptr;

}  // namespace

const std::string& current() { return state->language; }
bool thai() { return state->language.rfind("th", 0) == 0; }
Signal<>& changed() { return state->changed; }

void set(std::string language) {
  if (language == state->language) return;
  state->language = std::move(language);
  state->changed.emit();
}

const std::string& translate(const std::string& english) {
  if (!translator || !thai() || english.empty()) return english;
  if (auto it = state->known.find(english); it != state->known.end()) return it->second;
  std::string words = translator(english);
  return state->known[english] = words.empty() ? english : std::move(words);
}

const std::string& raised(const std::string& words) {
  auto [it, is_new] = state->raised.try_emplace(words);
  if (is_new) it->second = text::upper(words);
  return it->second;
}

void set_translator(std::string (*to)(std::string_view)) {
  translator = to;
  state->known.clear();
}

}  // namespace locale

Text fill(const Text& pattern, std::span<const Filling> values) {
  auto filled = [values](const std::string& pattern, Value Filling::*form) {
    std::vector<Value> all;
    for (const Filling& value : values) all.push_back(value.*form);
    return format::fill(pattern, std::span<const Value>(all), true);
  };
  std::string shown = filled(pattern.shown(), &Filling::shown);
  if (!locale::thai()) return exact(std::move(shown));
  return Text::in_both(filled(pattern.words(), &Filling::words), std::move(shown));
}
