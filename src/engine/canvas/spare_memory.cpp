#include "engine/canvas/spare_memory.h"
#include <algorithm>
#include "base/module_state.h"
#include "engine/canvas/picture_source.h"
#include "engine/system/platform.h"

namespace spare_memory {

static ModuleState<Wishes> asked;

void give_back() {
  asked->give_back = true;
  platform::give_back_memory();
}

void set_aside(double pixels) { asked->set_aside = std::max(asked->set_aside, pixels); }

bool comes() { return GpuTexture::alive() && (asked->give_back || asked->set_aside > 0); }

void settle() {
  pictures::let_go_of_drawn();
  platform::give_back_memory();
}

void forget_pages() { pictures::pages_are_over(); }
void drawn(const Picture& picture) { pictures::let_go_of_drawn(picture); }
void forget(const std::string& picture) { pictures::unask(picture); }

const Wishes& wishes() { return *asked; }
void fulfilled() { *asked = {}; }

}  // namespace spare_memory
