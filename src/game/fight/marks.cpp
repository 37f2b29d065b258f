#include "game/fight/marks.h"
#include "base/maths.h"
#include "engine/canvas/canvas.h"
#include "game/fight/fight.h"
#include "game/fight/spectacle.h"
#include "game/hub/game.h"
#include "game/look/light.h"

namespace marks {
namespace {

// ---- claws ----

constexpr Color GROOVE = rgb(0x3d2b21), CUT = rgb(0xfff5db), GRIT = rgb(0xdbccb3), RIM = rgb(0xffedc7);

void draw_claws(Canvas& canvas, const Sight& mark) {
  const float t = float(mark.progress()), fade = 1 - t, size = mark.size * (0.75f + 0.5f * t);
  const Vec2 facing = (mark.to - mark.at).unit(), across = facing.side(), slant = across.turned(0.9);
  for (int i = -1; i <= 1; i++) {
    const Vec2 middle = mark.at + across * (9 * i) * size, half = slant * 15 * size;
    canvas.line(middle - half, middle + half, 5 * size, GROOVE.alpha(0.5 * fade));
    canvas.line(middle - half, middle + half, 2.2f * size, CUT.alpha(0.95 * fade));
  }
  for (int i = -2; i <= 2; i++) soft_dot(canvas, mark.at - facing.turned(i * 0.42) * (10 + 34 * t) * size, Vec2(1, 1) * (8 + 8 * t) * size, GRIT.alpha(0.6 * fade));
  canvas.ring(mark.at, (12 + 22 * t) * size, 2, RIM.alpha(0.5 * fade));
}

// ---- the shield's ripple: hexagons that light up where the wave passes ----

constexpr float CELL = 8, RADIUS = 42;
constexpr int MOST_RIPPLES = 5;
constexpr Color SHIELD = rgb(0x8cdbff), CORE = rgb(0xe0f7ff);

const std::vector<Vec2>& cells() {
  static const std::vector<Vec2> made = [] {
    std::vector<Vec2> all;
    const double high = std::sqrt(3.0) * CELL;
    for (int column = -6; column <= 6; column++) {
      for (int row = -6; row <= 6; row++) {
        const Vec2 middle{1.5 * CELL * column, high * (row + (column % 2 ? 0.5 : 0))};
        if (middle.length() <= RADIUS) all.push_back(middle);
      }
    }
    return all;
  }();
  return made;
}

void draw_ripple(Canvas& canvas, const Sight& mark) {
  const double a = mark.age, fade = 1 - maths::clamp((a - 0.18) / (mark.seconds - 0.18), 0.0, 1.0);
  const double front = (RADIUS + CELL) * (1 - std::pow(1 - std::min(1.0, a / 0.3), 3));
  canvas.push(Transform::of(mark.at, 0, Vec2(0.62, 1) * mark.size));
  soft_dot(canvas, {}, Vec2(1, 1) * RADIUS * 1.2f, SHIELD.alpha(0.3 * fade));
  for (const Vec2 cell : cells()) {
    const double far = cell.length(), wave = std::exp(-(far - front) * (far - front) / 60), glow = (0.9 * wave + 0.35 * (1 - far / RADIUS)) * fade;
    if (glow <= 0.02) continue;
    Vec2 corners[6];
    for (int i = 0; i < 6; i++) corners[i] = cell + Vec2::at_angle(i * maths::TURN / 6, 0.92 * CELL);
    canvas.lines(corners, 1.6f, (wave > 0.5 ? CORE : SHIELD).alpha(glow), true);
  }
  canvas.ring({}, float(front), 2.5f, CORE.alpha(0.8 * (1 - mark.progress())));
  canvas.pop();
  const double flash = 1 - a / 0.14;
  if (flash > 0) canvas.disc(mark.at, float(16 - 10 * flash) * mark.size, CORE.alpha(0.85 * flash));
}

// ---- heavy blows, and the end of the bunker: stones leap out of a cloud that rolls over the wall ----

constexpr Color STONE = rgb(0xe9d3b4), STONE_SHADE = rgb(0x9a7a78), CLOUD = rgb(0xf3e2cb), EMBERS = rgb(0xff6a4a);

void draw_rubble(Canvas& canvas, const Sight& rubble) {
  const float t = rubble.age, gone = float(maths::clamp((1 - rubble.progress()) * 2, 0.0, 1.0));
  const double spread = 1 - std::pow(1 - rubble.progress(), 3);
  for (int i = 0; i < 9; i++) {
    const Vec2 at = rubble.at + Vec2((rubble.chance(i) - 0.5) * 150 * (0.4 + spread), -70 * rubble.chance(i + 20) * spread);
    soft_dot(canvas, at, Vec2(1.2, 0.9) * float(24 + 34 * spread), CLOUD.alpha(0.55 * gone));
  }
  for (int i = 0; i < 12; i++) {
    const Vec2 thrown = Vec2::at_angle(-maths::PI * (0.12 + 0.76 * rubble.chance(i + 40)), 150 + 210 * rubble.chance(i + 60));
    const float side = float(4 + 7 * rubble.chance(i + 80));
    canvas.push(Transform::of(rubble.at + thrown * t + Vec2(0, 360 * t * t), t * float(9 * (rubble.chance(i + 5) - 0.5))));
    canvas.box(BoxStyle::flat(STONE_SHADE.alpha(gone), side * 0.3f), {-side, -side * 0.8f, 2 * side, 1.7f * side});
    canvas.box(BoxStyle::flat(STONE.alpha(gone), side * 0.3f), {-side + 1, -side * 0.8f, 2 * side - 1, 1.2f * side});
    canvas.pop();
  }
}

void draw_dust(Canvas& canvas, const Sight& dust) {
  const double t = dust.progress(), spread = 1 - (1 - t) * (1 - t), gone = std::min(1.0, 2 * (1 - t));
  for (int i = 0; i < 7; i++) {
    const Vec2 at = dust.at + Vec2((dust.chance(i) - 0.5) * 96, (dust.chance(i + 20) - 0.5) * 60 - 26 * spread);
    soft_dot(canvas, at, Vec2(1.2, 0.9) * float(14 + 22 * spread), CLOUD.alpha(0.5 * gone));
  }
  for (int i = 0; i < 5; i++) {
    const float age = dust.age, side = float(2.5 + 2.5 * dust.chance(i + 80));
    const Vec2 at = dust.at + Vec2(70 * (dust.chance(i + 40) - 0.3) * (1 + age), -20 + 60 * dust.chance(i + 60) + 260 * age * age);
    canvas.push(Transform::of(at, age * 6));
    canvas.box(BoxStyle::flat(STONE.alpha(gone), side * 0.3f), {-side, -side, 2 * side, 2 * side});
    canvas.pop();
  }
}

void draw_mending(Canvas& canvas, const Sight& mending) {
  constexpr Color LIGHT = rgb(0xfff3b8);
  for (int i = 0; i < 9; i++) {
    const double t = 1.5 * mending.progress() - 0.5 * mending.chance(i);
    if (t <= 0 || t >= 1) continue;
    const Vec2 at = mending.at + Vec2((mending.chance(i + 20) - 0.5) * 130, (mending.chance(i + 40) - 0.5) * 110 - 34 * t);
    const double seen = std::sin(maths::PI * t);
    soft_dot(canvas, at, Vec2(1, 1) * float(13 * seen), LIGHT.alpha(0.5 * seen));
    star(canvas, at, (5 + 6 * mending.chance(i + 60)) * seen, LIGHT);
  }
}

const SightKind DUST{Depth::AIR, 0.8, draw_dust}, MENDING{Depth::AIR, 1.1, draw_mending};
const SightKind RUBBLE{Depth::TOP, 1.25, draw_rubble};
const SightKind CLAWS{Depth::TOP, 0.3, draw_claws}, RIPPLE{Depth::TOP, 0.62, draw_ripple};

constexpr double SHIELD_SHARE = 0.9;  // the ripple lies a little nearer than the claws

}  // namespace

void claws(Game& game, const Enemy& attacker) {
  Spectacle* seen = game.fight.spectacle;
  if (!seen) return;
  const Vec2 hit = game.fight.ground.hit_point, toward = aim(attacker) - hit;
  if (toward.length() < 1) return;
  const Vec2 scatter{seen->random.real(-10, 10), seen->random.real(-12, 12)};
  show::sight(game, CLAWS, hit + toward.unit() * game.fight.ground.impact_radius + scatter, hit, attacker.boss ? 1.7 : 1);
}

void ripple(Game& game) {
  Spectacle* seen = game.fight.spectacle;
  if (!seen) return;
  const auto is_ripple = [](const Sight& one) { return one.kind == &RIPPLE; };
  if (std::count_if(seen->sights.begin(), seen->sights.end(), is_ripple) >= MOST_RIPPLES) seen->sights.erase(std::find_if(seen->sights.begin(), seen->sights.end(), is_ripple));
  Random& random = seen->random;
  const Vec2 out = Vec2::at_angle(random.real(-0.45, 0.25), game.fight.ground.impact_radius * SHIELD_SHARE);
  const Vec2 scatter{random.real(-10, 10), random.real(-12, 12)};
  show::sight(game, RIPPLE, game.fight.ground.hit_point + out + scatter, {}, random.real(0.9, 1.1));
}

// One cloud at a time: behind several nobody sees who strikes.
void crack(Game& game) {
  constexpr float SETTLES = 0.5f;
  Spectacle* seen = game.fight.spectacle;
  if (!seen || std::any_of(seen->sights.begin(), seen->sights.end(), [](const Sight& one) { return one.kind == &RUBBLE && one.age < SETTLES; })) return;
  const Vec2 hit = game.fight.ground.hit_point;
  show::sight(game, RUBBLE, hit + Vec2(8, 30), {}, 1, 0, 0.8);
  show::gleam(game, hit, EMBERS, 240, 0.45);
  show::shake(game, 0.4, 6);
  show::sound(game, "explosion");
}

void crumble(Game& game) {
  const Vec2 hit = game.fight.ground.hit_point;
  show::sight(game, DUST, hit + Vec2(34, 14));
  show::sight(game, DUST, hit + Vec2(14, -170), {}, 1, 0.08);
}

void mend(Game& game) {
  const Vec2 hit = game.fight.ground.hit_point;
  show::sight(game, MENDING, hit + Vec2(4, 10));
  show::sight(game, MENDING, hit + Vec2(22, -160), {}, 1, 0.12);
}

// Five puffs rise one after another, each a little to the side of the one before.
void draw_smoke(Canvas& canvas, double now) {
  constexpr Vec2 GAP{356, 412};
  constexpr int PUFFS = 5;
  constexpr double RISES = 3.2;
  constexpr Color SMOKE = rgb(0x4a3d5c);
  for (int i = 0; i < PUFFS; i++) {
    const double t = maths::wrap(now / RISES + double(i) / PUFFS, 1), seen = std::min(1.0, 5 * t) * (1 - t);
    const Vec2 at = GAP + Vec2(9 * std::sin(now * 0.9 + 2.4 * i) * t + 16 * t, -120 * t);
    soft_dot(canvas, at, Vec2(1, 1) * float(9 + 26 * t), SMOKE.alpha(0.42 * seen));
  }
}

void breach(Game& game) {
  const Vec2 hit = game.fight.ground.hit_point;
  for (int i = 0; i < 4; i++) show::sight(game, RUBBLE, hit + Vec2(34 - 34 * i, 12 + 52 * i), {}, 1, 0.13 * i);
  show::gleam(game, hit + Vec2(60, 60), EMBERS, 420, 0.7);
  show::shake(game, 0.8, 7);
}

}  // namespace marks
