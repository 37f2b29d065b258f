// Everything that takes part in the fight, as game.fight. The modules of this folder are its rules; the lists are walked in
// every step and read by the battlefield in every frame.
//
// The run's own numbers (its clocks, the bunker's health, level, what was done) stand in game.run, the hero's stats in
// game.stats.
#pragma once
#include <string>
#include "base/signal.h"
#include "game/fight/afflictions.h"
#include "game/fight/challenges.h"
#include "game/fight/damage_test.h"
#include "game/fight/deployed.h"
#include "game/fight/fighter.h"
#include "game/fight/ground.h"
#include "game/fight/hostile_shots.h"
#include "game/fight/raid.h"
#include "game/fight/talents.h"
#include "game/fight/weapon.h"

struct Spectacle;

struct CardBonus { const Breed* breed; double share; };
struct Struck { std::string monster; double health = 0; };       // what all of one kind took from the wall
struct Volley : Comer { double left = 0; Ref<Enemy> target; };  // the second one of a double volley, a moment later

// What a step tells whoever keeps the run: things are to be saved, asked of a server, or shown on a page (run/run_life.h).
struct Tidings {
  Signal<> wave_begun, wave_beaten;                      // but not the last one's end
  Signal<> test_begun, test_over;                        // the damage test
  Signal<const Enemy&, const std::string&> looted;       // who fell in an endless run, and the tier of the card that they gave, or none
  Signal<bool> ended;                                    // the fight is won, or lost
};

struct Fight {
  Crowd<Enemy> enemies;
  Crowd<Bullet> bullets;
  Crowd<Volley> volleys;
  Crowd<HostileShot> hostile_shots;
  Crowd<Deployed> deployed;
  Crowd<Affliction> afflictions;

  // ---- the hero ----
  Fighter hero;
  Weapon weapon;
  std::array<bool, 3> casts_itself{}, encores{};         // which skills; which are cast once more, by a talent
  Talents talents;
  std::array<double, SOURCES> dealt{}, dealt_magical{};  // for the damage meter
  std::vector<Struck> struck;

  // ---- the mission ----
  const MonsterCast* monsters = nullptr;
  Value other_map;                                       // applied in place of the stage's own, by whoever draws it
  Ground ground;
  std::vector<Wave> waves;
  Growth growth;
  Population population;
  Spitting spitting;
  Challenges challenges;
  std::vector<CardBonus> card_bonuses;                   // the player's cards against monsters of this stage
  Ref<Enemy> shelter;                                    // the boss whose aura protects all of them now

  // ---- instead of waves, and after them ----
  Hunt hunt;
  DamageTest test;
  Raid raid;
  double next_boss = 0, boss_every = 10;                 // seconds, in an endless run

  // ---- settings of the fight's data ----
  int max_level = 40;
  bool smart_targeting = false;                          // nobody shoots at the doomed
  bool lost_bullets_hit = false;                         // whose target fell on their way
  double bounce_range = 520, double_volley_delay = 0;

  Tidings tidings;
  uint32_t last_cast = 0;                                // its number
  Spectacle* spectacle = nullptr;                        // of the battlefield, while there is one: show.h
};
