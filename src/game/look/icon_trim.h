// Cuts icons with wide empty borders to a square around what can be seen, so that they fill their place.
#pragma once
#include "engine/canvas/picture.h"

namespace icon_trim {
Picture trimmed(const Picture& picture, double margin = 0.04);
}
