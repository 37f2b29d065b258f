#include "engine/system/sdl_window.h"
#include <SDL.h>
#include <array>
#include <map>
#include "base/edition.h"
#include "base/journal.h"
#include "engine/canvas/picture.h"
#include "engine/system/current_window.h"
#include "engine/system/machine.h"
#include "engine/system/page.h"
#include "engine/tree/tree.h"

namespace {

struct FreeCursor { void operator()(SDL_Cursor* c) const { SDL_FreeCursor(c); } };
using CursorPtr = std::unique_ptr<SDL_Cursor, FreeCursor>;

SDL_SystemCursor system_cursor(Cursor shape) {
  switch (shape) {
    case Cursor::ARROW: return SDL_SYSTEM_CURSOR_ARROW;
    case Cursor::HAND: return SDL_SYSTEM_CURSOR_HAND;
    case Cursor::TEXT: return SDL_SYSTEM_CURSOR_IBEAM;
    case Cursor::WAIT: return SDL_SYSTEM_CURSOR_WAIT;
    case Cursor::BUSY: return SDL_SYSTEM_CURSOR_WAITARROW;
    case Cursor::RESIZE_ACROSS: return SDL_SYSTEM_CURSOR_SIZEWE;
    case Cursor::RESIZE_DOWN: return SDL_SYSTEM_CURSOR_SIZENS;
    case Cursor::MOVE: return SDL_SYSTEM_CURSOR_SIZEALL;
    case Cursor::FORBIDDEN: return SDL_SYSTEM_CURSOR_NO;
  }
  return SDL_SYSTEM_CURSOR_ARROW;
}

// The frame of a window that has not been seen yet: nobody knows it then, so this is rather too much.
constexpr float LEAST_BAR = 40, USUAL_BAR = 1 / 24.0f;  // points; of the screen's height
constexpr uint32_t SETTLES = 250;                       // milliseconds after a change, until the system has answered

bool lost = false, was_open = false;

class SdlWindow : public Window {
 public:
  SdlWindow(SDL_Window* window, SDL_GLContext context) : window_(window), context_(context) {}
  ~SdlWindow() override {
    cursors_.clear();
    SDL_GL_DeleteContext(context_);
    SDL_DestroyWindow(window_);
  }

  Mode mode() const override { return page_covers || has(SDL_WINDOW_FULLSCREEN_DESKTOP) ? cover_ : WINDOWED; }
  void set_mode(Mode mode, Vec2 size) override {
    Vec2 wanted = mode == WINDOWED ? size : Vec2();
    if (mode == this->mode() && wanted == asked_) return;  // it stays where the player has moved it since
    bool covers = mode != WINDOWED, covered = this->mode() != WINDOWED;
    if (covers) cover_ = mode;
    if (covers && hidden()) place({screen().place, screen().size});  // or it would be seen in its old size first
    if (edition().web) Page::current()->run(covers ? "TrelvoWindow.cover(true)" : "TrelvoWindow.cover(false)");
    else if (covers != covered) SDL_SetWindowFullscreen(window_, covers ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0);
    asked_ = wanted;
    stands_ = covers || edition().web;  // a page gives its canvas the size
    settles_until_ = SDL_GetTicks() + SETTLES;
    settle();
  }

  // Systems answer late, and lose what they are told before that. So each change waits for the one before it: back from the
  // whole screen first, then out of the largest size, then to the size that was asked for.
  void settle() {
    if (stands_ || (!hidden() && !SDL_TICKS_PASSED(SDL_GetTicks(), settles_until_))) return;
    Rect at = middle();
    bool fills = at.size() + frame() == screen().usable.size(), largest = has(SDL_WINDOW_MAXIMIZED);
    if (largest && !fills) {
      SDL_RestoreWindow(window_);
      settles_until_ = SDL_GetTicks() + SETTLES;
      return;
    }
    const bool grows = fills && !hidden();  // a window that nobody sees yet can't be as large as Wayland says, and would be closed
    if (grows) SDL_MaximizeWindow(window_);  // the system knows best how much room there is
    else place(at);
    stands_ = grows || !fills;
  }

  Vec2 size() const override {
    int width = 0, height = 0;
    SDL_GL_GetDrawableSize(window_, &width, &height);
    return {width, height};
  }
  void set_size(Vec2 size) override {
    Vec2 points = size / pixels_in_point();
    SDL_SetWindowSize(window_, int(points.x + 0.5f), int(points.y + 0.5f));
  }
  Vec2 position() const override {
    int x = 0, y = 0;
    SDL_GetWindowPosition(window_, &x, &y);
    return {x, y};
  }

  Screen screen() const override {
    int display = std::max(SDL_GetWindowDisplayIndex(window_), 0);
    SDL_Rect all{0, 0, 1920, 1080}, usable = all;
    SDL_GetDisplayBounds(display, &all);
    SDL_GetDisplayUsableBounds(display, &usable);
    return {{all.w, all.h}, {usable.x, usable.y, usable.w, usable.h}, {all.x, all.y}};
  }

  void set_picture_size(Vec2 size) override { picture_size_ = size; }
  Vec2 picture_size() const { return picture_size_ == Vec2() ? size() : picture_size_; }

  void set_cursor(Cursor shape) override {
    if (shape == shown_) return;
    shown_ = shape;
    CursorPtr& cursor = cursors_[shape];
    if (!cursor) cursor.reset(SDL_CreateSystemCursor(system_cursor(shape)));
    if (cursor) SDL_SetCursor(cursor.get());
  }
  void set_cursor_picture(Cursor shape, const Picture& picture, Vec2 hot_spot) override {
    Image image = picture.image();
    if (image.empty()) return;
    SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormatFrom(image.row(0), image.width(), image.height(), 32, image.width() * 4, SDL_PIXELFORMAT_RGBA32);
    CursorPtr made(surface ? SDL_CreateColorCursor(surface, int(hot_spot.x), int(hot_spot.y)) : nullptr);
    SDL_FreeSurface(surface);
    if (!made) return;
    if (shown_ == shape) SDL_SetCursor(made.get());
    cursors_[shape] = std::move(made);
  }

  void set_text_input(bool on, Rect caret) override {
    if (on != bool(SDL_IsTextInputActive())) on ? SDL_StartTextInput() : SDL_StopTextInput();
    if (!on) return;
    Vec2 to_points = points() / picture_size();
    SDL_Rect at{int(caret.x * to_points.x), int(caret.y * to_points.y), int(caret.width * to_points.x), int(caret.height * to_points.y)};
    SDL_SetTextInputRect(&at);
  }

  Vec2 points() const override {
    int width = 1, height = 1;
    SDL_GetWindowSize(window_, &width, &height);
    return {std::max(width, 1), std::max(height, 1)};
  }
  SDL_Window* window() const { return window_; }
  bool hidden() const { return !shown_once_; }  // one that was minimised is the player's to bring back

  // Some drivers draw the first picture in the size that the window was made with, and make room for the right size with the
  // second: nobody sees those two.
  void show_when_ready() {
    if (shown_once_) return;
    if (pictures_unseen_++ < 2) lost = true;
    else shown_once_ = true, SDL_ShowWindow(window_);
  }
  bool in_sight() const { return hidden() || !(has(SDL_WINDOW_HIDDEN) || has(SDL_WINDOW_MINIMIZED)); }  // what is about to show counts
  bool page_covers = false;   // the screen: in a browser that is the page's business

 private:
  bool has(uint32_t flag) const { return SDL_GetWindowFlags(window_) & flag; }
  Rect middle() const { return screen().middle(asked_ / pixels_in_point(), frame()); }

  // What the system puts around the picture: how far its corner is away, and how much there is in all.
  Rect bars() const {
    int top = 0, left = 0, bottom = 0, right = 0;
    if (SDL_GetWindowBordersSize(window_, &top, &left, &bottom, &right) != 0) return {};
    return {left, top, left + right, top + bottom};
  }
  Vec2 frame() const {
    Vec2 known = bars().size();
    return known == Vec2() ? Vec2(0, std::max(LEAST_BAR, screen().size.y * USUAL_BAR)) : known;
  }
  // With the corner of its frame there.
  void place(Rect at) {
    Vec2 picture = at.place() + bars().place();
    SDL_SetWindowSize(window_, int(at.width), int(at.height));
    SDL_SetWindowPosition(window_, int(picture.x), int(picture.y));
  }

  float pixels_in_point() const { return std::max(size().x / points().x, 0.1f); }

  SDL_Window* window_;
  SDL_GLContext context_;
  Vec2 picture_size_;
  Mode cover_ = FULLSCREEN;   // what a window over the whole screen is called
  Vec2 asked_;                // the size of a window, in pixels
  bool stands_ = true;        // as it was asked to
  bool shown_once_ = false;
  int pictures_unseen_ = 0;
  uint32_t settles_until_ = 0;
  std::map<Cursor, CursorPtr> cursors_;
  Cursor shown_ = Cursor::ARROW;
};

SdlWindow* current = nullptr;

Key key_of(SDL_Keycode code) {
  if (code >= SDLK_a && code <= SDLK_z) return Key(int(Key::A) + code - SDLK_a);
  if (code >= SDLK_0 && code <= SDLK_9) return Key(int(Key::DIGIT_0) + code - SDLK_0);
  if (code >= SDLK_F1 && code <= SDLK_F12) return Key(int(Key::F1) + code - SDLK_F1);
  switch (code) {
    case SDLK_ESCAPE: case SDLK_AC_BACK: return Key::ESCAPE;  // a phone's back button
    case SDLK_RETURN: case SDLK_KP_ENTER: return Key::ENTER;
    case SDLK_TAB: return Key::TAB;
    case SDLK_SPACE: return Key::SPACE;
    case SDLK_BACKSPACE: return Key::BACKSPACE;
    case SDLK_DELETE: return Key::DELETE;
    case SDLK_LEFT: return Key::LEFT;
    case SDLK_RIGHT: return Key::RIGHT;
    case SDLK_UP: return Key::UP;
    case SDLK_DOWN: return Key::DOWN;
    case SDLK_HOME: return Key::HOME;
    case SDLK_END: return Key::END;
    case SDLK_PAGEUP: return Key::PAGE_UP;
    case SDLK_PAGEDOWN: return Key::PAGE_DOWN;
  }
  return Key::OTHER;
}

// Under a Thai layout no key writes a Q, and under a French one the digits need Shift. Then a key is what stands on it besides.
Key key_of(const SDL_Keysym& pressed) {
  const Key named = key_of(pressed.sym);
  const int letter = pressed.scancode - SDL_SCANCODE_A, digit = pressed.scancode - SDL_SCANCODE_1;
  if (named != Key::OTHER) return named;
  if (digit >= 0 && digit < 10) return Key(int(Key::DIGIT_0) + (digit + 1) % 10);
  return pressed.sym > 127 && letter >= 0 && letter < 26 ? Key(int(Key::A) + letter) : Key::OTHER;
}

PointerButton button_of(uint8_t button) {
  return button == SDL_BUTTON_LEFT ? PointerButton::LEFT : button == SDL_BUTTON_RIGHT ? PointerButton::RIGHT : button == SDL_BUTTON_MIDDLE ? PointerButton::MIDDLE : PointerButton::NONE;
}

InputEvent made(InputEvent::Kind kind, SDL_Keymod held = SDL_GetModState()) {
  InputEvent event;
  event.kind = kind;
  event.shift = held & KMOD_SHIFT;
  event.ctrl = held & (KMOD_CTRL | KMOD_GUI);
  event.alt = held & KMOD_ALT;
  return event;
}

std::optional<InputEvent> pointer_event(const SDL_Event& e, Vec2 scale) {
  if (e.type == SDL_MOUSEMOTION) {
    InputEvent event = made(InputEvent::MOVE);
    event.at = Vec2(e.motion.x, e.motion.y) * scale;
    return event;
  }
  if (e.type == SDL_MOUSEWHEEL) {
    InputEvent event = made(InputEvent::WHEEL);
    event.at = Vec2(e.wheel.mouseX, e.wheel.mouseY) * scale;
    float way = e.wheel.direction == SDL_MOUSEWHEEL_FLIPPED ? -1.0f : 1.0f;
    event.wheel = e.wheel.preciseY * way;
    event.wheel_across = e.wheel.preciseX * way;
    return event;
  }
  if (e.type != SDL_MOUSEBUTTONDOWN && e.type != SDL_MOUSEBUTTONUP) return std::nullopt;
  InputEvent event = made(e.type == SDL_MOUSEBUTTONDOWN ? InputEvent::PRESS : InputEvent::RELEASE);
  event.at = Vec2(e.button.x, e.button.y) * scale;
  event.button = button_of(e.button.button);
  event.twice = e.button.clicks == 2;
  if (event.button == PointerButton::NONE) return std::nullopt;
  return event;
}

// Fingers get small numbers, the first one 0, for as long as they touch.
std::optional<InputEvent> touch_event(const SDL_Event& e, Vec2 size) {
  static std::vector<SDL_FingerID> fingers;
  if (e.type != SDL_FINGERDOWN && e.type != SDL_FINGERMOTION && e.type != SDL_FINGERUP) return std::nullopt;
  auto found = std::find(fingers.begin(), fingers.end(), e.tfinger.fingerId);
  if (found == fingers.end()) {
    if (e.type != SDL_FINGERDOWN) return std::nullopt;
    found = std::find(fingers.begin(), fingers.end(), SDL_FingerID(-1));
    if (found == fingers.end()) found = fingers.insert(found, SDL_FingerID(-1));
    *found = e.tfinger.fingerId;
  }
  InputEvent event = made(e.type == SDL_FINGERDOWN ? InputEvent::TOUCH_DOWN : e.type == SDL_FINGERUP ? InputEvent::TOUCH_UP : InputEvent::TOUCH_MOVE);
  event.finger = int(found - fingers.begin());
  event.at = Vec2(e.tfinger.x, e.tfinger.y) * size;
  if (e.type == SDL_FINGERUP) *found = SDL_FingerID(-1);
  return event;
}

std::optional<InputEvent> key_event(const SDL_Event& e) {
  static bool command = false;  // Ctrl+C under a Thai layout writes a letter as well, right behind the key: nobody has typed it
  if (e.type == SDL_TEXTINPUT && command) return std::nullopt;
  if (e.type == SDL_TEXTINPUT || e.type == SDL_TEXTEDITING) {
    InputEvent event = made(e.type == SDL_TEXTINPUT ? InputEvent::TYPED : InputEvent::COMPOSING);
    event.text = e.type == SDL_TEXTINPUT ? e.text.text : e.edit.text;
    return event;
  }
  if (e.type != SDL_KEYDOWN && e.type != SDL_KEYUP) return std::nullopt;
  // In a slow frame Ctrl may have been let go already: what counts is how it was when the key went down.
  InputEvent event = made(e.type == SDL_KEYDOWN ? InputEvent::KEY_DOWN : InputEvent::KEY_UP, SDL_Keymod(e.key.keysym.mod));
  event.key = key_of(e.key.keysym);
  event.repeated = e.key.repeat;
  command = event.kind == InputEvent::KEY_DOWN && event.ctrl && !event.alt;  // both together are AltGr
  if (event.key == Key::OTHER) event.text = SDL_GetKeyName(e.key.keysym.sym);
  return event;
}

void window_event(const SDL_WindowEvent& e, Tree& tree) {
  switch (e.event) {
    case SDL_WINDOWEVENT_SIZE_CHANGED: lost = true; current->resized.emit(); break;
    case SDL_WINDOWEVENT_EXPOSED: case SDL_WINDOWEVENT_SHOWN: case SDL_WINDOWEVENT_RESTORED: lost = true; break;
    case SDL_WINDOWEVENT_FOCUS_LOST: tree.send(made(InputEvent::FOCUS_LOST)); break;
    case SDL_WINDOWEVENT_FOCUS_GAINED: tree.send(made(InputEvent::FOCUS_GAINED)); break;
  }
}

// Where there is no display SDL takes a driver that shows nothing, also when nobody has named it.
bool can_be_seen() {
  std::string_view driver = SDL_GetCurrentVideoDriver();
  return SDL_GetHint(SDL_HINT_VIDEODRIVER) || (driver != "offscreen" && driver != "dummy");
}

// X11 ends a program at its first error, unless somebody listens.
void outlive_errors_of_x11() {
  using Listener = int (*)(void* display, void* error);
  void* const x11 = SDL_LoadObject("libX11.so.6");
  const auto listen = reinterpret_cast<Listener (*)(Listener)>(x11 ? SDL_LoadFunction(x11, "XSetErrorHandler") : nullptr);
  if (listen) listen([](void*, void*) { return 0; });
}

// The library would have only the canvas cover the screen, and hide what the page shows besides.
void listen_to_page(Page& page) {
  page.set_callback("TrelvoWindow", "changed", [](const Value& arguments) {
    if (!current) return;
    current->page_covers = arguments[0].flag();
    current->mode_changed.emit();
  });
}

void close_asked() {
  auto asked = current->close_asked;
  if (!asked || asked()) machine::quit();
}

}  // namespace

#if defined(__has_feature)
#if __has_feature(address_sanitizer)
// Graphics drivers keep memory when they are unloaded, and then nobody can tell whose it was. So a program that has
// drawn is not searched for leaks.
extern "C" int __lsan_is_turned_off() { return was_open; }
#endif
#endif

namespace sdl_window {

bool open(Place place, const std::string& title, Vec2 size) {
  if (current) return true;
  SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");  // the tree makes mouse events from fingers itself
  SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
  SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");
  SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1");
  SDL_SetHint(SDL_HINT_EMSCRIPTEN_KEYBOARD_ELEMENT, "#canvas");  // other inputs of the page keep their own keys
  bool memory = place == Place::MEMORY;
  // The other way to OpenGL ends the whole program when the driver does not load, without a word.
  static void* const egl = edition().web ? nullptr : SDL_LoadObject("libEGL.so.1");
  if (egl) SDL_SetHint(SDL_HINT_VIDEO_X11_FORCE_EGL, "1");
  else if (!edition().web) outlive_errors_of_x11();
  if (memory) SDL_SetHintWithPriority(SDL_HINT_VIDEODRIVER, "offscreen", SDL_HINT_OVERRIDE);
  if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) {
    journal::say(std::string("No window: ") + SDL_GetError());
    return false;
  }
  if (!memory && !can_be_seen()) {
    journal::say("No window: there is no display");
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
    return false;
  }
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
  SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);
  uint32_t flags = SDL_WINDOW_OPENGL | SDL_WINDOW_HIDDEN | SDL_WINDOW_RESIZABLE | (memory ? 0 : SDL_WINDOW_ALLOW_HIGHDPI);
  SDL_Window* window = SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, int(size.x), int(size.y), flags);
  SDL_GLContext context = window ? SDL_GL_CreateContext(window) : nullptr;
  if (!context) {
    journal::say(std::string("No OpenGL: ") + SDL_GetError());
    if (window) SDL_DestroyWindow(window);
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
    return false;
  }
  SDL_GL_SetSwapInterval(memory ? 0 : 1);
  SDL_StopTextInput();  // fields ask for it
  auto made = std::make_unique<SdlWindow>(window, context);
  current = made.get();
  was_open = true;
  set_current_window(std::move(made));
  if (Page* page = Page::current()) listen_to_page(*page);
  return true;
}

void close() {
  if (!current) return;
  current = nullptr;
  set_current_window(nullptr);
  SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

bool is_open() { return current; }

void take_events(Tree& tree) {
  if (current) current->settle();
  SDL_Event e;
  while (current && SDL_PollEvent(&e)) {
    Vec2 scale = tree.size() / current->points();
    if (e.type == SDL_QUIT) close_asked();
    else if (e.type == SDL_WINDOWEVENT) window_event(e.window, tree);
    else if (auto pointer = pointer_event(e, scale)) tree.send(*pointer);
    else if (auto touch = touch_event(e, tree.size())) tree.send(*touch);
    else if (auto key = key_event(e)) tree.send(*key);
  }
}

bool in_sight() { return current && current->in_sight(); }
bool lost_picture() { return std::exchange(lost, false); }
void show() {
  if (!current) return;
  current->show_when_ready();
  SDL_GL_SwapWindow(current->window());
}
Vec2 picture_size() { return current ? current->picture_size() : Window::current().size(); }

double refresh_rate() {
  SDL_DisplayMode mode;
  bool known = current && SDL_GetWindowDisplayMode(current->window(), &mode) == 0 && mode.refresh_rate > 0;
  return known ? mode.refresh_rate : 60;
}

}  // namespace sdl_window
