// Where things stand on each map: the hero, the movable controls around the battlefield, and which parts of the hero the
// scenery hides.
#pragma once
#include <string>
#include <string_view>
#include "base/value.h"

class Game;

namespace runtime_layout {

inline constexpr int MAX_POINTS = 30000, MASK_SIZE = 512;

bool valid(const Value& layout, std::string_view map_id = {});
bool apply(Game& game, const Value& layout);          // false, and nothing changed, when it is not valid for the open map
bool ui_item_supported(const Value& layout, std::string_view id);
bool transform_valid(const Value& transform);

}  // namespace runtime_layout
