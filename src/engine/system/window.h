// The window and the machine around it. Without a display it answers as a plain 1280 × 720 window would; tests set
// what they need with machine::pretend().
#pragma once
#include <functional>
#include <optional>
#include <string>
#include <vector>
#include "base/signal.h"
#include "base/geometry.h"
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
  virtual void set_size(Vec2 size) = 0;
  virtual Vec2 position() const = 0;
  virtual Screen screen() const = 0;

  // The size at which the picture is rendered; the window may show it stretched. Zero: as large as the window.
  virtual void set_picture_size(Vec2 size) = 0;

  virtual void set_cursor(Cursor shape) = 0;
  virtual void set_cursor_picture(Cursor shape, const class Picture& picture, Vec2 hot_spot) = 0;
  virtual void set_text_input(bool on, Rect caret = {}) = 0;  // the input method, and the keyboard of phones

  Signal<> resized;
  std::function<bool()> close_asked;          // true: the program may end. None: it ends.
};

namespace machine {

void tell(const std::string& title, const std::string& words);  // in a box of the system's own, until the player closes it
std::string clipboard();
void set_clipboard(const std::string& text);
bool open_url(const std::string& url);        // http and https only; given to the browser as one argument, never through a shell
int64_t start(const std::vector<std::string>& program_and_arguments);  // its process id, 0 when it did not start; not ended with the game
std::string locale();                         // "th_TH"
std::string environment(const char* name);
struct Battery { int percent = -1; bool charging = false; };
Battery battery();                            // phones only; percent -1: none
void quit(int exit_code = 0);                 // at the end of this frame
std::optional<int> asked_to_quit();           // with which code; the loop's side

// Tests set what the machine says and read what it was told.
struct Pretended {
  std::string locale, clipboard;
  std::vector<std::string> opened;
  Battery battery;
  Screen screen;
  Vec2 window_frame;
  bool on = false;
};
Pretended& pretend();

}  // namespace machine
