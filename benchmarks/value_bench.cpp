// What pages and rules do with the player's record all the time: look things up, keep a copy, change a leaf.
#include <benchmark/benchmark.h>
#include "state.h"

static void value_copy(benchmark::State& run) {
  const Value state = big_state();
  for (auto _ : run) {
    Value copy = state;
    benchmark::DoNotOptimize(copy);
  }
}
BENCHMARK(value_copy);

// A snapshot is kept, one leaf changes, the snapshot goes: every change of the player's record.
static void value_copy_and_change_leaf(benchmark::State& run) {
  Value state = big_state();
  int64_t level = 0;
  for (auto _ : run) {
    const Value previous = state;
    state.set("gear", "gear_100350", "level", ++level);
  }
}
BENCHMARK(value_copy_and_change_leaf);

static void value_change_leaf(benchmark::State& run) {
  Value state = big_state();
  int64_t level = 0;
  for (auto _ : run) state.set("gear", "gear_100350", "level", ++level);
}
BENCHMARK(value_change_leaf);

static void value_lookup(benchmark::State& run) {
  Value dict = Value::dict();
  std::vector<std::string> names;
  for (int64_t i = 0; i < run.range(0); i++) names.push_back("gear_" + std::to_string(i * 7919)), dict.set(names.back(), i);
  Random(1).shuffle(names);
  size_t at = 0;
  for (auto _ : run) {
    benchmark::DoNotOptimize(dict[names[at]].whole());
    if (++at == names.size()) at = 0;
  }
}
BENCHMARK(value_lookup)->Arg(8)->Arg(100)->Arg(1000)->Arg(10'000);

static void value_lookup_missing_path(benchmark::State& run) {
  const Value state = big_state();
  for (auto _ : run) benchmark::DoNotOptimize(state["a"]["b"]["c"].whole());
}
BENCHMARK(value_lookup_missing_path);

// One piece is sold and another comes in, with thousands beside them.
static void value_erase_and_add(benchmark::State& run) {
  Value state = big_state();
  int64_t n = 0;
  for (auto _ : run) {
    state.erase("gear", state["gear"].name_at(2500));
    state.set("gear", "new_" + std::to_string(n++), "level", 1);
  }
}
BENCHMARK(value_erase_and_add);
