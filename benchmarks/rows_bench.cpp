// A ranking of 5,000 players: what it costs to open, to scroll, and to leave alone.
#include <benchmark/benchmark.h>
#include "base/package.h"
#include "engine/controls/button.h"
#include "engine/controls/label.h"
#include "engine/controls/panel.h"
#include "engine/tree/tree.h"
#include "game/look/seen_rows.h"

namespace {

constexpr int PLAYERS = 5000;
constexpr double FRAME = 1.0 / 60;

void fill(Control& row, int which) {
  Panel& ground = row.add<Panel>(BoxStyle::flat(WHITE, 12));
  ground.place({0, 0, row.size.x, 40});
  ground.add<Label>(exact(which + 1), 16).place({8, 0, 44, 40});
  ground.add<Label>(exact("Player " + std::to_string(which)), 16).place({100, 0, 180, 40});
  ground.add<Label>(exact(1'000'000 - 97 * which), 17).place({260, 0, 120, 40});
  ground.add<Button>(exact("Whisper"), 15).place({400, 4, 100, 32});
}

SeenRows& add_list(Tree& tree) {
  SeenRows& list = tree.root().add<SeenRows>();
  list.place({0, 0, 520, 500});
  list.show(PLAYERS, [](int) { return 44.0f; }, fill);
  return list;
}

void rows_open(benchmark::State& state) {
  package::open("");
  Tree tree;
  for (auto _ : state) {
    SeenRows& list = add_list(tree);
    tree.advance(FRAME);
    list.remove();
  }
}
BENCHMARK(rows_open)->Unit(benchmark::kMicrosecond);

// One frame. 0: at rest; 44: a new row in each; 5,000: the thumb is dragged, all rows are new.
void rows_scroll(benchmark::State& state) {
  package::open("");
  Tree tree;
  SeenRows& list = add_list(tree);
  for (auto _ : state) {
    Vec2 to = list.offset() + Vec2(0, float(state.range(0)));
    list.set_offset(to.y < list.range().y ? to : Vec2());
    tree.advance(FRAME);
  }
}
BENCHMARK(rows_scroll)->Arg(0)->Arg(44)->Arg(5000)->Unit(benchmark::kMicrosecond);

}  // namespace
