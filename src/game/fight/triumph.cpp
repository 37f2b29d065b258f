#include "game/fight/triumph.h"
#include <algorithm>
#include <cmath>
#include <span>
#include "base/maths.h"
#include "engine/canvas/canvas.h"
#include "game/fight/fight.h"
#include "game/fight/spectacle.h"
#include "game/hub/game.h"

namespace triumph {
namespace {

constexpr double SLOWEST = 0.16, SLOW = 0.3, AS_EVER = 0.85;  // how slowly, until when, and when time passes as ever
constexpr double COMES = 0.3, GOES = 0.35;           // the light, in seconds
constexpr Color GOLDEN{0.9, 0.72, 0.46};
constexpr double OF_IT = 0.6, BRIGHTEST = 1.8;

struct Jump { double at, seconds; float high; };
constexpr Jump JUMPS[] = {{0.38, 0.5, 50}, {0.98, 0.36, 24}};
constexpr double KNEES = 0.12;                       // seconds before each

// ---- what is thrown ----

constexpr int PIECES = 150;
constexpr double THROWN_AT = 0.3, ONE_BY_ONE = 0.25; // seconds: the first one, and until the last
constexpr double DRAG = 3.1;                         // air stops them soon, and then they sink
constexpr float BESIDE = 70, HANDS = 590;            // they come from beyond both sides of the canvas, at this height

constexpr Vec2 PAPER[] = {{-1, -0.6}, {1, -0.6}, {1, 0.6}, {-1, 0.6}};
constexpr Vec2 PETAL[] = {{-1.3, 0}, {-0.7, -0.62}, {0.2, -0.8}, {1, -0.42}, {0.82, 0}, {1, 0.42}, {0.2, 0.8}, {-0.7, 0.62}};
constexpr Vec2 LEAF[] = {{-1.5, 0}, {-0.5, -0.66}, {0.5, -0.6}, {1.6, 0}, {0.5, 0.6}, {-0.5, 0.66}};

struct Thrown {
  std::string_view map;         // a part of its name
  std::span<const Vec2> outline;
  Color colors[4];
};
constexpr Thrown THROWN[] = {
    {"desert_bunker", PETAL, {rgb(0xffb52e), rgb(0xff7f2e), rgb(0xffe9a0), rgb(0xf2503c)}},
    {"night_hospital", PETAL, {rgb(0xffc4da), rgb(0xff8fb8), rgb(0xfff2f6), rgb(0xffd98a)}},
    {"haunted_school", LEAF, {rgb(0xffb03a), rgb(0xf0762e), rgb(0xd8432e), rgb(0xffdc7a)}},
    {"", PAPER, {rgb(0xffcf4a), rgb(0xff6a5e), rgb(0x4fd0c0), rgb(0xfffbe8)}},
};

const Thrown& thrown_on(std::string_view map) {
  for (const Thrown& one : THROWN) if (map.find(one.map) != std::string_view::npos) return one;
  return THROWN[std::size(THROWN) - 1];
}

double chance(int piece, int which) { return maths::sine_hash(piece * 12.9898 + which * 4.1414); }

Vec2 place(int piece, double age) {
  const bool from_left = piece % 2;
  const double up = 0.08 + 0.34 * chance(piece, 1), far = (400 + 3600 * chance(piece, 2)) * (1 - std::exp(-DRAG * age)) / DRAG;
  const Vec2 way = Vec2::at_angle(-maths::PI * up, far), sunk{22 * std::sin(5 * age + piece), (60 + 110 * chance(piece, 3)) * age};
  return Vec2(from_left ? -BESIDE : 1280 + BESIDE, HANDS) + Vec2(from_left ? way.x : -way.x, way.y) + sunk;
}

// The damage test follows a mission's last boss; a hunt is over with its only one.
double since_blow(const Game& game) {
  const Fight& fight = game.fight;
  if (fight.test.stage == DamageTest::REST) return damage_test::REST_SECONDS - fight.test.left;
  const bool hunted = game.phase == Phase::WON && game.kind.boss_mode && fight.raid.stage == Raid::NONE;
  return hunted && fight.spectacle ? fight.spectacle->since_end : -1;
}

}  // namespace

double since(const Game& game) {
  const double blow = since_blow(game);
  return blow < SECONDS ? blow : -1;
}

double pace(double since) { return since < 0 ? 1 : maths::mix(SLOWEST, 1.0, maths::smoothstep(SLOW, AS_EVER, since)); }

double light(double since) { return since < 0 ? 0 : maths::smoothstep(0, COMES, since) * maths::smoothstep(0, GOES, SECONDS - since); }

Color gilded(Color air) {
  auto turned = [](float gold, float own) { return gold / std::max(0.1f, own); };
  const Color all{turned(GOLDEN.r, air.r), turned(GOLDEN.g, air.g), turned(GOLDEN.b, air.b)};
  const double held = OF_IT * std::min(1.0, BRIGHTEST / std::max({all.r, all.g, all.b})), rest = 1 - OF_IT;
  return {rest + held * all.r, rest + held * all.g, rest + held * all.b};
}

Leap leap(double since) {
  for (const Jump& jump : JUMPS) {
    const double way = (since - jump.at) / jump.seconds;
    if (way * jump.seconds < -KNEES) return {Leap::NOT_YET, 0};
    if (way <= 0) return {Leap::CROUCHES, 0};
    if (way < 1) return {Leap::CHEERS, float(jump.high * 4 * way * (1 - way))};
  }
  return {Leap::CHEERS, 0};
}

void draw_thrown(Canvas& canvas, std::string_view map, double since) {
  const Thrown& thrown = thrown_on(map);
  const double seen = maths::smoothstep(0, GOES, SECONDS - since);
  for (int i = 0; i < PIECES; i++) {
    const double age = since - THROWN_AT - ONE_BY_ONE * chance(i, 4);
    if (age <= 0) continue;
    const double turn = 9 * chance(i, 5) + age * (3 + 5 * chance(i, 6)), broad = 0.25 + 0.75 * std::abs(std::sin(1.7 * turn));
    const double size = i % 12 ? 3.6 + 3.2 * chance(i, 7) : 10;  // some fly near to whoever looks on
    canvas.push(Transform::of(place(i, age), turn, Vec2(1, broad) * size));
    canvas.polygon(thrown.outline, thrown.colors[i % 4].darker(0.22 * (1 - broad)).alpha(seen));
    canvas.pop();
  }
}

}  // namespace triumph
