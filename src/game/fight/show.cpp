#include "game/fight/show.h"
#include "base/maths.h"
#include "base/options.h"
#include "engine/canvas/canvas.h"
#include "game/fight/fight.h"
#include "game/fight/hit_numbers.h"
#include "game/fight/sparks.h"
#include "game/fight/triumph.h"
#include "game/fight/world_boss.h"
#include "game/hub/game.h"
#include "game/look/hero_assets.h"
#include "game/settings/user_settings.h"
#include "game/sound/game_audio.h"

namespace {

constexpr double LANDS = 0.4;                  // of the last clip, when the body meets the ground
constexpr float FALL_FADE = 0.3f;
constexpr double REST = 0.6;                   // after a shake
constexpr size_t MOST_SIGHTS = 600;

}  // namespace

double Sight::chance(int which) const { return maths::sine_hash(seed % 1000 * 0.731 + which * 12.9898); }

void Shake::begin(double for_seconds, double by_pixels) {
  if ((left > 0 || rest > 0) && by_pixels <= pixels) return;
  left = seconds = for_seconds;
  pixels = by_pixels;
}

Vec2 Shake::advance(double frame_seconds) {
  rest = std::max(0.0, rest - frame_seconds);
  if (left > 0 && left <= frame_seconds) rest = REST;
  left = std::max(0.0, left - frame_seconds);
  age += frame_seconds;
  return left > 0 ? Vec2(std::sin(age * 135), std::cos(age * 103)) * (pixels * left / seconds) : Vec2();
}

void Spectacle::advance(double seconds) {
  seconds *= triumph::pace(since_won);
  fade(seconds);
  hit_numbers::advance(*this, seconds);
}

void Spectacle::fade(double seconds) {
  dim = std::max(0.0, dim - seconds);
  const float time = float(seconds);
  for (Sight& one : sights) one.age += time;
  std::erase_if(sights, [](const Sight& one) { return one.age >= one.seconds; });
  for (Gleam& one : gleams) one.age += time;
  std::erase_if(gleams, [](const Gleam& one) { return one.age >= one.seconds; });
  for (Fallen& one : fallen) one.age += time;
  std::erase_if(fallen, [](const Fallen& one) { return one.age >= one.breed->length(one.clip) + FALL_FADE; });
}

void Spectacle::end_skills() {
  constexpr float LEFT = show::SPENT;
  dim = std::min(dim, show::SPENT);
  std::erase_if(sights, [](const Sight& one) { return one.kind->of_skill && one.age < 0; });
  for (Sight& one : sights) if (one.kind->of_skill) one.seconds = std::min(one.seconds, one.age + LEFT);
  for (Gleam& one : gleams) {
    const float left = one.seconds - one.age;
    if (!one.of_skill || left <= LEFT) continue;
    one.age *= LEFT / left;      // as bright as before, and from there on faster
    one.seconds *= LEFT / left;
  }
}

namespace show {

void draw(Canvas& canvas, const Sight& sight, double over) {
  if (over <= 0 || !sight.kind->of_skill) return sight.kind->draw(canvas, sight);
  if (over < SPENT) canvas.faded(1 - over / SPENT, [&] { sight.kind->draw(canvas, sight); });
}

bool skill_effects() { return options::get("skill_effects").flag(true); }

void sight(Game& game, const SightKind& kind, Vec2 at, Vec2 to, double size, double wait, double seconds) {
  Spectacle* seen = game.fight.spectacle;
  if (!seen || seen->sights.size() >= MOST_SIGHTS || (kind.of_skill && !skill_effects())) return;
  seen->sights.push_back({&kind, at, to, float(size), float(-wait), float(seconds > 0 ? seconds : kind.seconds), seen->random.bits()});
}

void gleam(Game& game, Vec2 at, Color color, double radius, double seconds, double wait) {
  if (Spectacle* seen = game.fight.spectacle) seen->gleams.push_back({at, color, float(radius), float(-wait), float(seconds)});
}

void skill_gleam(Game& game, Vec2 at, Color color, double radius, double seconds, double wait) {
  Spectacle* seen = game.fight.spectacle;
  if (seen && skill_effects()) seen->gleams.push_back({at, color, float(radius), float(-wait), float(seconds), true});
}

void sound(Game& game, const char* cue, double wait) {
  Spectacle* seen = game.fight.spectacle;
  if (!seen) return;
  if (wait > 0) seen->late_sounds.push_back({cue, wait});
  else if (game.sfx) game.sfx->play(cue);
}

bool sound(Game& game, const Breed& breed, Move move) {
  return game.sfx && game.fight.spectacle && !breed.id.empty() && game.sfx->monster(breed.id, MOVES[size_t(move)]);
}

// The sounds of the one before fall silent. A movement without any lets them end.
void swing(Game& game, const char* clip, double seconds) {
  Spectacle* seen = game.fight.spectacle;
  if (seen && game.hero_assets && !game.hero_assets->clip("field", clip)["sounds"].empty()) seen->swing = {clip, seconds, -1e-6};
}

void attack(Game& game, const Enemy& enemy, Move clip, double done) {
  Spectacle* seen = game.fight.spectacle;
  if (!seen) return;
  if (clip == Move::CAST && !enemy.world_boss) {
    if (sound(game, *enemy.breed, clip)) return;  // they say their spell aloud
    clip = Move::ATTACK;
  }
  const double blow = enemy.shot && clip == Move::ATTACK ? enemy.shot->release : enemy.breed->blow(clip);
  seen->cries.push_back({enemy, clip, blow - done});
}

namespace {

void come_due(Game& game, const Cry& cry) {
  const Enemy* of = cry.of.get();
  if (!of) return;
  if (of->world_boss) world_boss::strike(game, *of, cry.clip);
  else sound(game, *of->breed, cry.clip);
}

// What a moving picture of the hero lets one hear in this part of it: a magazine drops out, a bolt clicks.
void hear(Game& game, const char* clip, double& heard, double done) {
  if (done >= 0 && game.hero_assets) {
    for (const auto& [cue, at] : game.hero_assets->clip("field", clip)["sounds"].entries())
      if (at.real() > heard && at.real() <= done) sound(game, cue.c_str());
  }
  heard = done;
}

void hear_hero(Game& game, Spectacle& seen, double seconds) {
  const Weapon& weapon = game.fight.weapon;
  hear(game, "reload", seen.reload_heard, weapon.reload_left > 0 ? 1 - weapon.reload_left / std::max(0.001, weapon.reload_seconds) : -1);
  Swing& swing = seen.swing;
  if (swing.heard < 1) hear(game, swing.clip, swing.heard, swing.heard + seconds / std::max(0.001, swing.seconds));
}

}  // namespace

void advance(Game& game, double seconds) {
  Spectacle* seen = game.fight.spectacle;
  if (!seen) return;
  hear_hero(game, *seen, seconds);
  for (Cry& cry : seen->cries) {
    cry.wait -= seconds;
    if (cry.wait <= 0) come_due(game, cry);
  }
  std::erase_if(seen->cries, [](const Cry& cry) { return cry.wait <= 0; });
  for (LateSound& late : seen->late_sounds) {
    late.wait -= seconds;
    if (late.wait <= 0) sound(game, late.cue);
  }
  std::erase_if(seen->late_sounds, [](const LateSound& late) { return late.wait <= 0; });
  seen->advance(seconds);
}

void shake(Game& game, double seconds, double pixels) {
  if (game.fight.spectacle && game.settings->screen_shake) game.fight.spectacle->shake.begin(seconds, pixels);
}

void dim(Game& game, double seconds) {
  Spectacle* seen = game.fight.spectacle;
  if (seen && skill_effects()) seen->dim = std::max(seen->dim, seconds);
}

void end_skills(Game& game) {
  if (game.fight.spectacle) game.fight.spectacle->end_skills();
}

void fall(Game& game, const Enemy& enemy, Move last) {
  Spectacle* seen = game.fight.spectacle;
  if (!seen) return;
  sound(game, *enemy.breed, last);
  if (!enemy.breed->still.is_none() || (!enemy.boss && !options::get("monster_effects").flag(true))) return;  // gone at once
  seen->fallen.push_back({enemy.breed, enemy.seen_at(), last, 0, enemy.scale, enemy.boss});
  if (last != Move::DEATH) return;
  sparks::dust(game, enemy.seen_at(), enemy.breed->size.x, LANDS * enemy.breed->length(Move::DEATH));
  if (enemy.boss) sparks::great_fall(game, enemy.at, enemy.breed->size.y);
}

void number(Game& game, const Enemy& on, double amount, Emphasis emphasis, uint32_t cast) {
  if (!game.fight.spectacle || game.run.endless) return;  // there are too many in an endless run
  hit_numbers::add(*game.fight.spectacle, on, amount, emphasis, cast);
  if (emphasis.critical) shake(game);
}

void words(Game& game, Vec2 at, std::string_view text, Color color, bool loud) {
  if (game.fight.spectacle) hit_numbers::say(*game.fight.spectacle, at, text, color, loud);
}

}  // namespace show
