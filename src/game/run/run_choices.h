// Somebody who chooses within a run in the player's place: what a new level gives, what the shop sells, which cards and perks are
// taken. For rehearsals: how much do good choices bring, and how much any?
#pragma once

class Game;
class Random;

namespace run_choices {

// LEVELS is a newcomer who takes what a new level puts before them, and has found neither UPGRADE nor cards nor the shop.
enum class Taste { NONE, LEVELS, ANY, GOOD };
void make(Game& game, Taste taste, Random& dice);  // all that can be chosen now; call it now and then

}  // namespace run_choices
