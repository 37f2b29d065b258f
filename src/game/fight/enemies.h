// One enemy on the field, whoever it is: a rat, a wave's boss, the world boss. A plain record that every part of the fight
// reads and many write; what its kind shares stands in its breed. Whatever sets one apart is a field here, not a class and
// not a mark under a name.
//
// Enemies stand in game.fight.enemies, in the order in which they came. Within a call they are an Enemy&; what is kept
// longer is a Ref<Enemy>, which answers null once the enemy has fallen or left.
#pragma once
#include <algorithm>
#include <span>
#include "base/crowd.h"
#include "game/fight/breeds.h"

// Who brought it. Those that a challenge or a perk has summoned are paid by them, and give nothing else.
enum class Summoner : uint8_t { NOBODY, CHALLENGE, WOOD, PERK };

struct Affliction;

struct Enemy : Comer {
  const Breed* breed = nullptr;
  Vec2 at;                      // where its feet stand
  Vec2 head, body;              // where it is hit now, from its feet: it sways, and can be thrown into the air
  float head_radius = 9, body_radius = 9;

  // ---- health ----
  double hp = 0, max_hp = 0, shield = 0;
  double defense = 0, mdef = 0;
  double card_bonus = 0;        // what the player's cards add to damage against it

  // ---- its way to the wall ----
  double speed = 0, stop_x = 340;
  double halt_left = 0;         // a shooter stands for a while after each shot

  // ---- its attacks ----
  double attack = 0, attack_interval = 2.5, attack_clock = 0;
  double fire_range = 0;        // how far from its line a shooter begins
  double strikes_again = 0;     // seconds after a shot, if it shoots in pairs
  int attacks_made = 0;
  bool ranged = false, magical = false;
  const ShotStyle* shot = nullptr;

  // ---- what was done to it ----
  double stun_left = 0, airborne_left = 0;
  double slow_left = 0, slow = 0;
  double pull_left = 0;
  Vec2 pull_to;
  Ref<Affliction> fire;         // it burns; a new fire takes the place of the old one
  int poisons = 0;              // how many run on it
  double foreseen = 0;          // damage on its way; aiming.cpp keeps it

  // ---- who it is ----
  bool boss = false;
  bool test_boss = false;       // of the damage test
  bool world_boss = false, raid_boss = false;
  Summoner summoner = Summoner::NOBODY;
  uint8_t summons = 0;          // which of its summoner's: the place of a challenge, the number of a perk's hunt
  int reward = 0, wood_level = 0;
  double aura = 0;              // share of all damage that it takes off while it lives
  const ShieldRule* shields = nullptr;  // it gives some to those around it
  double shield_clock = 0;      // until the next
  double spawned_at = 0;        // in the run's time
  int64_t xp = 0;

  // ---- what it shows ----
  Move clip = Move::WALK;
  double age = 0, clip_age = 0;  // both stand still while it is stunned
  double action_left = 0;       // of an attack, a cast or a flinch
  double spawn_left = 0;
  float lean = 0, lift = 0;
  float flash = 0, shield_glow = 0, hit_sound_left = 0;
  Vec2 aside;                   // from `at`, for the eye alone: in a crowd they make room for each other (elbow_room.h)
  bool met = false;             // a boss whose face has been in the picture (entrance.h)
  double hurt_at = -1e9;        // the last time, in the time of the run
  float scale = 1;
  Color tint = WHITE;

  bool alive() const { return serial && hp > 0; }
  Vec2 seen_at() const { return at + aside; }
  bool walks() const;           // it has not reached its line yet

  // The face of a boss, the middle of others. Nobody can be struck before that, by whatever reaches so far; and as every window
  // shows at least the canvas, the same fight goes the same way in all of them.
  bool in_picture(float edge = CANVAS_EDGE) const {
    constexpr float FROM_EDGE = 30, OF_WIDTH = 0.2f;
    return boss ? at.x + head.x < edge - FROM_EDGE - OF_WIDTH * breed->size.x : at.x + body.x < edge;
  }
  bool exposed() const { return hp > 0 && in_picture(); }
  static constexpr float CANVAS_EDGE = 1280;

  void play(Move which) {
    clip = which;
    clip_age = 0;
  }
};

inline Vec2 aim(const Enemy& enemy, bool at_head = false) { return enemy.at + (at_head ? enemy.head : enemy.body); }
inline Vec2 seen_aim(const Enemy& enemy, bool at_head = false) { return aim(enemy, at_head) + enemy.aside; }  // for what is shown there

// Of those whose serials are listed: whom a shot has hit already, whom a volley has chosen.
inline bool is_among(std::span<const uint32_t> serials, const Enemy& enemy) { return std::find(serials.begin(), serials.end(), enemy.serial) != serials.end(); }

namespace enemies {

void embody(Enemy& enemy);                          // it gets the body of its breed, and appears as they do
void advance(Game& game, double seconds);           // all of them: they walk, strike and shoot

// ---- what others do to one ----
void hurt(Game& game, Enemy& enemy, double amount);  // the shield first; damage that was worked out already (hits.h)
void stun(Enemy& enemy, double seconds);            // no boss; the longer one counts
void slow(Enemy& enemy, double seconds, double share);
void pull(Enemy& enemy, Vec2 to, double seconds, double slow_seconds, double share);
void push(Enemy& enemy, double pixels);              // back to where it came from; no boss
void lift(Enemy& enemy);                            // into the air, from where it falls after AIRBORNE seconds; no boss
constexpr double AIRBORNE = 0.8;
void give_shield(Enemy& enemy, double amount);

}  // namespace enemies
