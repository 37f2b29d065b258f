// Who a hero is, on a card beside the pointer: their title and the first two chapters of what is told about them.
#pragma once
#include <string>
#include "engine/controls/control.h"

namespace lore_card {

Own<Control> build(const std::string& hero, float wide);  // none for somebody about whom nothing is told

}  // namespace lore_card
