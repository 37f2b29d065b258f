// Saves and server replies: a record of a megabyte must be read, and written, in under 10 ms.
#include <benchmark/benchmark.h>
#include "state.h"

static void json_read(benchmark::State& run) {
  const std::string text = json::write(big_state());
  for (auto _ : run) benchmark::DoNotOptimize(json::read(text));
  run.SetBytesProcessed(int64_t(run.iterations() * text.size()));
}
BENCHMARK(json_read)->Unit(benchmark::kMillisecond);

static void json_write(benchmark::State& run) {
  const Value state = big_state();
  size_t size = 0;
  for (auto _ : run) size += json::write(state).size();
  run.SetBytesProcessed(int64_t(size));
}
BENCHMARK(json_write)->Unit(benchmark::kMillisecond);

// As the save is written: a line for each entry, sorted by name.
static void json_write_save(benchmark::State& run) {
  const Value state = big_state();
  size_t size = 0;
  for (auto _ : run) size += json::write(state, json::Layout::TABS, json::Order::SORTED).size();
  run.SetBytesProcessed(int64_t(size));
}
BENCHMARK(json_write_save)->Unit(benchmark::kMillisecond);
