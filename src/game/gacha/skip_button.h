// "Skip" below an opening animation, with a tick that skips all that come. Both work at every moment, also while the
// server is asked: they change nothing that the player owns.
#pragma once
#include <functional>
#include "engine/tree/tween.h"

class Game;

namespace skip_button {

inline constexpr const char *NAME = "RevealSkip", *ALWAYS = "AutoSkip";

// `finish` puts the page where the animation would have ended.
void attach(Game& game, Node& page, Vec2 at, Tween opening, std::function<void()> finish);

}  // namespace skip_button
