#include "engine/app.h"
#include <chrono>
#include <thread>
#include "base/edition.h"
#include "base/frame.h"
#include "engine/net/http.h"
#include "engine/sound/sound.h"
#include "engine/system/sdl_window.h"
#ifdef __EMSCRIPTEN__
#include <emscripten.h>
#endif

namespace {

constexpr Vec2 FIRST_SIZE{1280, 720};
constexpr double SHORT_OF_THE_SCREEN = 0.9;  // of a period: a swap that waits by itself is never made late
constexpr double LONGEST_STEP = 1;  // a slow frame counts in full; after a pause the game goes on where it was

// Measures the frames, and holds them apart when no swap does it: at rest, without a display, or with a driver that does
// not wait for the screen.
class Pace {
 public:
  double since_last_frame() {
    Clock::time_point now = Clock::now();
    return std::min(std::chrono::duration<double>(now - std::exchange(last_, now)).count(), LONGEST_STEP);
  }
  void wait(double period) {
    next_ = std::max(next_ + std::chrono::duration_cast<Clock::duration>(std::chrono::duration<double>(period)), Clock::now());
    std::this_thread::sleep_until(next_);
  }

 private:
  using Clock = std::chrono::steady_clock;
  Clock::time_point next_ = Clock::now(), last_ = next_;
};

}  // namespace

App::App() = default;

App::~App() {
  sound::close();
  renderer_.reset();
  sdl_window::close();
}

bool App::open(const std::string& title) {
  display_open_ = sdl_window::open(sdl_window::Place::SCREEN, title, FIRST_SIZE);
  if (!display_open_) return false;
  renderer_ = std::make_unique<Renderer>();
  renderer_->warm_up();
  return true;
}

int App::run(const std::function<Own<Item>()>& first_scene) {
  sound::open(edition().test_mode || !edition().display);
  tree_.change_scene(first_scene);
#ifdef __EMSCRIPTEN__
  // A page has no loop of its own: the browser calls when the screen wants a frame, and this function never returns.
  static App* const running = this;
  emscripten_set_main_loop([] {
    static Pace pace;
    running->frame(pace.since_last_frame());
    if (!machine::asked_to_quit()) return;
    emscripten_cancel_main_loop();
    emscripten_force_exit(*machine::asked_to_quit());
  }, 0, true);
#endif
  Pace pace;
  while (!machine::asked_to_quit()) {
    frame(pace.since_last_frame());
    bool swapped = display_open_ && !renderer_->costs().resting;
    pace.wait((swapped ? SHORT_OF_THE_SCREEN : 1) / sdl_window::refresh_rate());
  }
  return *machine::asked_to_quit();
}

void App::frame(double seconds) {
  if (display_open_) sdl_window::take_events(tree_);
  auto fit = [this] { tree_.resize(display_open_ ? sdl_window::picture_size() : Window::current().size()); };
  fit();
  http::poll();
  pictures::poll();
  tree_.advance(seconds);
  fit();  // the game may have changed its window just now
  Window::current().set_cursor(tree_.cursor());
  if (display_open_) {
    if (sdl_window::lost_picture()) renderer_->forget_window();
    renderer_->draw(tree_, Window::current().size());
    if (!renderer_->costs().resting) sdl_window::show();
  }
  sound::update(seconds);
  frame::drawn();
}

Image App::capture(Vec2 pixels) {
  if (!renderer_ && sdl_window::open(sdl_window::Place::MEMORY, "", {16, 16})) renderer_ = std::make_unique<Renderer>();
  return renderer_ ? renderer_->capture(tree_, pixels) : Image();
}
