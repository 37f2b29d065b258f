// Choices of the player that many places read without knowing the settings object: "tooltip_scale", "glow",
// "hero_quality". The settings publish them here; each reader names what holds until then.
#pragma once
#include <string_view>
#include "base/value.h"

namespace options {
const Value& get(std::string_view name);
void set(std::string_view name, Value value);
}  // namespace options
