// Small things that the tests of the rules share.
#pragma once
#include "base/package.h"
#include "base/value.h"

namespace fixture {

// The hero pictures are baked, and rules need none of them: only that they are named.
inline void pretend_pictures() {
  const Value heroes = package::document("data/core/heroes.json")["heroes"];
  for (const auto& hero : heroes.items()) {
    const auto& assets = hero["assets"];
    for (const char* key : {"portrait", "field"}) package::pretend(assets[key].text(), Value::dict());
    for (const auto& [tier, path] : assets["cards"].entries()) package::pretend(path.text(), Value::dict());
  }
}

}  // namespace fixture
