// The hero on the wall as the fight needs them: what stands in their loadout, read once when the run begins, so that no step looks
// anything up by name; and what they are doing, for the figure on the wall to show.
#pragma once
#include <array>
#include "game/fight/crafts.h"

// What a moving picture of the hero says about a cast: how long it takes, and when and where the skill leaves the hand.
struct Gesture {
  const char* clip = nullptr;
  double seconds = 0.45, release = 0;
  double rest = 0;              // after one began, until it can show again
  Vec2 hand;                    // on the field
  bool overhead = false;        // while it can't show, the spell comes from a magic circle
  bool with_shots = false;      // also when a shot casts the skill
};

// One of the movements with which they fire. Shots take turns with them.
struct FireMotion {
  const char* clip = "fire";
  double seconds = 0;           // 0: as long as a shot takes
  bool to_its_end = false;      // the next shot doesn't cut it short
};

struct Skill {
  const SkillCraft* craft = nullptr;
  Value effect;
  double cooldown = 0;
  bool active = false;
  Gesture gesture, other;       // by hand, it is now one and now the other, if there is one
};

// What passive skills of any hero can do, all zero without.
struct Passives {
  double echo_chance = 0, echo_damage = 0.5;
  bool pierces = false;
  double keeps = 0, keeps_least = 0;
  double headshot_damage = 1, combo_damage = 1;      // factors of such hits
  bool combos = false;                               // a headshot can be critical
  double boss_headshot = 0, boss_crit = 0;
  double rages_below = 0;                            // share of their health
};

struct Pose {                   // since when, in the run's time
  double shot_at = -99;         // the last shot
  double fired_at = -99, fire_seconds = 0.09;        // the movement that shows it
  int shots = 0;
  const char* clip = nullptr;   // of a cast
  double cast_at = -99, cast_seconds = 0.45;
  bool casts(double now) const { return clip && now - cast_at < cast_seconds; }
};

struct Fighter {
  const HeroCraft* craft = nullptr;
  std::array<Skill, 3> skills;
  Passives passives;
  double damage_coefficient = 1;
  int pellets = 1;
  double spread = 0;            // radians
  bool magical = false;         // their skills
  bool hits_more = true;        // extra targets and ricochets count for them
  double double_volley = 0;     // chance, from the collection
  double goes_on = 0;           // chance that a shot flies on to others behind its target: jane's AR PRO
  std::vector<double> follow_ups;                    // what those hits are worth, one after the other
  double spells = 0;            // chance, from the collection, that a shot casts one of their skills
  Modifiers grows;              // with each second of the run: the highest gems
  Vec2 muzzle, seat;            // where shots leave; where they sit on the wall
  Gesture casting, loading;     // for skills without a picture of their own; for those that load the weapon
  std::vector<Vec2> circles;    // places of magic circles
  double circle_size = 56;
  size_t circle = 0;            // the last
  std::vector<FireMotion> fires{{}};
  Pose pose;
};
