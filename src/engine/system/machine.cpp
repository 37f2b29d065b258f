#include "engine/system/machine.h"
#include <SDL.h>
#include <cstdlib>
#include "base/edition.h"
#include "base/journal.h"
#include "base/json.h"
#include "base/module_state.h"
#include "engine/system/page.h"
#include "engine/system/plain_box.h"

namespace machine {
namespace {

struct State {
  Pretended pretended;
  std::string clipboard;  // where there is no window system
  std::function<void(const std::string& words)> asks_for_clipboard;
  std::optional<int> quit;
};
ModuleState<State> state;

bool has_window_system() { return SDL_WasInit(SDL_INIT_VIDEO) && !state->pretended.on; }

// On Linux a message box is another program. Without a display it shows nothing, and has kept the game waiting for ever.
bool shows_boxes() { return std::string_view(SDL_GetPlatform()) != "Linux" || std::getenv("DISPLAY") || std::getenv("WAYLAND_DISPLAY"); }

}  // namespace

Pretended& pretend() { return state->pretended; }

void tell(const std::string& title, const std::string& words, const Image& box) {
  journal::warn(words);
  if (!shows_boxes()) return;
  if (box.empty() || !plain_box::show(title, box)) SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_INFORMATION, title.c_str(), words.c_str(), nullptr);
}

std::string clipboard() {
  if (state->pretended.on) return state->pretended.clipboard;
  if (!has_window_system()) return state->clipboard;
  char* text = SDL_GetClipboardText();
  std::string copy = text ? text : "";
  SDL_free(text);
  return copy;
}

void ask_for_clipboard(std::function<void(const std::string& words)> take) {
  Page* page = Page::current();
  if (!page) return take(clipboard());
  const bool first = !std::exchange(state->asks_for_clipboard, std::move(take));
  if (first) page->set_callback("TrelvoWindow", "pasted", [](const Value& arguments) { state->asks_for_clipboard(arguments[0].text()); });
  page->run("TrelvoWindow.paste()");
}

void set_clipboard(const std::string& text) {
  if (state->pretended.on) state->pretended.clipboard = text;
  else if (has_window_system()) SDL_SetClipboardText(text.c_str());
  else state->clipboard = text;
  if (Page* page = Page::current()) page->run("navigator.clipboard && navigator.clipboard.writeText(" + json::quoted(text) + ")");
}

bool open_url(const std::string& url) {
  if (url.rfind("https://", 0) != 0 && url.rfind("http://", 0) != 0) return false;
  for (unsigned char c : url) if (c <= ' ' || c == 127) return false;
  if (state->pretended.on) return state->pretended.opened.push_back(url), true;
  if (!edition().display || edition().test_mode) return false;
  if (Page* page = Page::current()) {
    page->run("window.open(" + json::quoted(url) + ", '_blank', 'noopener')");  // a page with an opener could lead the game's own tab elsewhere
    return true;
  }
  return SDL_OpenURL(url.c_str()) == 0;  // one argument of the system's own opener
}

std::string locale() {
  if (state->pretended.on) return state->pretended.locale;
  std::string name = "en";
  SDL_Locale* preferred = SDL_GetPreferredLocales();
  if (preferred && preferred->language) name = std::string(preferred->language) + (preferred->country ? std::string("_") + preferred->country : "");
  SDL_free(preferred);
  return name;
}

Battery battery() {
  if (state->pretended.on) return state->pretended.battery;
  if (!edition().phone) return {};
  Battery battery;
  SDL_PowerState power = SDL_GetPowerInfo(nullptr, &battery.percent);
  battery.charging = power == SDL_POWERSTATE_CHARGING || power == SDL_POWERSTATE_CHARGED;
  return battery;
}

void quit(int exit_code) { state->quit = exit_code; }
std::optional<int> asked_to_quit() { return state->quit; }

}  // namespace machine
