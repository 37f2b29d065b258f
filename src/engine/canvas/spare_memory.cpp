#include "engine/canvas/spare_memory.h"
#include "base/module_state.h"
#include "engine/canvas/picture_source.h"
#include "engine/system/platform.h"

namespace spare_memory {

static ModuleState<Wishes> asked;

void give_back() {
  asked->give_back = true;
  platform::give_back_memory();
}

void set_aside() { asked->set_aside = true; }

void settle() {
  pictures::let_go_of_drawn();
  platform::give_back_memory();
}

void forget_pages() { pictures::pages_are_over(); }
void forget(const std::string& picture) { pictures::unask(picture); }

const Wishes& wishes() { return *asked; }
void fulfilled() { *asked = {}; }

}  // namespace spare_memory
