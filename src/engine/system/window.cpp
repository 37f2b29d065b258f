// The window of a game that has none: it remembers what it was told.
#include "engine/system/window.h"
#include <algorithm>
#include <cmath>
#include "base/module_state.h"
#include "engine/system/current_window.h"
#include "engine/system/machine.h"

namespace {

class PlainWindow : public Window {
 public:
  Mode mode() const override { return mode_; }
  void set_mode(Mode mode, Vec2 size) override {
    mode_ = mode;
    Rect place(screen().place, screen().size);
    if (mode == WINDOWED) place = screen().middle(size, machine::pretend().window_frame);
    position_ = place.place();
    set_size(place.size());
  }
  Vec2 size() const override { return size_; }
  Vec2 points() const override { return size_ / machine::pretend().pixels_in_point; }
  void set_size(Vec2 size) override {
    if (size == size_) return;
    size_ = size;
    resized.emit();
  }
  Vec2 position() const override { return position_; }
  Screen screen() const override { return machine::pretend().screen; }
  void set_picture_size(Vec2) override {}
  void set_cursor(Cursor) override {}
  void set_cursor_picture(Cursor, const Picture&, Vec2) override {}
  void set_text_input(bool, Rect) override {}

 private:
  Vec2 size_{1280, 720}, position_;
  Mode mode_ = WINDOWED;
};

struct Windows { std::unique_ptr<Window> plain = std::make_unique<PlainWindow>(); };
ModuleState<Windows> windows;
std::unique_ptr<Window> real;

}  // namespace

Rect Screen::middle(Vec2 size, Vec2 frame) const {
  Vec2 room = usable.size() - frame;
  size = {std::min(size.x, room.x), std::min(size.y, room.y)};
  Vec2 rest = (room - size) / 2;
  return {usable.place() + Vec2(std::trunc(rest.x), std::trunc(rest.y)), size};
}

Window& Window::current() { return real ? *real : *windows->plain; }

void set_current_window(std::unique_ptr<Window> window) { real = std::move(window); }
