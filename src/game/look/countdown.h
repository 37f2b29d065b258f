// A label that counts down to a moment of the game's time: when a shop closes, a boss returns, a crop is ripe.
#pragma once
#include <cstdint>
#include <functional>
#include "base/geometry.h"
#include "base/task.h"

class Label;
class Node;
class Pages;
class Panel;
class Text;

// `words` say the whole seconds that are left, down to 0. Then `at_end` runs, once: mostly it builds the page anew. It does
// not run for a moment that was over before, or such a page would go on building itself. Counting again on the same label
// takes the place of the count before.
void countdown(Label& label, double until, std::function<Text(int64_t seconds)> words, Action at_end = {});

// The same as a cream pill with a small clock, as most pages show it. Without words it says the time alone: "05:03:10", or
// "2 d 5 h" when that is far.
Label& clock_pill(Pages& game, Node& parent, Rect at, double until, std::function<Text(int64_t seconds)> words = {}, Action at_end = {});
Text time_left(int64_t seconds);

// That pill without words, for those who write their own: they begin so far from its left edge.
Panel& clock_pill_ground(Node& parent, Rect at);
constexpr float clock_pill_margin(float height) { return height * 0.78f + 9; }
