// How the fight tells what is to be seen and heard: one call, one word, and on with the next line. Nobody asks whether somebody
// looks. Without a battlefield on the screen the calls return at once; with one, it keeps what they said, lets it age
// in battle time, and draws it.
//
// A new kind of sight is one constant beside the function that draws it, in the file of whoever shows it:
//   const SightKind SPARK{Depth::AIR, 0.4, [](Canvas& canvas, const Sight& spark) { … }};
//   show::sight(game, SPARK, enemy.at);
// Nothing here decides anything: these calls draw no numbers from the fight's dice, and the same fight goes the same way unseen.
#pragma once
#include <string_view>
#include "game/fight/enemies.h"

class Canvas;

// Beneath all figures; among them, by how near it stands; before them; over everything, numbers too.
enum class Depth : uint8_t { GROUND, STANDING, AIR, TOP };

struct Sight;
struct SightKind {
  Depth depth;
  double seconds;
  void (*draw)(Canvas& canvas, const Sight& sight);
  bool of_skill = false;        // players can do without
};
struct Sight {
  const SightKind* kind;
  Vec2 at, to;
  float size;
  float age;                    // below 0 it waits
  float seconds;                // it lasts
  uint32_t seed;                // for what varies from one to the next
  double progress() const { return age / seconds; }
  double chance(int which) const;  // 0 to 1, always the same for the same sight
};

namespace show {

constexpr double SPENT = 0.5;  // seconds after the end of the fight, or of its mission, by which time nothing is left of any skill
void draw(Canvas& canvas, const Sight& sight, double over);  // so long after the end

bool skill_effects();                                // the player wants to see them

void sight(Game& game, const SightKind& kind, Vec2 at, Vec2 to = {}, double size = 1, double wait = 0, double seconds = 0);  // 0: as its kind
void gleam(Game& game, Vec2 at, Color color, double radius, double seconds, double wait = 0);  // its light falls on all around it
void skill_gleam(Game& game, Vec2 at, Color color, double radius, double seconds, double wait = 0);  // players can do without
void sound(Game& game, const char* cue, double wait = 0);
bool sound(Game& game, const Breed& breed, Move move);  // what a monster sounds like; false: it has nothing to say
void swing(Game& game, const char* clip, double seconds);  // a movement of the hero begins, with the sounds that it names
void attack(Game& game, const Enemy& enemy, Move clip, double done = 0);  // heard, or seen, when its blow falls or its shot leaves
void advance(Game& game, double seconds);            // last in each step: what is seen grows older
void shake(Game& game, double seconds = 0.13, double pixels = 1.7);
void dim(Game& game, double seconds);                // the ground grows darker, so that a great skill shines
void end_skills(Game& game);                         // what they have left on the field goes out
void fall(Game& game, const Enemy& enemy, Move last = Move::DEATH);  // its last clip; it is off the field already

// ---- numbers and words that rise ----
struct Emphasis { bool critical = false, headshot = false, magical = false, poison = false; };
void number(Game& game, const Enemy& on, double amount, Emphasis emphasis = {}, uint32_t cast = 0);
void words(Game& game, Vec2 at, std::string_view text, Color color, bool loud = false);

}  // namespace show
