// A skill is cast: by a press, by a key, by itself, with a shot, or once more by a talent. What it then does stands in its row
// (crafts.h).
#pragma once
#include <cstddef>

class Game;
struct Enemy;

namespace casting {

enum class By { HAND, ITSELF, SHOT, TALENT };       // the last two neither wait nor make the next one wait
bool use(Game& game, size_t skill, By by = By::HAND);
bool finds_somebody(Game& game, size_t skill);        // false: cast now, it would hit nobody
void with_shot(Game& game, Enemy& target);          // now and then a mage's shot casts one of their skills

bool can_cast_itself(const Game& game, size_t skill);
bool toggle(Game& game, size_t skill);              // from now on it casts itself, or no longer
void advance(Game& game, double seconds);           // those that do, while somebody is in range

}  // namespace casting
