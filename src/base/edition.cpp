#include "base/edition.h"
#include "base/module_state.h"
#include "base/text.h"

namespace { ModuleState<Edition> the_edition; }

Edition& edition() { return *the_edition; }

bool Edition::for_developers() { return TRELVO_DEVELOPER; }

bool Edition::has(std::string_view argument) const {
  for (const std::string& word : arguments) if (word == argument) return true;
  return false;
}

void Edition::read_arguments(int count, char** words) {
  arguments.assign(words + (count > 0), words + count);
  for (const std::string& word : arguments) if (text::contains(word, "test") || text::contains(word, "capture")) test_mode = true;
}
