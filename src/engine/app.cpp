#include "engine/app.h"
#include <chrono>
#include "base/edition.h"
#include "base/frame.h"
#include "engine/net/http.h"
#include "engine/sound/sound.h"
#include "engine/system/platform.h"
#include "engine/system/sdl_window.h"
#include "engine/system/window.h"

namespace {

constexpr Vec2 FIRST_SIZE{1280, 720};
constexpr double LONGEST_STEP = 1;  // a slow frame counts in full; after a pause the game goes on where it was

class Stopwatch {
 public:
  double since_last_frame() {
    const Clock::time_point now = Clock::now();
    return std::min(std::chrono::duration<double>(now - std::exchange(last_, now)).count(), LONGEST_STEP);
  }

 private:
  using Clock = std::chrono::steady_clock;
  Clock::time_point last_ = Clock::now();
};

}  // namespace

App::App() { platform::begin(tree_); }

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
  return platform::each_frame([this, watch = Stopwatch()]() mutable {
    return frame(watch.since_last_frame());
  });
}

// Nothing where the window shows it already, or the player has minimised it.
bool App::show() {
  if (!sdl_window::in_sight()) return false;
  if (sdl_window::lost_picture()) renderer_->forget_window();
  renderer_->draw(tree_, Window::current().size());
  if (renderer_->costs().resting) return false;
  sdl_window::show();
  return true;
}

bool App::frame(double seconds) {
  frame::passed(seconds);
  if (display_open_) sdl_window::take_events(tree_);
  auto fit = [this] {
    const Vec2 picture = display_open_ ? sdl_window::picture_size() : Window::current().size();
    tree_.resize(picture, std::max(0.1f, picture.x / Window::current().points().x));  // a hidden window may have no size
  };
  fit();
  http::poll();
  pictures::poll();
  tree_.advance(seconds);
  fit();  // the game may have changed its window just now
  Window::current().set_cursor(tree_.cursor());
  const bool shown = display_open_ && show();
  sound::update(seconds);
  frame::drawn();
  return shown;
}

Image App::capture(Vec2 pixels) {
  if (!renderer_ && sdl_window::open(sdl_window::Place::MEMORY, "", {16, 16})) renderer_ = std::make_unique<Renderer>();
  return renderer_ ? renderer_->capture(tree_, pixels) : Image();
}
