#pragma once
#include <memory>
#include "engine/system/window.h"

// None: the plain one again.
void set_current_window(std::unique_ptr<Window> window);
