#include "game/run/battle_map.h"
#include "base/package.h"
#include "game/hud/runtime_layout.h"

namespace battle_map {

Value published(const std::string& id) {
  const Value profile = package::document("data/published_maps/" + id + ".json")["profile"];
  return runtime_layout::valid(profile["layout"], id) ? profile : Value();
}

}  // namespace battle_map
