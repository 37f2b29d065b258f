// Which monsters live on which stage, as the packaged casts list them.
#pragma once
#include "base/value.h"

namespace monster_sets {

Value sets();  // data/monster_sets.json: "stage_01" -> {normal, boss, …}

}  // namespace monster_sets
