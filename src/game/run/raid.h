// Sixty seconds against a boss who cannot fall. What the hero deals is the player's score: for the whole server against the world
// boss, for their guild against the boss of its week. The social service hands out the fights and keeps the scores; a raid
// earns nothing else.
//
// A raid begins with the choice of a hero (raid_hero_page.h) and ends on the page that says what it brought.
#pragma once
#include <string>
#include "base/task.h"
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
Task start(Game& game);                   // the player's active hero fights
void finish(Game& game, bool defeated);
void leave(Game& game);                   // whoever goes home in the middle has lost, with what was dealt so far

double longest_step(const Game& game);    // none goes past the end
void advance(Game& game, double seconds);
double fought(const Raid& raid);          // seconds since the boss came

}  // namespace raid
