#include "base/must.h"
#include <cstdlib>
#include <string>
#include "base/journal.h"

namespace {
#ifdef NDEBUG
constexpr bool ENDS = false;
#else
constexpr bool ENDS = true;
#endif
}  // namespace

bool must(bool condition, std::string_view sentence) {
  if (condition) return true;
  if (ENDS) journal::listen(nullptr);  // a test that keeps the journal to itself would take the sentence along
  journal::warn("This must hold: " + std::string(sentence));
  if (ENDS) std::abort();
  return false;
}
