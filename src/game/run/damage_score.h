// Who else has part in the damage test (fight/damage_test.h): the mission before it is settled, its arena is shown to whoever looks
// on, and its score enters the ranking of the stage.
#pragma once

class Game;

namespace damage_score {

void begin(Game& game);         // the player rests before it
void close_arena(Game& game);   // the stage stands there again, also for whoever leaves in the middle
void end(Game& game);           // the score counts when it was measured to the end

}  // namespace damage_score
