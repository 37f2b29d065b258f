// Cuts a polygon into triangles, also one with notches.
#pragma once
#include <cstdint>
#include <span>
#include <vector>
#include "base/geometry.h"

namespace triangles {

// Three corners for each triangle, as places in `outline`; the outline runs either way round and does not cross itself.
// Good until the next call.
const std::vector<uint16_t>& fill(std::span<const Vec2> outline);

}  // namespace triangles
