// Maps on the disk, for the tools that draw them: a developer's own ones in their folder, and those that the game plays on in its
// checkout. What cannot be written, or would not be fit to be read, leaves all files as they were.
#pragma once
#include <string>
#include <vector>
#include "game/fight/maps/battle_map.h"

namespace map_store {

inline constexpr const char* PUBLISHED_PICTURES = "assets/published_maps/";

Value document(const std::string& id, const Value& map);  // as it stands in its file

bool save(const std::string& id, const Value& map, const std::string& folder = battle_map::own_maps());

// In words for a developer: what is still missing before a map can be played on.
std::vector<std::string> publish_errors(const std::string& id, const Value& map);

struct Published {
  std::vector<std::string> errors;     // none: it is there
  std::string path;                    // of its document
  Value map;                           // as published: a picture of the developer's own has come along
};
Published publish(const std::string& id, const Value& map, const std::string& folder = battle_map::PUBLISHED, const std::string& picture_folder = PUBLISHED_PICTURES);

}  // namespace map_store
