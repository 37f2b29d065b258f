#include "base/journal.h"
#include <cstdio>
#include <string>

namespace journal {
namespace { void (*listener)(std::string_view) = nullptr; }

void listen(void (*to)(std::string_view)) { listener = to; }

void say(std::string_view line) {
  if (listener) return listener(line);
  std::fprintf(stderr, "%.*s\n", int(line.size()), line.data());
}

void warn(std::string_view line) { say("Warning: " + std::string(line)); }

}  // namespace journal
