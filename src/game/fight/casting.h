// A skill is cast: by a press, by a key, by itself, or once more by a talent. What it then does stands in its row (crafts.h).
#pragma once

class Game;

namespace casting {

enum class By { HAND, ITSELF, TALENT };             // a talent's repeat neither waits nor makes the next one wait
bool use(Game& game, size_t skill, By by = By::HAND);
void advance(Game& game, double seconds);           // those that are set to cast themselves, while somebody is in range

}  // namespace casting
