// Somebody who chooses within a run in the player's place: what a new level gives, what the shop sells, which cards and perks are
// taken. For rehearsals: how much do good choices bring, and how much any?
#pragma once

class Game;
class Random;

namespace run_choices {

enum class Taste { NONE, ANY, GOOD };
void make(Game& game, Taste taste, Random& dice);  // all that can be chosen now; call it now and then

}  // namespace run_choices
