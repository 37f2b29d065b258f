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
  Rect usable = window.screen().usable;
  Vec2 room = usable.size() - window.frame();
  Vec2 size(std::min(float(wanted.width), room.x), std::min(float(wanted.height), room.y));
  Vec2 rest = (room - size) / 2;
  window.set_size(size);
  window.set_position(usable.place() + Vec2(std::trunc(rest.x), std::trunc(rest.y)));
}

}  // namespace

void DisplayMode::apply() const {
  Window& window = Window::current();
  window.set_mode(fullscreen ? Window::FULLSCREEN : borderless ? Window::BORDERLESS : Window::WINDOWED);
  bool covers = window.mode() != Window::WINDOWED;
  window.set_picture_size(covers ? picture_for(resolution, window.screen().size) : Vec2());
  if (!covers) centre(window, resolution);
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
