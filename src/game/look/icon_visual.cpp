#include "game/look/icon_visual.h"

void icon_visual::shadow(PictureArea& picture, bool grey) {
  if (picture.material) return;  // it shades the whole picture by itself
  picture.shadow = SHADOW;
  if (grey) picture.material = materials::grey();
}
