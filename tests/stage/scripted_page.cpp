#include "stage/scripted_page.h"

ScriptedPage& ScriptedPage::open() {
  auto page = std::make_unique<ScriptedPage>();
  ScriptedPage& made = *page;
  set_current(std::move(page));
  return made;
}

bool ScriptedPage::call(const std::string& object, const std::string& member, const Value& arguments) {
  auto it = callbacks_.find(object + "." + member);
  if (it == callbacks_.end()) return false;
  auto held = it->second;  // it may set another one
  held(arguments);
  return true;
}

bool ScriptedPage::ran(std::string_view part) const {
  for (const std::string& script : scripts) if (script.find(part) != std::string::npos) return true;
  return false;
}

Value ScriptedPage::run(const std::string& script) {
  scripts.push_back(script);
  for (size_t i = answers_.size(); i-- > 0;) if (script.find(answers_[i].first) != std::string::npos) return answers_[i].second();
  return {};
}
