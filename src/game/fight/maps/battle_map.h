// The record that places a battlefield on the canvas of 1280 × 720: its picture, the hero's nest, the wall before it, where
// monsters enter and where they stop. Published maps lie in the package, one file each; only those are played on. A developer's
// own ones lie in their folder, and the game can begin with one.
#pragma once
#include <string>
#include "base/value.h"
#include "engine/canvas/picture.h"

namespace battle_map {

inline constexpr const char* PUBLISHED = "data/published_maps/";
inline constexpr const char* ACTIVE = "active.json";  // beside a developer's own maps: {id}, which of them the game begins with
inline constexpr const char* FALLBACK = "battlefield-v0.3.2.png";
std::string own_maps();

bool valid_id(std::string_view id);
bool valid(const Value& map);                  // every place and size is there and makes sense; its layout is judged apart
bool outline_valid(const Value& outline);      // of a wall: a shape that does not cross itself

// By id: these, with the valid ones of a folder over them. Of two with one id the newer art counts.
Value catalog(Value maps, const std::string& folder = own_maps());
Value published(const std::string& id);        // none when there is no such map, or it is not fit to be played on

// Of the game ("assets/…"), a developer's own ("user:maps/images/…"), else from the folder of battlefields. An empty picture when
// there is none, or the name leads elsewhere.
Picture picture(const std::string& name);
Picture field(const Value& stage);             // on which a stage of the content is fought
bool is_own(std::string_view name);            // a picture in the player's folder
std::string picture_file(const std::string& name);  // the same name in full

}  // namespace battle_map
