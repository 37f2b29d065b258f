// The soft shadow under icons: 1.1 to the right and 1.7 down, whatever their size.
#pragma once
#include "engine/controls/panel.h"

namespace icon_visual {
inline constexpr Color SHADOW = rgb(0x2a1d3c, 0.34);
void shadow(PictureArea& picture, bool grey = false);  // grey: of something that is not chosen
}
