#include "engine/canvas/spare_memory.h"
#include <utility>
#include "base/module_state.h"
#include "engine/system/platform.h"

namespace spare_memory {

static ModuleState<bool> wanted;

void give_back() {
  *wanted = true;
  platform::give_back_memory();
}

bool asked() { return std::exchange(*wanted, false); }

}  // namespace spare_memory
