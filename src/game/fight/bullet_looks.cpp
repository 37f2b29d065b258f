#include "game/fight/bullet_looks.h"
#include "base/maths.h"
#include "base/random.h"
#include "engine/canvas/canvas.h"

namespace bullet_looks {
namespace {

constexpr Color HEADSHOT = rgb(0xffcf70), GOES_ON = rgb(0x87e3b0);
constexpr double TAIL_GROWS = 38; // pixels until a streak is as long as it gets

double seen(const Bullet& bullet) { return bullet.lost ? (bullet.reach - bullet.flown) / Bullet::FADES : 1; }

// ---- streaks ----
// Two layers of light over each other, a coloured one and a shorter bright one: pale shots would vanish on sand.
struct Streak { float length, width; Color glow, core = rgb(0xfff6c8); };

void draw_streak(Canvas& canvas, const Bullet& bullet, const Streak& streak) {
  static const Picture light = pictures::load("assets/vfx/bullet.png");  // it points to the right
  const double opacity = seen(bullet);
  const float grown = float(std::min(1.0, bullet.flown / TAIL_GROWS));
  const Vec2 right = bullet.direction, down = -right.side();
  auto lay = [&](float back, float front, float width, Color color) {
    const float length = (back + front) * grown;
    canvas.sprite(light, {right * length / light.size().x, down * width / light.size().y, bullet.at + right * (front - length / 2)}, color.alpha(opacity));
  };
  const Color glow = bullet.ar_pro ? GOES_ON : bullet.at_head ? HEADSHOT : streak.glow;
  lay(streak.length, 8, streak.width, glow);
  lay(streak.length * 0.52f, 6, streak.width * 0.55f, streak.core);
}

// Wisps that stay behind a heavy shot.
void draw_smoke(Canvas& canvas, const Bullet& bullet, float behind, Color color) {
  for (int i = 0; i < 3; i++) {
    const float back = behind + 10 + 9 * float(i);
    if (bullet.flown < back) return;
    const Vec2 sway = bullet.direction.side() * (std::sin(bullet.age * 20 + i) * i);
    canvas.disc(bullet.at - bullet.direction * back + sway, 3.0f + 0.9f * float(i), color.alpha(seen(bullet) * (0.3 - 0.08 * i)));
  }
}

void draw_sparkles(Canvas& canvas, const Bullet& bullet) {
  for (int i = 0; i < 3; i++) {
    const double along = maths::fract(bullet.age * 3 + i / 3.0);
    const Vec2 at = bullet.at - bullet.direction * (8 + 40 * along) + bullet.direction.side() * (6 * std::sin(i * 2.1 + bullet.age * 9));
    const float arm = float(3.5 * (1 - along));
    canvas.line(at - Vec2(arm, 0), at + Vec2(arm, 0), 1.2f, rgb(0xfff0b0));
    canvas.line(at - Vec2(0, arm), at + Vec2(0, arm), 1.2f, rgb(0xfff0b0));
  }
}

// ---- pictures, turned to where they fly ----
void draw_thing(Canvas& canvas, const Bullet& bullet, const Picture& picture, Vec2 size) {
  const Vec2 right = bullet.direction, down = -right.side(), own = picture.size();
  if (own.x < 1) return draw_streak(canvas, bullet, {58, 22, rgb(0xff7a2e)});
  canvas.sprite(picture, {right * size.x / own.x, down * size.y / own.y, bullet.at - right * (size.x * 0.3f)}, WHITE.alpha(seen(bullet)));
}

// The air that a thrown blade cuts.
void draw_wake(Canvas& canvas, const Bullet& bullet) {
  const float grown = float(std::min(1.0, bullet.flown / 70)), opacity = float(seen(bullet));
  const Vec2 back = -bullet.direction, side = bullet.direction.side();
  for (int i = -1; i <= 1; i++) {
    const float from = i ? 18 : 14, to = (i ? 56 : 80) * grown;
    if (to <= from) continue;
    const Vec2 ends[] = {bullet.at + back * from + side * (4 * i), bullet.at + back * to + side * (4 * i)};
    const Color colors[] = {WHITE.alpha((i ? 0.45 : 0.7) * opacity), WHITE.alpha(0)};
    canvas.lines(ends, 2, colors);
  }
}

// ---- what a gun throws out: behind the hero, whose face stays free ----
// Where it is follows from its age and its seed: nothing moves it. It falls, and bounces once where there is ground.
struct Casing { Vec2 least, most; double spin_least, spin_most, floor; };

constexpr double GRAVITY = 900;

Transform place_of(const Sight& sight, const Casing& casing) {
  Random dice(sight.seed);
  Vec2 speed{float(dice.real(casing.least.x, casing.most.x)), float(dice.real(casing.least.y, casing.most.y))};
  double spin = dice.real(casing.spin_least, casing.spin_most), age = sight.age, angle = 0;
  Vec2 at = sight.at;
  const double lands = (-speed.y + std::sqrt(speed.y * speed.y + 2 * GRAVITY * casing.floor)) / GRAVITY;
  const bool bounced = age > lands;
  if (bounced) {
    at += Vec2(speed.x * lands, casing.floor);
    angle = spin * lands;
    speed = {speed.x * 0.5f, -0.35f * float(speed.y + GRAVITY * lands)};
    spin *= 0.4;
    age -= lands;
  }
  const double fallen = speed.y * age + GRAVITY / 2 * age * age;
  return Transform::of(at + Vec2(speed.x * age, bounced ? std::min(0.0, fallen) : fallen), angle + spin * age, {1, 1});
}

double left(const Sight& sight) { return maths::clamp((sight.kind->seconds - sight.age) / 0.25, 0.0, 1.0); }

const SightKind BRASS{Depth::GROUND, 0.7, [](Canvas& canvas, const Sight& sight) {
  canvas.push(place_of(sight, {{-160, -320}, {-60, -200}, 14, 24, 1e6}));
  canvas.line({-4, 0}, {4, 0}, 3, rgb(0xdcaa3c, left(sight)));
  canvas.pop();
}};

const SightKind SHELL{Depth::GROUND, 1.1, [](Canvas& canvas, const Sight& sight) {
  canvas.push(place_of(sight, {{-160, -330}, {-110, -280}, -16, -10, 85}));
  canvas.rect({-9, -3.5, 13, 7}, rgb(0xc81e1e, left(sight)));
  canvas.rect({4, -3.5, 5, 7}, rgb(0xd8a83c, left(sight)));
  canvas.line({-8, -2}, {3, -2}, 1.5, rgb(0xff6a5a, left(sight)));
  canvas.pop();
}};

}  // namespace

void draw_arrow(Canvas& canvas, Vec2 tip, Vec2 direction, double opacity) {
  static const Picture arrow = pictures::load("assets/vfx/heroes736/arrow.png");
  constexpr Vec2 SIZE{96, 28};
  const Vec2 down = -direction.side(), own = arrow.size();
  if (own.x >= 1) canvas.sprite(arrow, {direction * SIZE.x / own.x, down * SIZE.y / own.y, tip - direction * (SIZE.x * 0.3f)}, WHITE.alpha(opacity));
}

const BulletLook PLAIN{[](Canvas& canvas, const Bullet& bullet) { draw_streak(canvas, bullet, {58, 22, rgb(0xff7a2e)}); }};
const BulletLook RIFLE{.draw = PLAIN.draw, .casing = &BRASS, .casing_from = {-50, -4}};
const BulletLook CARBINE{
    .draw = [](Canvas& canvas, const Bullet& bullet) { draw_streak(canvas, bullet, {64, 24, rgb(0xffb43e), rgb(0xffffea)}); },
    .casing = &BRASS, .casing_from = {-60, -5},
};
const BulletLook PELLET{
    .draw = [](Canvas& canvas, const Bullet& bullet) { draw_streak(canvas, bullet, {26, 18, rgb(0xffa52a)}); },
    .casing = &SHELL, .casing_from = {-42, -5}, .casing_wait = 0.32,
};
const BulletLook SLUG{
    .draw = [](Canvas& canvas, const Bullet& bullet) {
      draw_smoke(canvas, bullet, 12, rgb(0x8a8a99));
      draw_streak(canvas, bullet, {44, 26, rgb(0xff8b4a), rgb(0xffffff)});
    },
    .flashes = false,
};
const BulletLook BURST{
    .draw = [](Canvas& canvas, const Bullet& bullet) {
      draw_smoke(canvas, bullet, 34, rgb(0x9a9aa4));
      draw_streak(canvas, bullet, {60, 24, rgb(0xff8a34)});
    },
    .casing = &BRASS, .casing_from = {-55, -5},
};
const BulletLook GOLDEN_BURST{
    .draw = [](Canvas& canvas, const Bullet& bullet) {
      draw_streak(canvas, bullet, {70, 28, rgb(0xffc53d), rgb(0xfffbe0)});
      draw_sparkles(canvas, bullet);
    },
    .casing = &BRASS, .casing_from = {-55, -5},
};

const BulletLook LONG_SHOT{[](Canvas& canvas, const Bullet& bullet) { draw_streak(canvas, bullet, {104, 18, rgb(0xff7a2e)}); }};
const BulletLook TRACER{[](Canvas& canvas, const Bullet& bullet) {
  const float tail = float(std::min(bullet.flown, 230.0));
  const Vec2 ends[] = {bullet.at - bullet.direction * tail, bullet.at};
  const Color glow[] = {rgb(0x2fd4ff, 0), rgb(0x2fd4ff, 0.8)}, core[] = {WHITE.alpha(0), WHITE};
  canvas.lines(ends, 9, glow);
  canvas.lines(ends, 3, core);
  draw_streak(canvas, bullet, {70, 26, rgb(0x2fd4ff), rgb(0xf2feff)});
}};
const EffectClip RETICLE{.files = "assets/vfx/kenny_fx/hs_buff_%02d.png", .last = 37, .loop = true};
const BulletLook THORN{
    .draw = [](Canvas& canvas, const Bullet& bullet) {
      static const Picture thorn = pictures::load("assets/vfx/heroes736/thorn.png");
      draw_streak(canvas, bullet, {60, 22, rgb(0xff5f9a), rgb(0xfff0f4)});
      draw_thing(canvas, bullet, thorn, {26, 26});
    },
};

const BulletLook KUNAI{
    .draw = [](Canvas& canvas, const Bullet& bullet) {
      static const Picture blade = pictures::load("assets/vfx/kunai.png");
      draw_wake(canvas, bullet);
      draw_thing(canvas, bullet, blade, {36, 12});
    },
    .flashes = false,
};
const BulletLook ARROW{
    .draw = [](Canvas& canvas, const Bullet& bullet) {
      draw_wake(canvas, bullet);
      draw_arrow(canvas, bullet.at, bullet.direction, seen(bullet));
    },
    .flashes = false,
};
const BulletLook SWIFT_ARROW{
    .draw = [](Canvas& canvas, const Bullet& bullet) {
      draw_streak(canvas, bullet, {120, 26, rgb(0x35d6c4), rgb(0xe4fff8)});
      draw_arrow(canvas, bullet.at, bullet.direction, seen(bullet));
    },
    .flashes = false,
};
const BulletLook SYRINGE{
    .draw = [](Canvas& canvas, const Bullet& bullet) {
      static const Picture syringe = pictures::load("assets/vfx/heroes748/syringe.png");
      draw_thing(canvas, bullet, syringe, {64, 28});
    },
    .flashes = false,
};
const BulletLook ROCKET{
    .draw = [](Canvas& canvas, const Bullet& bullet) {
      static const Picture rocket = pictures::load("assets/vfx/heroes748/rocket.png");
      draw_smoke(canvas, bullet, 30, rgb(0x9a9aa4));
      draw_thing(canvas, bullet, rocket, {64, 28});
    },
    .flashes = false,
};
const EffectClip STILL_BOLT{.files = "assets/vfx/heroes748/wind.png", .columns = 1, .rows = 1};
const EffectClip WIND_BOLT{.files = "assets/heroes/lin/v1010/bullet_%02d.png", .last = 38, .loop = true, .gaps = true, .instead = &STILL_BOLT};
const BulletLook WIND{
    .draw = [](Canvas& canvas, const Bullet& bullet) {
      draw_thing(canvas, bullet, WIND_BOLT.at(bullet.age), {84, 42});
    },
    .flashes = false,
};
const BulletLook WATER{
    .draw = [](Canvas& canvas, const Bullet& bullet) {
      static const Picture water = pictures::load("assets/vfx/heroes748/water.png");
      draw_thing(canvas, bullet, water, {60, 50});
    },
    .flashes = false,
};

}  // namespace bullet_looks
