// The upgrade materials a player holds, as the Materials tab lists them, and the picture of any material or currency.
#pragma once
#include <string>
#include <vector>
#include "base/value.h"

namespace material_inventory {

struct Entry { std::string id, name; int64_t count; std::string note; };  // name and note in the player's language

std::string icon_path(const std::string& id);
bool is_boss_material(const std::string& id);
std::vector<Entry> entries(const Value& state);  // only what is held

}  // namespace material_inventory
