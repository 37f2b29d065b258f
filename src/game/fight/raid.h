// Sixty seconds against a boss who cannot fall. What the hero deals is the player's score: for the whole server against the world
// boss, for their guild against the boss of its week. The social service hands out the fights and keeps the scores; a raid
// earns nothing else.
//
// A raid begins with the choice of a hero (run/raid_hero_page.h) and ends on the page that says what it brought; how the player
// comes to the arena and home again is told in run/raid_journey.h.
#pragma once
#include <string>
#include "game/fight/enemies.h"

struct Raid {
  enum Stage : uint8_t { NONE, INTRO, FIGHT, OVER };
  std::string kind;                       // "world" or "guild", from the choice of the hero on
  Stage stage = NONE;
  std::string run_id;                     // the service's number for this fight
  Value night;                            // {day, remaining}: what the service said as it began
  std::string sheet;                      // what the boss looks like
  double left = 0;                        // of this stage, in seconds
  double score = 0;
  Ref<Enemy> boss;
  Value result;                           // of the fight that is over: what the service is told
  bool told = false;                      // and has taken
  bool on() const { return stage == INTRO || stage == FIGHT; }
  bool of_guild() const { return kind == "guild"; }
};

namespace raid {

constexpr double SECONDS = 60, INTRO_SECONDS = 5;
constexpr double BOSS_HEIGHT = 330;

void choose(Game& game, const std::string& kind);  // from now on a hero is chosen for one
bool chosen(const Game& game);

double longest_step(const Game& game);    // none goes past the end
void advance(Game& game, double seconds);
double fought(const Raid& raid);          // seconds since the boss came
void end(Game& game, bool defeated);      // the score stands, and the boss leaves
Value result_of(const Raid& raid, bool defeated);

}  // namespace raid
