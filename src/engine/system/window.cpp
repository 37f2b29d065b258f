// The window of a game that has none: it remembers what it was told.
#include "engine/system/window.h"
#include "base/module_state.h"
#include "engine/system/current_window.h"

namespace {

class PlainWindow : public Window {
 public:
  Mode mode() const override { return mode_; }
  void set_mode(Mode mode) override {
    mode_ = mode;
    if (mode == WINDOWED) return;
    set_size(screen().size);
    position_ = screen().place;
  }
  Vec2 size() const override { return size_; }
  void set_size(Vec2 size) override {
    if (size == size_) return;
    size_ = size;
    resized.emit();
  }
  Vec2 frame() const override { return mode_ == WINDOWED ? machine::pretend().window_frame : Vec2(); }
  Vec2 position() const override { return position_; }
  void set_position(Vec2 position) override { position_ = position; }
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

Window& Window::current() { return real ? *real : *windows->plain; }

void set_current_window(std::unique_ptr<Window> window) { real = std::move(window); }
