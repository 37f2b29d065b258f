#include "base/random.h"
#include <cstdlib>
#include "base/hashes.h"
#include "base/module_state.h"

namespace {
constexpr uint64_t PCG_STEP = 6364136223846793005u, PCG_STREAM = 1442695040888963407u;
ModuleState<Random> loose;
}  // namespace

void Random::seed(uint64_t seed) {
  state_ = 0;
  bits();
  state_ += seed;
  bits();
}

void Random::randomise() { seed(std::strtoull(hashes::secret_hex(8).c_str(), nullptr, 16)); }

uint32_t Random::bits() {
  uint64_t old = state_;
  state_ = old * PCG_STEP + PCG_STREAM;
  auto mixed = uint32_t(((old >> 18) ^ old) >> 27);
  auto turn = uint32_t(old >> 59);
  return mixed >> turn | mixed << (-turn & 31);
}

double Random::unit() {
  uint64_t high = bits() >> 5, low = bits() >> 6;  // 53 bits, all that a double holds below 1
  return double(high * 67108864 + low) / 9007199254740992.0;
}

int64_t Random::whole(int64_t from, int64_t to) {
  if (to <= from) return from;
  uint64_t span = uint64_t(to) - uint64_t(from) + 1;
  auto draw = [&] { return span <= 0xFFFFFFFFu && span ? uint64_t(bits()) : uint64_t(bits()) << 32 | bits(); };
  if (!span) return int64_t(draw());
  uint64_t all = span <= 0xFFFFFFFFu ? uint64_t(1) << 32 : 0;  // 0 stands for 2^64
  uint64_t uneven = (all - span) % span;                      // the first few would be likelier than the rest
  for (;;) if (uint64_t n = draw(); n >= uneven) return int64_t(uint64_t(from) + n % span);
}

Random& loose_random() { return *loose; }
