#include "game/rules/monster_sets.h"
#include "base/package.h"

namespace monster_sets {

Value sets() { return package::document("data/monster_sets.json"); }

}  // namespace monster_sets
