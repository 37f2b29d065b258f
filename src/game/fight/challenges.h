// Extra fights that the player calls into a mission. For experience, blood or silver a pack of tougher monsters comes, for a
// charge that comes back with time; wood is a ladder of levels, each called when the one before is cleared.
//
// The buttons read game.fight.challenges and call summon(); an id is also the name of its icon.
#pragma once
#include <string>
#include <vector>

class Game;
struct Enemy;

struct Challenge {
  std::string id;               // "exp", "blood", "silver", "wood"
  int reward = 0;               // for the whole pack; for wood: for each level
  int charges = 1;
  double clock = 0;             // seconds towards the next charge
};

struct Challenges {
  std::vector<Challenge> all;   // in the order of their buttons
  double seconds = 0;           // of the mission: before OPEN_AFTER only wood can be called
  double called_at = 0;         // the latest of them, in the same time; 0: none in this run
  int wood_level = 1;           // the next one or the one that is on; above the last when all are cleared
  int wood_left = 0;            // who still stands of the level that is on

  // ---- as the data says ----
  int pack = 1, most_charges = 2;
  double recharge_seconds = 90, pack_hp = 1;
  int wood_levels = 0, boss_every = 5;
  double wood_hp_step = 0, wood_attack_step = 0;

  static constexpr double OPEN_AFTER = 30;
  bool wood_is_on() const { return wood_left > 0; }
  bool wood_is_done() const { return wood_level > wood_levels; }
};

namespace challenges {

bool enabled(const Game& game);                      // in a mission and in what follows it, while its fight goes on
void reset(Game& game);                              // a new run
void advance(Game& game, double seconds);            // charges come back

// A press. False: not now.
bool summon(Game& game, const std::string& id);
void cancel_wood(Game& game);                        // its monsters leave without a kill; the level stays
void reward(Game& game, const Enemy& fallen);        // pays for those that a challenge has brought, and for nobody else

}  // namespace challenges
