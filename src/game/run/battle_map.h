// The record that places a battlefield on the canvas of 1280 × 720: its picture, the hero's nest, the wall before it, where
// monsters enter and where they stop. Published maps lie in the package, one file each; only those are played on.
#pragma once
#include <string>
#include "base/value.h"
#include "engine/canvas/picture.h"

namespace battle_map {

inline constexpr const char* MAPS = "data/published_maps/";
inline constexpr const char* FALLBACK = "battlefield-v0.3.2.png";

Value published(const std::string& id);        // none when there is no such map, or it is not fit to be played on
bool valid_id(std::string_view id);
bool valid(const Value& map);                  // every place and size is there and makes sense; its layout is judged apart
bool outline_valid(const Value& outline);      // of a wall: a shape that does not cross itself

// A bare name lies in the folder of battlefields. An empty picture when there is none, or the name leads elsewhere.
Picture picture(const std::string& file);

}  // namespace battle_map
