#include "engine/canvas/spare_memory.h"
#include <utility>
#include "base/module_state.h"
#include "engine/system/platform.h"

namespace spare_memory {

static ModuleState<Wishes> wishes;

void give_back() {
  wishes->give_back = true;
  platform::give_back_memory();
}

void set_aside() { wishes->set_aside = true; }

Wishes take_wishes() { return std::exchange(*wishes, {}); }

}  // namespace spare_memory
