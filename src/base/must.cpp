#include "base/must.h"
#include <cstdio>
#include <cstdlib>
#include <string>

namespace journal {
namespace {
void (*listener)(std::string_view) = nullptr;
void write(std::string_view line) {
  if (listener) return listener(line);
  std::fprintf(stderr, "%.*s\n", int(line.size()), line.data());
}
}  // namespace

void listen(void (*to)(std::string_view)) { listener = to; }
void say(std::string_view line) { write(line); }
void warn(std::string_view line) { write("Warning: " + std::string(line)); }

}  // namespace journal

bool must(bool condition, std::string_view sentence) {
  if (condition) return true;
  journal::warn("This must hold: " + std::string(sentence));
#ifndef NDEBUG
  std::abort();
#endif
  return false;
}
