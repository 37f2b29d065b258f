// Red dots for combining: results that were not seen yet, a guarantee that is full and, where neither mode nor tier is asked
// for, rare cards that wait to be claimed.
#pragma once
#include <string>
#include "base/value.h"

class Control;
class Game;

namespace combine_waits {

bool waits(const Value& state, const std::string& mode = {}, const std::string& tier = {});  // empty: any
void dot(const Game& game, Control& leads_there, std::string mode = {}, std::string tier = {});

}  // namespace combine_waits
