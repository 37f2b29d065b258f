/*
 * Makes libsodium take its random bytes from one seeded generator, so that after decide() the same
 * requests in the same order get the same bytes.
 */
#include "stage/fate.h"
#include <sodium.h>
#include "base/random.h"

namespace fate {
namespace {

Random& source() {
  static Random one(1);
  return one;
}

void fill(void* bytes, size_t count) { for (size_t i = 0; i < count; i++) static_cast<unsigned char*>(bytes)[i] = static_cast<unsigned char>(source().bits()); }

// The null leaves uniform numbers to libsodium, which makes them from the draws above it.
randombytes_implementation follows_seed = {
    [] { return "fate"; },
    [] { return source().bits(); },
    [] {},
    nullptr,
    fill,
    [] { return 0; },
};

}  // namespace

void decide(uint64_t seed) {
  source().seed(seed);
  randombytes_set_implementation(&follows_seed);
}

}  // namespace fate
