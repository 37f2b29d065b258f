// What a dish does for the hero who eats it before a run, in words and in the colour of its stars.
#pragma once
#include <string>
#include "base/color.h"
#include "base/locale.h"
#include "base/value.h"

namespace food_words {

const Value& food(const std::string& id);       // as the garden's data has it; none for an unknown one
Text bonus(const std::string& id);              // "HP +5%"
Color tone(const std::string& id);
Text usage(const std::string& id);              // how it comes into a run, and for how long it helps
Text lore(const std::string& id);               // what the camp says about it; none for an unknown one

}  // namespace food_words
