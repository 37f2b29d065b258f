// The record that places a battlefield on the canvas of 1280 × 720: its picture, the hero's nest, the wall before it, where
// monsters enter and where they stop. Published maps lie in the package, one file each.
#pragma once
#include <string>
#include "base/value.h"

namespace battle_map {

Value published(const std::string& id);        // none when there is no such map, or it is not fit to be played on

}  // namespace battle_map
