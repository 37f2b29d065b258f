#include "base/module_state.h"

namespace { AnyModuleState* first = nullptr; }

AnyModuleState::AnyModuleState() : next_(first) { first = this; }
void AnyModuleState::reset_all() { for (AnyModuleState* s = first; s; s = s->next_) s->reset(); }
