// The window. Without a display it answers as a plain 1280 × 720 window would, on the screen of machine::pretend().
#pragma once
#include <functional>
#include "base/geometry.h"
#include "base/signal.h"
#include "engine/system/input.h"

struct Screen {
  Vec2 size{1920, 1080};
  Rect usable{0, 0, 1920, 1040};              // without task bars
  Vec2 place;
  // Where a window stands in the middle of that: the corner of its frame, and as much of its size as there is room for when
  // the system puts a frame around it.
  Rect middle(Vec2 size, Vec2 frame) const;
};

class Window {
 public:
  enum Mode { WINDOWED, FULLSCREEN, BORDERLESS };  // the latter two cover the screen; only the player tells them apart
  virtual ~Window() = default;
  static Window& current();

  virtual Mode mode() const = 0;
  virtual void set_mode(Mode mode, Vec2 size) = 0;  // size: in pixels, of a window; it stands in the middle of the screen
  virtual Vec2 size() const = 0;              // in pixels
  virtual Vec2 points() const = 0;            // in points: about as large on every screen, where a phone has two or three pixels to each
  virtual void set_size(Vec2 size) = 0;
  virtual Vec2 position() const = 0;
  virtual Screen screen() const = 0;

  // The size at which the picture is rendered; the window may show it stretched. Zero: as large as the window.
  virtual void set_picture_size(Vec2 size) = 0;

  virtual void set_cursor(Cursor shape) = 0;
  virtual void set_cursor_picture(Cursor shape, const class Picture& picture, Vec2 hot_spot) = 0;
  virtual void set_text_input(bool on, Rect caret = {}) = 0;  // the input method, and the keyboard of phones

  Signal<> resized;
  Signal<> mode_changed;                      // but not by set_mode(): a browser covers the screen with the next press, and stops when the player says so
  std::function<bool()> close_asked;          // true: the program may end. None: it ends.
};
