#include "game/fight/bare_shapes.h"
#include "base/maths.h"
#include "engine/canvas/canvas.h"

namespace bare_shapes {
namespace {

constexpr Color EMBER = rgb(0xffe8a6), ICE = rgb(0x80d9ff), PALE = rgb(0x99e6ff);
constexpr Color PAPER[] = {rgb(0xffd23f), rgb(0xff5d73), rgb(0x3fc8f0), rgb(0x8ee05a)};

double share(double n) { return maths::clamp(n, 0.0, 1.0); }

}  // namespace

void explosion(Canvas& canvas, Vec2 at, double radius, double progress) {
  const double left = 1 - progress;
  for (int i = 0; i < 7; i++)
    canvas.disc(at + Vec2::at_angle(i * maths::TURN / 7, radius * progress / 2), float(left * 24 + 3), Color(1, 0.65 + 0.2 * progress, 0.25, left));
  canvas.ring(at, float(std::max(2.0, radius * progress)), 3, EMBER.alpha(left));
}

void hole(Canvas& canvas, Vec2 at, double age, double seen) {
  for (int i = 0; i < 12; i++) {
    const Vec2 way = Vec2::at_angle(i * maths::TURN / 12 + 0.6 * age);
    const float far = float(12 + 68 * maths::fract(1 - 1.8 * age + 0.13 * i));
    canvas.line(at + way * far, at + way * (far + 10), 2, ICE.alpha(0.6 * seen));
  }
  canvas.ring(at, 14, 2, PALE.alpha(0.6 * seen));
}

void confetti(Canvas& canvas, const Sight& pop) {
  const double seen = share((1 - pop.progress()) * 2.5);
  for (int i = 0; i < 20; i++) {
    const Vec2 thrown = Vec2::at_angle(pop.chance(i) * maths::TURN, 90 + 200 * pop.chance(i + 20)) - Vec2(0, 90);
    canvas.push(Transform::of(pop.at + thrown * pop.age + Vec2(0, 310 * pop.age * pop.age), 9 * pop.age + i));
    canvas.rect({-5, -3.5, 10, 7}, PAPER[i % 4].alpha(seen));
    canvas.pop();
  }
}

// It changes its shape 24 times a second.
void lightning(Canvas& canvas, Vec2 from, Vec2 to, double age, double seen) {
  constexpr int JOINTS = 13;
  const Vec2 side = (to - from).unit().side();
  Vec2 way[JOINTS];
  for (int i = 0; i < JOINTS; i++) {
    const double off = i == 0 || i == JOINTS - 1 ? 0 : 2 * maths::sine_hash(91.317 * i + 9.3 * std::floor(24 * age)) - 1;
    way[i] = from.mix(to, double(i) / (JOINTS - 1)) + side * (19 * off);
  }
  canvas.lines(way, 13, Color(0.2, 0.55, 1, 0.22 * seen));
  canvas.lines(way, 5, Color(0.45, 0.8, 1, seen));
  canvas.lines(way, 1.8f, WHITE.alpha(seen));
}

void fireball(Canvas& canvas, Vec2 at, Vec2 way) {
  static const Picture ball = pictures::load("assets/ui/v086/fireball.png");  // it flies to the lower left
  canvas.line(at - way * 38, at, 9, Color(1, 0.52, 0.22, 0.28));
  canvas.push(Transform::of(at, way.angle() - 0.75 * maths::PI));
  canvas.picture(ball, Rect{-38, -38, 76, 76});
  canvas.pop();
}

void circle(Canvas& canvas, const Sight& circle, bool of_fire) {
  const double seen = share((circle.seconds - circle.age) / 0.25), spin = (of_fire ? 2.2 : -2.6) * circle.age;
  const float radius = circle.size * float(0.55 + 0.45 * std::min(1.0, circle.age / 0.1));
  const Color light = (of_fire ? rgb(0xff8c29) : rgb(0x6bc7ff)).alpha(seen), core = (of_fire ? rgb(0xffed8c) : rgb(0xe6faff)).alpha(seen), ink = rgb(0x14081f, 0.45 * seen);
  constexpr struct { float radius, width; } RINGS[] = {{1, 3.5f}, {0.78f, 2}, {0.42f, 1.6f}};
  canvas.push(Transform::of(circle.at, 0, {0.6, 1}));  // it stands upright, seen from the side
  canvas.disc({}, 0.95f * radius, light.faded(0.16));
  for (const auto& ring : RINGS) {
    canvas.ring({}, ring.radius * radius, ring.width + 2, ink);
    canvas.ring({}, ring.radius * radius, ring.width, light);
  }
  for (int i = 0; i < 12; i++) {
    const Vec2 way = Vec2::at_angle(spin + i * maths::TURN / 12);
    canvas.line(way * (0.89f * radius) - way.side() * 3, way * (0.89f * radius) + way.side() * 3, 2, core);
  }
  const int corners = of_fire ? 3 : 5, stars = of_fire ? 2 : 1, skip = of_fire ? 1 : 2;  // two triangles, or a star in one line
  for (int star = 0; star < stars; star++) {
    Vec2 points[5];
    for (int i = 0; i < corners; i++) points[i] = Vec2::at_angle(-0.6 * spin + star * maths::PI + i * skip * maths::TURN / corners, 0.76 * radius);
    canvas.lines(std::span<const Vec2>(points, size_t(corners)), 2.2f, light, true);
  }
  canvas.disc({}, 0.16f * radius, core);
  canvas.pop();
}

void thorns(Canvas& canvas, Vec2 at, double radius, double progress) {
  static const Picture thorn = pictures::load("assets/vfx/heroes736/thorn.png");
  for (int i = 0; i < 10; i++) {
    const Vec2 middle = at + Vec2::at_angle(i * maths::TURN / 10, radius * progress) * Vec2(1, 0.5);
    canvas.picture(thorn, {middle - Vec2(15, 15), Vec2(30, 30)}, WHITE.alpha(1 - progress));
  }
}

void arrow(Canvas& canvas, Vec2 at, double seen) { canvas.line(at + Vec2(-8, 7), at + Vec2(8, -7), 3, rgb(0x99ffcc, seen)); }

void bottle(Canvas& canvas, Vec2 at) {
  canvas.disc(at, 7, rgb(0xdb7547));
  canvas.line(at + Vec2(-2, -6), at + Vec2(4, -10), 3, rgb(0xded3a6));
}

}  // namespace bare_shapes
