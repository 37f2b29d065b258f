// Ten UR cards in a row: their light while they are closed and open, and the moment of each. Own work only, without OpenGL's.
#include <benchmark/benchmark.h>
#include <algorithm>
#include <functional>
#include "base/clocks.h"
#include "engine/app.h"
#include "engine/system/sdl_window.h"
#include "game/gacha/reveal_page.h"
#include "game/hub/game.h"
#include "game/settings/user_settings.h"

namespace {

constexpr Vec2 ROOM{640, 360};  // OpenGL in software is slow, and not what is measured

struct Reveal {
  explicit Reveal(benchmark::State& state) {
    if (!sdl_window::open(sdl_window::Place::MEMORY, "", ROOM)) {
      state.SkipWithError("no OpenGL here");
      return;
    }
    renderer = std::make_unique<Renderer>();
    game.settings->auto_skip = true;
    Value cards = Value::list();
    for (const char* hero : {"saki", "joy", "jane", "lin", "max", "rose", "john", "noah", "emily", "lucas"}) cards.push(dict_of("hero_id", hero, "tier_id", "ur"));
    reveal_page::open(game, {.rewards = cards, .back = [] {}});
    for (int i = 0; i < 60; i++) frame();
  }
  ~Reveal() {
    renderer.reset();
    sdl_window::close();
  }

  double frame() {
    const double began = clocks::worked();
    tree.advance(1.0 / 60);
    const double advanced = clocks::worked() - began;
    renderer->draw(tree, ROOM);
    return advanced + renderer->costs().own_ms / 1000;
  }
  void press(const char* name) { if (Button* button = game.find<Button>(name); button && button->shown()) button->press(); }

  Tree tree;
  std::unique_ptr<Renderer> renderer;
  Game& game = tree.root().add<Game>();
};

void measure(benchmark::State& state, Reveal& reveal, const std::function<void(int frame)>& play) {
  std::vector<double> all;
  for (auto _ : state) {
    play(int(all.size()));
    const double seconds = reveal.frame();
    all.push_back(seconds * 1000);
    state.SetIterationTime(seconds);
  }
  std::sort(all.begin(), all.end());
  state.counters["median"] = all[all.size() / 2];
  state.counters["95th"] = all[all.size() * 95 / 100];
  state.counters["worst"] = all.back();
}

void ten_closed(benchmark::State& state) {
  Reveal reveal(state);
  if (reveal.renderer) measure(state, reveal, [](int) {});
}
BENCHMARK(ten_closed)->UseManualTime()->Unit(benchmark::kMillisecond)->Iterations(100);

void ten_celebrated(benchmark::State& state) {
  constexpr int EACH = 150;
  Reveal reveal(state);
  if (!reveal.renderer) return;
  reveal.press(reveal_page::OPEN_ALL);
  for (int i = 0; i < 60; i++) reveal.frame();
  measure(state, reveal, [&reveal](int frame) {
    if (frame % EACH == 10) reveal.press("CutsceneSkip");
    if (frame % EACH == EACH - 1) reveal.press("CelebrationContinue");
  });
}
BENCHMARK(ten_celebrated)->UseManualTime()->Unit(benchmark::kMillisecond)->Iterations(450);

void ten_open(benchmark::State& state) {
  Reveal reveal(state);
  if (!reveal.renderer) return;
  reveal.press(reveal_page::OPEN_ALL);
  while (reveal.game.gacha_animating) {
    reveal.frame();
    for (const char* name : {"CutsceneSkip", "CelebrationContinue"}) reveal.press(name);
  }
  for (int i = 0; i < 60; i++) reveal.frame();
  measure(state, reveal, [](int) {});
}
BENCHMARK(ten_open)->UseManualTime()->Unit(benchmark::kMillisecond)->Iterations(100);

}  // namespace
