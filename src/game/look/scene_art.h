// Cut-out pictures for the battlefield.
#pragma once
#include <span>
#include <string>
#include "engine/canvas/picture.h"
#include "engine/tree/item.h"

namespace scene_art {

inline constexpr const char* ROOT = "assets/soft_diorama_v1/";

Picture cutout(const std::string& file, const std::string& root = ROOT, const Value& bounds = {});  // bounds: [x, y, width, height]; none: all that can be seen
Rect used_rect(const Picture& picture);                                // around every pixel that can be seen
Own<Item> foreground(const Picture& picture, std::span<const Vec2> outline, Vec2 canvas);  // the part of a full-screen picture within an outline

}  // namespace scene_art
