#include "engine/system/platform.h"
#include <emscripten.h>
#include "engine/system/window.h"
#include "engine/web/browser_page.h"

namespace platform {

void begin() { Page::set_current(browser_page()); }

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
