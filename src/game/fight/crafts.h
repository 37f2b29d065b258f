// What sets one hero apart from another in a fight, as two kinds of rows: a HeroCraft for what the hero's passive and shots do,
// a SkillCraft for each skill that is cast. Every hero has a file of their own below heroes/, with their rows and the
// functions that those name, and is found by its name: heroes/steve.cpp has STEVE. The fight calls what a row has and never asks who the hero is.
//
// What a cast leaves behind stands in deployed.h, what it does to an enemy for a while in afflictions.h.
#pragma once
#include <array>
#include <span>
#include "base/value.h"
#include "game/fight/blow.h"
#include "game/fight/bullets.h"
#include "game/fight/effect_clip.h"
#include "game/rules/stat_ledger.h"

class Canvas;

struct SightKind;
struct SkillCraft;

struct BulletLook {             // of a shot in the air
  void (*draw)(Canvas& canvas, const Bullet& bullet);
  bool flashes = true;          // at the muzzle
  void (*beam)(Game& game, const Bullet& bullet, Vec2 to) = nullptr;  // it doesn't fly: it strikes as soon as it is fired, and this shows it
  const SightKind* casing = nullptr;                 // what the gun throws out, where, and how many seconds later
  Vec2 casing_from;
  double casing_wait = 0;
};

struct HeroCraft {
  const char* id;
  std::array<const SkillCraft*, 2> skills = {};      // of their own; borrowed ones are found by their type

  // ---- what is heard and seen of their shots ----
  const char* shot = "rifle";
  const char *headshot = "headshot", *critical = "critical", *combo = "combo";
  const char* spell = "saki_autospell";              // when a shot casts one of their skills from a circle
  const BulletLook* look = nullptr;

  std::span<const EffectClip* const> clips = {};     // of their shots and skills, to be there before the first
  bool goes_on = false;         // with a full collection their shots fly on to others behind
  bool skills_crit = false;     // else only with a stat for it
  bool aims_at_heads = true;    // their shots can hit one

  // ---- what their passive does; most heroes have one or two of these ----
  void (*fired)(Game& game, Bullet& bullet) = nullptr;                    // a shot has left that passives act on
  bool (*takes_hit)(Game& game, Bullet& bullet, Enemy& enemy) = nullptr;  // true: in place of the hit's own damage
  void (*hit)(Game& game, Bullet& bullet) = nullptr;                      // after everything else that a hit does
  void (*modifiers)(const Game& game, Modifiers& add) = nullptr;          // to the stats, at this moment
};

struct Casting {
  const Value& effect;          // the skill's own numbers
  Enemy* target;                // alive, or none
  Blow blow;                    // the hero's strength now
  bool with_shot = false;       // a shot has cast it: nobody aimed
  Vec2 at, ground;              // its body, or a place before the wall; beneath it
  Vec2 from;                    // the hand that throws it, or a magic circle
  double release = 0;           // seconds until it leaves there
  bool overhead = false;        // it is a circle
};
struct SkillCraft {
  const char* type;             // of the effect, in the data
  void (*cast)(Game& game, const Casting& casting);
  bool needs_target = false;
  bool wants_target = false;    // it can be cast without one, but then it hits nobody
  bool (*waits)(const Game& game) = nullptr;  // what it gave the last time isn't used up
  Enemy* (*target)(Game& game) = nullptr;     // whom it is for, if not the next in range
  const SightKind* circle = nullptr;          // the magic circle from which it can come
  bool circle_for_shots = false;              // it opens for them alone: by hand the skill always leaves the hand
  int (*shots_left)(const Game& game) = nullptr;     // of those that it has loaded
  bool loads = false;           // the weapon: the hero shows that instead of a throw
};

namespace crafts {

std::span<const HeroCraft* const> heroes();
const HeroCraft& of_hero(const std::string& id);
const SkillCraft* of_skill(const std::string& type);  // none for passives

}  // namespace crafts
