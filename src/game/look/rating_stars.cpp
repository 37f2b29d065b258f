#include "game/look/rating_stars.h"
#include <algorithm>
#include "base/format.h"
#include "engine/canvas/picture.h"

std::string rating_stars::bbcode(int count, int pixels) {
  const char* image = pixels <= 22 && pictures::has(SMALL_IMAGE) ? SMALL_IMAGE : IMAGE;
  std::string star = format::fill("[img=%dx%d]%s[/img]", pixels, pixels, image), row;
  for (int i = std::clamp(count, 0, 6); i > 0; i--) row += star;
  return row;
}
