#include "base/locale.h"
#include <unordered_map>
#include "base/module_state.h"

namespace locale {
namespace {

struct State {
  std::string language = "en";
  Signal<> changed;
  std::unordered_map<std::string, std::string> known;  // in Thai; looking a text up scans phrases, so each is kept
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

void set_translator(std::string (*to)(std::string_view)) {
  translator = to;
  state->known.clear();
}

}  // namespace locale
