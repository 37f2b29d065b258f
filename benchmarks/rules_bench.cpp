// Every press of a button that changes something saves the player's record, and pages ask for a hero's stats and power
// while they are built. Wanted with a full stash and all cards: a commit in 5 ms (the disk's flush measured apart), a
// hero's full stats in 0.1 ms, the power of all heroes in 2 ms.
#include <benchmark/benchmark.h>
#include <filesystem>
#include <unistd.h>
#include "base/files.h"
#include "base/package.h"
#include "game/rules/collection_rules.h"
#include "game/rules/combat_power.h"
#include "game/rules/game_data.h"
#include "game/rules/gear.h"
#include "game/rules/gem_rules.h"
#include "game/rules/player_profile.h"
#include "game/rules/state_rules.h"

namespace {

const Value& content() {
  static const Value all = game_data::read_all();
  return all;
}

// Somebody who has played for years: 640 pieces of gear, every card, every gem, a full book.
Own<PlayerProfile> veteran() {
  auto profile = make<PlayerProfile>();
  auto& state = profile->state;
  state.set("gear_migrated", true);
  state_rules::initialize(state);
  Random random(1);
  for (int i = 0; i < 640; i++) {
    const std::string uid = "drop_run_" + std::to_string(i);
    state.set("gear", uid, gear::generate(std::string(gear::SLOTS[size_t(i) % 6]), std::string(random.pick(tiers::ALL)), random, gear::config()));
    if (i < 6) state.set("gear_equipped", "shared", std::string(gear::SLOTS[size_t(i)]), uid);
  }
  state.set("owned_heroes", Value::list());
  for (const auto& [hero, record] : content()["heroes"].entries()) {
    state.push("owned_heroes", hero);
    state.set("enhancement", hero, 20);
    for (const auto& tier : tiers::ALL) state.set("cards", hero, std::string(tier), 3);
  }
  for (const auto& gem : gem_rules::all().items()) state.push("gems", gem["id"]);
  for (const auto& entry : collection_rules::entries().items()) state.push("collections", entry["id"]);
  return profile;
}

// In memory, unless the machine has no such folder: what the disk itself takes is measured by commit_flush.
std::string folder(const char* where) {
  const std::string path = std::string(std::filesystem::is_directory(where) ? where : "/tmp") + "/trelvo-bench-" + std::to_string(::getpid());
  files::make_folder(path);
  return path;
}

void commit_each(benchmark::State& run, const char* where) {
  const std::string place = folder(where);
  auto profile = veteran();
  profile->path = place + "/save.json";
  profile->persistent = true;
  int64_t level = 0;
  for (auto _ : run) {
    const Value previous = profile->state;
    state_rules::gain(profile->state, "coins", 1);
    profile->state.set("gear", "drop_run_300", "potential", 70 + ++level % 30);
    if (!profile->commit(previous)) run.SkipWithError(profile->error.c_str());
  }
  std::filesystem::remove_all(place);
}

}  // namespace

static void commit_full_stash(benchmark::State& run) { commit_each(run, "/dev/shm"); }
BENCHMARK(commit_full_stash)->Unit(benchmark::kMillisecond);

static void commit_flush(benchmark::State& run) { commit_each(run, "/tmp"); }
BENCHMARK(commit_flush)->Unit(benchmark::kMillisecond)->UseRealTime();

static void hero_ledger(benchmark::State& run) {
  auto profile = veteran();
  for (auto _ : run) benchmark::DoNotOptimize(profile->hero_combat_stats(content(), "jane"));
}
BENCHMARK(hero_ledger)->Unit(benchmark::kMicrosecond);

static void combat_power_all(benchmark::State& run) {
  auto profile = veteran();
  const Value data = package::document("data/combat.json");
  for (auto _ : run) {
    int64_t sum = 0;
    for (const auto& [hero, record] : content()["heroes"].entries()) sum += combat_power::hero(*profile, content(), hero, data);
    benchmark::DoNotOptimize(sum);
  }
}
BENCHMARK(combat_power_all)->Unit(benchmark::kMicrosecond);
