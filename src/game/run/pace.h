// How fast a fight goes by: once the frame's time, twice, or sixteen times. Time that the fight gets is cut into short steps,
// so that a fast fight is the same fight.
#pragma once

class Game;

namespace pace {

void advance(Game& game, double frame_seconds);  // each frame; while a page rests the fight, nothing passes

void set_speed(Game& game, double speed);
void apply_chosen(Game& game);                   // what the player chose once, at the start of each wave
bool test_allowed(const Game& game);             // sixteen times: for developers and the server's testers
bool double_allowed(const Game& game);
void toggle_test(Game& game);
void toggle_double(Game& game);

}  // namespace pace
