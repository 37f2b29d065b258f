// The collection book with every card there is: opening its pages, and all cards coming in at once.
#include <benchmark/benchmark.h>
#include "base/package.h"
#include "engine/tree/tree.h"
#include "game/collection/book.h"
#include "game/collection/card_guide_page.h"
#include "game/goods/reward_receipt.h"
#include "game/hub/places.h"
#include "../tests/game/collection/collected.h"

namespace {

void opened(benchmark::State& state, double kept, void (*open)(Game& game)) {
  package::open("");
  Tree tree;
  Game& game = tree.root().add<Game>();
  fill_collection(game, 1, kept);
  open(game);
  tree.advance(1.0 / 60);
  for (auto _ : state) {
    open(game);
    tree.lay_out();
    state.PauseTiming();
    tree.advance(1.0 / 60);
    state.ResumeTiming();
  }
}
void tab(Game& game, const char* caption) { places::open(game, "collection", dict_of("category", caption)); }

BENCHMARK_CAPTURE(opened, book_heroes, 1, [](Game& game) { book::open(game); })->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(opened, book_heroes_to_add, 0, [](Game& game) { book::open(game); })->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(opened, book_monsters, 1, [](Game& game) { tab(game, "Monsters"); })->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(opened, book_boss_parts, 1, [](Game& game) { tab(game, "Boss Parts"); })->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(opened, book_gems, 1, [](Game& game) { tab(game, "GEM"); })->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(opened, book_food, 1, [](Game& game) { tab(game, "Food"); })->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(opened, card_guide, 1, [](Game& game) { card_guide_page::open(game, "jane", "ur"); })->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(opened, everything_collected, 1, [](Game& game) {
  Value before = game.profile->state;
  before.set("collections", Value::list());
  reward_receipt::collection(game, before, {});
})->Unit(benchmark::kMillisecond);

}  // namespace
