// Chance that can be repeated: what the system's own source of random bytes would give follows from a seed. Every generator that
// seeds itself, and every name that nobody shall guess, comes from there.
#pragma once
#include <cstdint>

namespace fate {

void decide(uint64_t seed);

}  // namespace fate
