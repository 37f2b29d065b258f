// For whoever opens a window: from now on the game asks this one, and no longer the plain one that it begins with.
#pragma once
#include <memory>
#include "engine/system/window.h"

// None: the plain one again.
void set_current_window(std::unique_ptr<Window> window);
