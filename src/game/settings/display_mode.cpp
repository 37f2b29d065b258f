#include "game/settings/display_mode.h"
#include <algorithm>
#include "base/edition.h"
#include "engine/system/window.h"

namespace {

// A screen finer than the chosen resolution shows a smaller picture, stretched: that is what makes a large screen cheap.
// The picture keeps the screen's shape.
Vec2 picture_for(Resolution wanted, Vec2 screen) {
  if (float(wanted.width) >= screen.x) return {};
  return screen / std::min(screen.x / float(wanted.width), screen.y / float(wanted.height));
}

}  // namespace

void DisplayMode::apply() const {
  Window& window = Window::current();
  window.set_mode(fullscreen ? Window::FULLSCREEN : borderless ? Window::BORDERLESS : Window::WINDOWED, Vec2(resolution.width, resolution.height));
  bool covers = window.mode() != Window::WINDOWED;
  window.set_picture_size(covers ? picture_for(resolution, window.screen().size) : Vec2());
}

bool DisplayMode::resolution_counts() { return !edition().web || Window::current().screen().size.x > float(RESOLUTIONS[0].width); }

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
