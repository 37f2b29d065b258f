// The pages of gear with the fullest stash that there can be: opening them, turning a page of the bag, the pointer on another piece.
#include <benchmark/benchmark.h>
#include "engine/tree/tree.h"
#include "game/gacha/combine_page.h"
#include "game/items/bonus_list.h"
#include "game/items/enhance_page.h"
#include "game/items/gear_bag.h"
#include "game/items/gear_page.h"
#include "game/items/items_page.h"
#include "game/items/reroll_page.h"
#include "game/items/upgrade_page.h"
#include "../tests/stage/stash.h"

namespace {

struct Bags {
  Bags() {
    package::open("");
    fill_stash(game, stash_rules::MAX_ITEMS);
    items_page::open(game);
    frame();
  }
  void frame() { tree.advance(1.0 / 60); }

  Tree tree;
  Game& game = tree.root().add<Game>();
};

void opened(benchmark::State& state, void (*open)(Game& game)) {
  Bags bags;
  for (auto _ : state) {
    open(bags.game);
    bags.tree.lay_out();
    state.PauseTiming();
    bags.frame();
    state.ResumeTiming();
  }
}
BENCHMARK_CAPTURE(opened, items, [](Game& game) { items_page::open(game); })->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(opened, upgrade, [](Game& game) { upgrade_page::open(game, {.uid = stash_uid(1)}); })->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(opened, reroll, [](Game& game) { reroll_page::open(game, {.uid = stash_uid(1)}); })->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(opened, enhance, [](Game& game) { enhance_page::open(game); })->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(opened, gear_page, [](Game& game) { gear_page::open(game, stash_uid(7)); })->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(opened, combine, [](Game& game) { combine_page::open(game, {.mode = "gear"}); })->Unit(benchmark::kMillisecond);

void bag_turned(benchmark::State& state) {
  Bags bags;
  GearBag& bag = *bags.game.modal->find_kind<GearBag>();
  for (auto _ : state) {
    bag.show();
    bags.frame();
  }
}
BENCHMARK(bag_turned)->Unit(benchmark::kMillisecond);

void gear_compared(benchmark::State& state) {
  Bags bags;
  BonusList& list = *bags.game.modal->find_kind<BonusList>();
  int piece = 6;
  for (auto _ : state) {
    list.compare(stash_uid(piece++ % stash_rules::MAX_ITEMS));
    bags.frame();
  }
}
BENCHMARK(gear_compared)->Unit(benchmark::kMillisecond);

}  // namespace
