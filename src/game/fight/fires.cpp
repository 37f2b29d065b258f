#include "game/fight/fires.h"
#include "base/maths.h"
#include "engine/canvas/canvas.h"
#include "game/fight/bare_shapes.h"
#include "game/fight/fight.h"
#include "game/fight/hits.h"
#include "game/fight/sparks.h"
#include "game/hub/game.h"
#include "game/look/light.h"

namespace fires {
namespace {

constexpr double NOTHING = 1e-6;         // of a second
constexpr float FLAT = 0.4f;             // a round piece of ground, seen from the side
constexpr float BEHIND = 0.34f;          // the great flames stand so much of the radius farther back than the middle
constexpr double GREAT = 100;            // pixels
constexpr int CAUGHT = 8, DANCES = 15;   // pictures of the blaze: it catches fire, and then goes on and on

const EffectClip LOW_BLAZE{.files = "assets/vfx/heroes736/fire_%d.png", .last = 3, .per_second = 10, .loop = true, .scale = 2.7f, .foot = {56, 110}};
const EffectClip LOW_FLAMES{.files = "assets/vfx/heroes736/fire_%d.png", .last = 3, .per_second = 10, .loop = true, .scale = 0.9f, .foot = {56, 110}};

constexpr Color HOT = rgb(0xffd070), FLAME = rgb(0xff7a2a), EMBER = rgb(0xfff0b0);

// It grows out of the ground and sinks back.
double height(const Sight& fire) { return std::min({1.0, 0.3 + fire.age * 4.0, (fire.seconds - fire.age) * 3.0}); }

const SightKind GLOW{Depth::GROUND, 1, [](Canvas& canvas, const Sight& glow) {
  const double seen = height(glow), flicker = 1 + 0.05 * std::sin(glow.age * 17) + 0.03 * std::sin(glow.age * 29);
  soft_dot(canvas, glow.at, Vec2(1.7, 1.7 * FLAT) * (glow.size * flicker), FLAME.alpha(0.62 * seen));
  soft_dot(canvas, glow.at, Vec2(1.05, 1.05 * FLAT) * (glow.size * flicker), HOT.alpha(0.6 * seen));
}, true};

const SightKind WALL{Depth::STANDING, 1, [](Canvas& canvas, const Sight& wall) {
  const int frame = int(wall.age * 24);
  const float wide = 3 * wall.size / 512;
  const double seen = std::min(1.0, (wall.seconds - wall.age) * 3.0);
  BLAZE.draw_frame(canvas, frame < CAUGHT ? frame : CAUGHT + (frame - CAUGHT) % DANCES, wall.at + Vec2(0, BEHIND * wall.size), seen, 0, Vec2(1, 1.1) * wide);
}, true};

const SightKind LICK{Depth::STANDING, 1, [](Canvas& canvas, const Sight& lick) {
  const double tall = height(lick) * lick.size;
  FLAMES.draw(canvas, lick.at, lick.age + lick.chance(1), 1, 0, Vec2(lick.seed % 2 ? 1 : -1, 1) * tall);
}, true};

const SightKind SPARKS{Depth::AIR, 1, [](Canvas& canvas, const Sight& sparks) {
  const double seen = height(sparks);
  soft_dot(canvas, sparks.at - Vec2(0, 40), Vec2(1.4, 1) * sparks.size, FLAME.alpha(0.2 * seen));  // the heat over it
  for (int i = 0; i < 7; i++) {
    const double rise = maths::fract(sparks.age * (0.5 + 0.4 * sparks.chance(i)) + sparks.chance(i + 20));
    const Vec2 from = Vec2(1.7 * sparks.chance(i + 40) - 0.85, 0) * sparks.size;
    canvas.disc(sparks.at + from + Vec2(7 * std::sin(sparks.age * 5 + i), -130 * rise), float(2.6 * (1 - rise) + 0.6), EMBER.alpha(seen * (1 - rise)));
  }
}, true};

// Flames lie evenly on the ground, the farther ones taller. Many small fires would be a wall: these burn low.
void show_flames(Game& game, const Deployed& fire) {
  const bool great = fire.radius >= GREAT;
  const int flames = great ? int(fire.radius / 12) : 4;
  const double tall = great ? 1 : 0.5;
  show::sight(game, GLOW, fire.at, {}, fire.radius * (great ? 1 : 0.62), 0, fire.left);
  if (great) show::sight(game, WALL, fire.at - Vec2(0, BEHIND * fire.radius), {}, fire.radius, 0, fire.left);
  for (int i = 0; i < flames; i++) {
    const Vec2 off = Vec2::at_angle(i * 2.4 + 0.6, 0.95 * std::sqrt((i + 0.6) / flames)) * Vec2(1, FLAT);
    const double wait = 0.02 * i;
    show::sight(game, LICK, fire.at + off * fire.radius, {}, tall * (1.05 - 0.75 * off.y), wait, fire.left - wait);
  }
  if (!great) return;
  show::sight(game, SPARKS, fire.at, {}, fire.radius, 0, fire.left);
  show::skill_gleam(game, fire.at, FLAME.alpha(0.4), fire.radius * 1.7, fire.left * 1.6);
}

// Whoever is struck for the first time hisses.
void scorch(Game& game, Deployed& fire, double share) {
  for (Enemy& enemy : game.fight.enemies) {
    if (!enemy.exposed() || aim(enemy).distance(fire.to) > fire.radius) continue;
    if (!is_among(fire.struck, enemy)) {
      fire.struck.push_back(enemy.serial);
      show::sound(game, "marry_fire_hit");
    }
    hits::deal(game, enemy, fire.blow, share);
  }
}

void burn(Game& game, Deployed& fire, double seconds, double every) {
  const double time = std::min(seconds, fire.left);
  fire.left -= time;
  for (int hits = deployed::strokes(fire.clock, time, every); hits > 0; hits--) scorch(game, fire, fire.share * every);
  if (fire.left > 0) return;
  if (fire.kind == &STEADY && fire.clock > NOTHING) scorch(game, fire, fire.share * fire.clock);  // the last part of a quarter
  game.fight.deployed.remove(fire);
}

}  // namespace

const EffectClip BLAZE{.files = "assets/vfx/marry_v1010/fire_burst_sheet.png", .last = 22, .columns = 6, .rows = 4, .foot = {256, 212}, .instead = &LOW_BLAZE};
const EffectClip FLAMES{.files = "assets/vfx/heroes735/fire_%02d.png", .last = 7, .per_second = 12, .loop = true, .foot = {50, 101}, .instead = &LOW_FLAMES};
const EffectClip BOTTLE{.files = "assets/vfx/marry_v1010/fire_proj_sheet.png", .last = 38, .columns = 8, .rows = 5, .loop = true, .scale = 0.5, .foot = {196, 67}};

const DeployedKind SECONDLY{.advance = [](Game& game, Deployed& fire, double seconds) { burn(game, fire, seconds, 1); }};
const DeployedKind STEADY{.advance = [](Game& game, Deployed& fire, double seconds) { burn(game, fire, seconds, 0.25); }, .after_enemies = true};

void burst(Game& game, Deployed& bomb) {
  game.fight.deployed.remove(bomb);
  sparks::explosion(game, bomb.at, bomb.radius);
  show::sound(game, "jane_grenade");
  show::shake(game, 0.35, 7);
  hits::area(game, bomb.to, bomb.radius, bomb.blow, bomb.share);
}

void spread(Game& game, Deployed& fire, const DeployedKind& kind) {
  fire.kind = &kind;
  fire.age = fire.clock = 0;
  fire.blow.cast = 0;           // each of its hits shows its own number
  show_flames(game, fire);
}

void draw_bottle(Canvas& canvas, const Deployed& bottle, double way) {
  const Vec2 at = sparks::on_arc(bottle.from, bottle.at, way), next = sparks::on_arc(bottle.from, bottle.at, way + 0.02);
  soft_dot(canvas, bottle.from.mix(bottle.at, way), {15, 5}, BLACK.alpha(0.3));
  soft_dot(canvas, at, {34, 34}, FLAME.alpha(0.5));
  if (BOTTLE.missing()) return bare_shapes::bottle(canvas, at);
  BOTTLE.draw(canvas, at, bottle.age, 1, (next - at).angle());
}

}  // namespace fires
