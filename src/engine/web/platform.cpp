#include "engine/system/platform.h"
#include <SDL.h>
#include <emscripten.h>
#include "base/edition.h"
#include "base/files.h"
#include "engine/controls/button.h"
#include "engine/controls/label.h"
#include "engine/system/machine.h"
#include "engine/tree/tree.h"
#include "engine/web/browser_page.h"

// clang-format off
EM_JS(void, page_keep, (const char* path), { Module.keepFile(UTF8ToString(path)); });
// clang-format on

namespace {

Tree* shown = nullptr;

Control* find(std::string_view name) {
  Control *named = nullptr, *button = nullptr, *label = nullptr;
  shown->root().each([&](Node& node) {
    Control* control = node.as_control();
    if (!control || named || !control->shown()) return;
    if (control->name == name) named = control;
    if (auto* one = dynamic_cast<Button*>(control); one && !button && one->text->shown() == name) button = one;
    if (auto* one = dynamic_cast<Label*>(control); one && !label && one->text->shown() == name) label = one;
  });
  return named ? named : button ? button : label;
}

}  // namespace

// For checks of the page: the place of the control of this name, or of the button or label with these words, in shares of the
// picture: "left top width height". Empty when it is not to be seen, or covered.
extern "C" EMSCRIPTEN_KEEPALIVE const char* control_place(const char* name) {
  static std::string answer;
  answer.clear();
  const Control* control = find(name);
  if (!control) return "";
  const Vec2 from = control->to_global({}), to = control->to_global(control->size);
  const Control* top = shown->under((from + to) / 2);
  const bool on_top = top && (top == control || top->is_below(*control));
  if (control->pointer != Pointer::IGNORE && !on_top) return "";
  for (Vec2 part : {from, to - from}) answer += std::to_string(part.x / shown->size().x) + " " + std::to_string(part.y / shown->size().y) + " ";
  return answer.c_str();
}

// Whether the player can leave the page without a question.
extern "C" EMSCRIPTEN_KEEPALIVE int may_close() {
  const auto& asked = Window::current().close_asked;
  return !asked || asked();
}

int64_t machine::start(const std::vector<std::string>&) { return 0; }  // a page starts no programs

namespace platform {

void begin(Tree& tree) {
  shown = &tree;
  edition().system = "Web";
  edition().web = true;
  Page::set_current(browser_page());
  files::changed = [](const std::string& path) { page_keep(path.c_str()); };
}

void give_back_memory() {}  // a page never does
bool has_memory_for_texture(size_t) { return true; }  // it is the browser's
void texture_is_made() {}
bool begin_sound() { return SDL_InitSubSystem(SDL_INIT_AUDIO) == 0; }
int frames_of_sound() { return 2048; }  // they are mixed between the page's frames, which may be long

int each_frame(std::function<bool()> next) {
  static std::function<bool()> frame;
  frame = std::move(next);
  emscripten_set_main_loop([] {
    frame();
    if (!machine::asked_to_quit()) return;
    emscripten_cancel_main_loop();
    emscripten_force_exit(*machine::asked_to_quit());
  }, 0, true);
  return 0;  // nobody comes here
}

}  // namespace platform
