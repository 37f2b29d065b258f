// Every test starts as a new player on a new machine, without asking for it: an empty user folder, the game's own
// state as at its start, a clock that only clocks::advance() moves, and the same "random" numbers each time.
// What the game writes to its journal is kept, and shown when the test fails.
#pragma once
#include <cstddef>
#include <cstdint>
#include <string_view>

namespace scratch {

constexpr double START = 1'790'000'000;  // what the clock says when a test begins: 21 September 2026, 14:13:20 UTC

// Did the journal get a line with these words since the test began?
bool said(std::string_view words);

// How often memory was asked for since the program began. What must not allocate is held between two of these.
size_t allocations();

// How many times as long the same work may take: 1, and more under the sanitizers.
double slowdown();

// How often to try what is tried a million times: under the sanitizers fewer do.
int often(int times);

// A number that whoever started the program laid into its surroundings, such as the seed of a walk that failed.
uint64_t asked_for(const char* name, uint64_t otherwise);

}  // namespace scratch
