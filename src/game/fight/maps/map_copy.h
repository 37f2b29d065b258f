// A place that was set well on one map, for many others at once: where the hero stands, the way of the monsters, or the wall. What
// belongs to these maps elsewhere follows: their published copies and the layouts of the screen. All is checked before the first
// file is written, and either all of them change or none.
#pragma once
#include <string>
#include <vector>
#include "base/value.h"

namespace map_copy {

using Groups = std::vector<std::string>;             // "placement", "route", "boundary"

Value merge_profile(Value map, const Value& source, const Groups& groups);
Value merge_layout(Value layout, const Value& source, const Groups& groups);

// Where the maps' documents lie, and which layout somebody is working on.
struct Places {
  std::string maps, published;
  std::string layouts, game_layouts;                 // a developer's own, and those of the game, which are written to the former
  std::string open_layout_file;
  Value open_layout;
};
struct Copied {
  std::string error;                                 // in words for a developer; empty when all is written
  Value maps;                                        // as they are now, by id
};
Copied apply(const Value& maps, const Value& source, const Groups& groups, const Places& places);

}  // namespace map_copy
