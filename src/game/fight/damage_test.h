// What follows a mission's last wave: half a minute against a boss who cannot fall. What the hero deals in it is the player's
// score on this stage. The mission is won and saved before the boss comes; who else has part in it is told in run/damage_score.h.
#pragma once
#include <string>
#include "game/fight/enemies.h"

struct DamageTest {
  enum Stage : uint8_t { NONE, REST, ARRIVAL, TRIAL, DEPARTURE };
  Stage stage = NONE;
  bool completed = false;       // also when the player left on the way
  bool measured = false;        // to its end: only then there is a score
  double left = 0;              // of this stage, in seconds
  double before = 0, score = 0;  // the run's damage when the trial began; what has come since
  double best = 0;              // at home: the player's best on this stage, with this one
  bool new_record = false;
  Ref<Enemy> boss;
  std::string scenery;          // the mission's own, while the boss's arena stands in its place
  std::string ranked_as;        // the server's number for this score
  bool on() const { return stage != NONE; }
};

namespace damage_test {

inline constexpr const char* BOSS = "assets/monsters/worldboss/gatequeen.png";
constexpr double SECONDS = 30, REST_SECONDS = 10;

bool begin(Game& game);         // false: none follows this fight
double longest_step(const Game& game);  // none goes past the trial's end
void advance(Game& game, double seconds);
void leave(Game& game);         // it ends without a score

}  // namespace damage_test
