// Somebody who plays a run in the player's place: takes what a new level gives, buys, draws cards, calls for more monsters. For
// rehearsals: how much do good choices bring, how much any, and how does it go for a newcomer who does one thing after the other?
#pragma once

class Game;
class Random;

namespace run_choices {

// LEVELS is a newcomer who takes what a new level puts before them and presses UPGRADE when it calls, and has found neither cards nor
// the shop.
enum class Taste { NONE, LEVELS, ANY, GOOD };
void make(Game& game, Taste taste, Random& dice);  // all that can be chosen now; call it now and then
bool press(Game& game, Random& dice);              // any one thing that can be done now, skills among them; false: there is none
void dare(Game& game, double wood_every);          // calls for all the monsters there are while the wall is nearly whole; wood once in so many seconds

}  // namespace run_choices
