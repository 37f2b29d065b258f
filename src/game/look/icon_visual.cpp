#include "game/look/icon_visual.h"

void icon_visual::shadow(PictureArea& picture) {
  if (!picture.material) picture.shadow = SHADOW;  // a material shades the whole picture by itself
}
