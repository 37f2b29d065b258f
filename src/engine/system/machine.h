// The machine around the game: its clipboard, browser, language and battery, other programs, and the end of this one.
// Without a window system it remembers what it was told.
#pragma once
#include <functional>
#include <optional>
#include <string>
#include <vector>
#include "engine/canvas/picture.h"
#include "engine/system/window.h"

namespace machine {

// In a box until the player closes it, and in the terminal. Without a picture of the box the system makes its own.
void tell(const std::string& title, const std::string& words, const Image& box = {});
std::string clipboard();
// As it is outside the game. A browser asks the player first, so the words may come later; none when they refuse.
void ask_for_clipboard(std::function<void(const std::string& words)> take);
void set_clipboard(const std::string& text);
bool open_url(const std::string& url);        // http and https only; given to the browser as one argument, never through a shell
int64_t start(const std::vector<std::string>& program_and_arguments);  // its process id, 0 when it did not start; not ended with the game
std::string locale();                         // "th_TH"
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
  float pixels_in_point = 1;
  bool on = false;
};
Pretended& pretend();

}  // namespace machine
