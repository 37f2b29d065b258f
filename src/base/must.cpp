#include "base/must.h"
#include <cstdlib>
#include <string>
#include "base/journal.h"

bool must(bool condition, std::string_view sentence) {
  if (condition) return true;
  journal::warn("This must hold: " + std::string(sentence));
#ifndef NDEBUG
  std::abort();
#endif
  return false;
}
