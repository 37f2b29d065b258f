// What a player waits for when a full page opens: the frame, 500 dressed controls, layout and every text.
#include <benchmark/benchmark.h>
#include "base/package.h"
#include "engine/tree/tree.h"
#include "game/hub/game.h"

namespace {

// Like a page of the market: a hundred rows of a panel, a picture, two texts and a button.
void fill(Game& game, Panel& body, int round) {
  for (int i = 0; i < 100; i++) {
    Panel& row = game.panel(body, {20 + i % 5 * 230, 80 + i / 5 * 26, 226, 24}, Game::GLASS_CLEAR);
    game.picture(row, "assets/ui/imagegen_v0769/base/coin.png", {4, 2, 20, 20});
    game.label(row, "Gem Fragment", {28, 2, 90, 20}, 13);
    game.label(row, exact(round * 1000 + i), {120, 2, 40, 20}, 13);
    game.button(row, i % 2 ? Text("Sell") : Text("Upgrade"), {164, 1, 60, 22}, [] {}, 12);
  }
}

void modal_open_500(benchmark::State& state) {
  package::open("");
  Tree tree;
  Game& game = tree.root().add<Game>();
  int round = 0;
  for (auto _ : state) {
    fill(game, game.open_modal("MARKET", 690, 1200), ++round);
    tree.lay_out();
    int controls = 0;
    game.modal->each([&](Node& node) {  // each text as it will be drawn
      controls += bool(node.as_control());
      if (auto* label = dynamic_cast<Label*>(&node)) benchmark::DoNotOptimize(label->block());
      if (auto* button = dynamic_cast<Button*>(&node)) benchmark::DoNotOptimize(text_width(button->text, button->font(), button->text_size));
    });
    state.counters["controls"] = controls;
    state.PauseTiming();
    tree.advance(1.0 / 60);
    state.ResumeTiming();
  }
}
BENCHMARK(modal_open_500)->Unit(benchmark::kMillisecond);

}  // namespace
