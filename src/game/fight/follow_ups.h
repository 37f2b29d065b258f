// A shot that doesn't end with its hit: it flies on along its line to the next enemy behind, each time for less.
#pragma once

class Game;
struct Bullet;

namespace follow_ups {

void send(Game& game, const Bullet& hit);

}  // namespace follow_ups
