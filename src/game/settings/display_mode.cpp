#include "game/settings/display_mode.h"
#include <algorithm>
#include <cmath>
#include "base/edition.h"
#include "engine/system/window.h"

namespace {

// A screen finer than the chosen resolution shows a smaller picture, stretched: that is what makes a large screen cheap.
// The picture keeps the screen's shape.
Vec2 picture_for(Resolution wanted, Vec2 screen) {
  if (float(wanted.width) >= screen.x) return {};
  return screen / std::min(screen.x / float(wanted.width), screen.y / float(wanted.height));
}

void centre(Window& window, Resolution wanted) {
  Rect room = window.screen().usable;
  Vec2 size(std::min(float(wanted.width), room.width), std::min(float(wanted.height), room.height)), rest = (room.size() - size) / 2;
  window.set_size(size);
  window.set_position(room.place() + Vec2(std::trunc(rest.x), std::trunc(rest.y)));
}

}  // namespace

void DisplayMode::apply() const {
  Window& window = Window::current();
  bool covers = fullscreen || borderless;
  Vec2 screen = window.screen().size;
  window.set_mode(fullscreen ? Window::FULLSCREEN : Window::WINDOWED);
  if (!edition().web) window.set_borderless(borderless && !fullscreen);
  window.set_picture_size(covers ? picture_for(resolution, screen) : Vec2());
  if (fullscreen) return;
  if (!borderless) return centre(window, resolution);
  window.set_size(screen);
  window.set_position(window.screen().place);
}

DisplayMode DisplayMode::read(const SettingsFile& file) {
  DisplayMode mode;
  mode.fullscreen = file.get("display", "fullscreen").flag();
  mode.borderless = file.get("display", "borderless").flag() && !mode.fullscreen && !edition().web;
  const Value& size = file.get("display", "resolution");
  for (Resolution known : RESOLUTIONS) {
    if (size.size() == 2 && size[0].kind() == Value::WHOLE && size[1].kind() == Value::WHOLE && size[0].whole() == known.width && size[1].whole() == known.height) mode.resolution = known;
  }
  return mode;
}
