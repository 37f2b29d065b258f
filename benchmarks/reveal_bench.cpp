// Ten UR cards in a row: their light while they are closed and open, and the moment of each. Own work only, without OpenGL's.
#include <chrono>
#include <thread>
#include "game/gacha/reveal_page.h"
#include "game/hub/game.h"
#include "game/settings/user_settings.h"
#include "measured_window.h"

namespace {

struct Reveal : MeasuredWindow {
  explicit Reveal(benchmark::State& state) : MeasuredWindow(state, {640, 360}) {  // OpenGL in software is slow, and not what is measured
    if (!renderer) return;
    game.settings->auto_skip = true;
    Value cards = Value::list();
    for (const char* hero : {"saki", "joy", "jane", "lin", "max", "rose", "john", "noah", "emily", "lucas"}) cards.push(dict_of("hero_id", hero, "tier_id", "ur"));
    reveal_page::open(game, {.rewards = cards, .back = [] {}});
    run(60);
  }
  void run(int count) { while (count--) wait(), frame(); }
  void wait() {                                 // pictures come as they do for players
    std::this_thread::sleep_for(std::chrono::duration<double>(STEP));
    pictures::poll();
  }
  void press(const char* name) { if (Button* button = game.find<Button>(name); button && button->shown()) button->press(); }

  Game& game = tree.root().add<Game>();
};

void ten_closed(benchmark::State& state) {
  Reveal reveal(state);
  if (reveal.renderer) reveal.measure(state, [&reveal] { reveal.wait(); });
}
BENCHMARK(ten_closed)->Apply(frames<100>);

void ten_celebrated(benchmark::State& state) {
  constexpr int EACH = 150;
  Reveal reveal(state);
  if (!reveal.renderer) return;
  reveal.press(reveal_page::OPEN_ALL);
  reveal.run(60);
  reveal.measure(state, [&reveal, frame = 0]() mutable {
    reveal.wait();
    const int moment = frame++ % EACH;
    if (moment == 10) reveal.press("CutsceneSkip");
    if (moment == EACH - 1) reveal.press("CelebrationContinue");
  });
}
BENCHMARK(ten_celebrated)->Apply(frames<450>);

void ten_open(benchmark::State& state) {
  Reveal reveal(state);
  if (!reveal.renderer) return;
  reveal.press(reveal_page::OPEN_ALL);
  while (reveal.game.gacha_animating) {
    reveal.frame();
    for (const char* name : {"CutsceneSkip", "CelebrationContinue"}) reveal.press(name);
  }
  reveal.run(60);
  reveal.measure(state, [&reveal] { reveal.wait(); });
}
BENCHMARK(ten_open)->Apply(frames<100>);

}  // namespace
