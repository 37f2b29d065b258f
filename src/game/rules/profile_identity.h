// The player's public look: name, portrait, frame and background.
#pragma once
#include <string>
#include "base/value.h"

namespace profile_identity {

// May the player wear this hero card as a portrait? One that is held, or registered in the book.
bool available(const Value& state, const std::string& hero, const std::string& tier);
bool valid(const Value& state);

}  // namespace profile_identity
