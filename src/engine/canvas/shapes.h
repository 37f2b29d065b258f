// All shapes that draw lists own, as they lie in the renderer's texture.
#pragma once
#include <algorithm>
#include <vector>
#include "engine/canvas/draw_list.h"

namespace shapes {

constexpr uint32_t SHAPES_IN_ROW = 128;  // of the texture; there are only whole rows

struct Slots {
  std::vector<Shape> shapes;
  std::vector<uint32_t> free;
  std::vector<uint64_t> written;                       // for each, the number of the last change
  uint64_t changes = 0;
  uint32_t changed_from = UINT32_MAX, changed_to = 0;  // since the renderer last looked
};
Slots& slots();

}  // namespace shapes
