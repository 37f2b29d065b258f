#include "engine/canvas/spare_memory.h"
#include <utility>
#include "base/module_state.h"
#include "engine/canvas/picture_source.h"
#include "engine/system/platform.h"

namespace spare_memory {

static ModuleState<Wishes> wishes;

void give_back() {
  wishes->give_back = true;
  platform::give_back_memory();
}

void set_aside() { wishes->set_aside = true; }

void settle() {
  pictures::let_go_of_drawn();
  platform::give_back_memory();
}

void forget_pages() { pictures::pages_are_over(); }
void forget(const std::string& picture) { pictures::unask(picture); }

Wishes take_wishes() { return std::exchange(*wishes, {}); }

}  // namespace spare_memory
