// What all enemies of one kind share: their body, how long their clips last, and what the stage's cast makes of them. A breed is
// read from the data once and stays where it is and as it is; an enemy points to its own. No pictures here: the battlefield
// finds them by the sheet, and a fight that nobody watches needs none.
#pragma once
#include <array>
#include <optional>
#include <string>
#include <vector>
#include "base/color.h"
#include "base/geometry.h"
#include "base/value.h"
#include "game/fight/by_wave.h"

class Game;

enum class Move : uint8_t { WALK, IDLE, ATTACK, CAST, HIT, DEATH, SPAWN, WARPOUT };
constexpr std::array<const char*, 8> MOVES = {"walk", "idle", "attack", "cast", "hit", "death", "spawn", "warpout"};

// How the shots of a kind look and fly.
struct ShotStyle {
  static constexpr float WIDTH = 52;
  Color color = WHITE;
  int head = 2;                 // 0, 1 and 4 are pointed, 3 has spokes, the others are round
  double speed = 340;
  double release = 0;           // seconds from the attack until the shot leaves
  bool hidden = false;
  float alpha = 0.75f;
  std::string sprite;           // a picture in place of trail and head
  float width = WIDTH;          // of the sprite; without one, trail and head grow with it
  double spin = 0;              // radians a second
};

// Gives shields to those around it.
struct ShieldRule {
  double first = 2.5, every = 8, share = 0.25, radius = 450;
  int targets = 3;
  bool bosses = false;
};

struct Breed {
  std::string id;               // "mantis"; empty for those that belong to no cast
  std::string sheet;
  Value still;                  // of one without a sheet: the record that names its pictures
  ByWave weight = 1;            // how often it comes, among the others of its cast

  // ---- its body, in pixels; points count from its feet ----
  Vec2 size, head, body;        // where shots to the head and to the body aim
  float bar_height = 0;
  std::array<double, MOVES.size()> seconds{};  // how long each clip lasts; 0: it has none
  Color tint = WHITE;
  bool gate = false;            // a warp gate stands behind it while it appears
  double reach = 0;             // pixels that it stops before the others: its arms are long
  int legs = -1;                // which of the zombies' own legs it walks on (zombie_legs.h)

  // ---- against others of its wave ----
  ByWave hp = 1, attack = 1, speed = 1;
  std::optional<bool> magical;
  std::optional<ShieldRule> shield;

  // ---- those who shoot ----
  std::optional<ShotStyle> shot;
  double halt = 0, windup = 0.6;
  ByWave fire_range = 0, interval = 2.5;
  ByWave again = 0;             // so many seconds after a shot comes a second one, and only then the interval; 0: none
  Vec2 stands_off{160, 260};    // how far before the wall: from, to
  double reach_share = 0.9;     // but no farther than so much of the hero's range

  bool has(Move clip) const { return seconds[size_t(clip)] > 0; }
  double length(Move clip) const { return seconds[size_t(clip)]; }
  double blow(Move clip) const { return (clip == Move::CAST ? 0.55 : 0.45) * length(clip); }  // when it falls
};

struct MonsterCast {
  std::vector<Breed> regular;
  std::vector<Breed> spitters;  // the same ones, keeping their distance: only of plain zombies
  Breed boss, hunted;           // at the end of a wave, and alone in a hunt
  Vec2 spawn_x;                 // from where to where they enter; zero: as the map says
  double boss_aura = 0;         // share of all damage that the living boss takes off
};

namespace breeds {

const MonsterCast& cast_of(const std::string& stage);      // the plain zombies where a stage has none of its own
Breed of_sheet(const std::string& sheet, double height);    // a body that belongs to no cast

}  // namespace breeds
