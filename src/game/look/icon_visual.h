// The soft shadow under icons: 1.1 to the right and 1.7 down, whatever their size.
#pragma once
#include "engine/controls/panel.h"

namespace icon_visual {
void shadow(PictureArea& picture);
}
