// A label that counts down to a moment of the game's time: when a shop closes, a boss returns, a crop is ripe.
#pragma once
#include <cstdint>
#include <functional>
#include "base/task.h"

class Label;
class Text;

// `words` say the whole seconds that are left, down to 0. Then `at_end` runs, once: mostly it builds the page anew. It does
// not run for a moment that was over before, or such a page would go on building itself. Counting again on the same label
// takes the place of the count before.
void countdown(Label& label, double until, std::function<Text(int64_t seconds)> words, Action at_end = {});
