// How much gear the stash holds and in which order it is listed. Every commit enforces the limit: protected items stay
// whatever happens, and of the others those listed last go first. Who has protected more than the limit keeps as many places until
// fewer pieces are left, so that nothing is lost by unlocking it or taking it off.
#pragma once
#include <cstdint>
#include <string>
#include <vector>
#include "base/value.h"

namespace stash_rules {

constexpr int MAX_PAGES = 10, ON_A_PAGE = 64, MAX_ITEMS = MAX_PAGES * ON_A_PAGE;

int pages(const Value& state);
std::vector<std::string> ordered_ids(const Value& state);
bool exceeds_limit(const Value& state);
int room(const Value& state);  // so many pieces may still be won before the limit takes them away again
void enforce(Value& state, const Value& before = {});  // before the change that is being made

}  // namespace stash_rules
