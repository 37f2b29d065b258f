#include "game/farm/garden_moves.h"
#include <algorithm>
#include <cmath>
#include "base/maths.h"
#include "engine/canvas/canvas.h"
#include "engine/tree/tween.h"
#include "game/farm/garden_bed.h"
#include "game/look/motion.h"
#include "game/look/signs.h"

namespace garden_moves {
namespace {

constexpr int ABOVE = 25;

double clamped(double share) { return maths::clamp(share, 0.0, 1.0); }

void draw_tool(Canvas& canvas, const Picture& tool, Vec2 at, double tilt, float side, double strong) {
  canvas.push(Transform::of(at, tilt));
  canvas.picture(tool, {-side / 2, -side / 2, side, side}, WHITE.alpha(strong));
  canvas.pop();
}

// ---- watering: three streams from the can, with drops in them, and rings where they land ----

struct Stream {
  Vec2 from, over, to;
  Vec2 at(double way) const { return from.mix(over, way).mix(over.mix(to, way), way); }
};

void draw_stream(Canvas& canvas, const Stream& stream, int which, double age, double strong) {
  constexpr int POINTS = 13;
  Vec2 line[POINTS];
  for (int i = 0; i < POINTS; i++) line[i] = stream.at(i / (POINTS - 1.0));
  canvas.lines(line, 3, Color(0.36, 0.72, 0.88, 0.52 * strong));
  canvas.lines(line, 1, Color(0.82, 0.96, 1, 0.34 * strong));
  for (int drop = 0; drop < 2; drop++) {
    const double way = maths::fract(2.4 * age + 0.48 * drop + 0.16 * which);
    const Vec2 head = stream.at(way), tail = head - (stream.at(way + 0.02) - head).unit() * (4 + 4 * way);
    canvas.line(tail, head, 2.6f, Color(0.36, 0.7, 0.88, 0.9 * strong));
    canvas.line(tail, head, 1, Color(0.83, 0.96, 1, 0.7 * strong));
  }
  const double ring = maths::fract(2.1 * age + 0.31 * which), half = 3 + 9 * ring;
  Vec2 splash[9];
  for (int i = 0; i < 9; i++) splash[i] = stream.to + Vec2(half * (i / 4.0 - 1), -2.4 * std::sin(maths::PI * i / 8));
  canvas.lines(splash, 2, Color(0.55, 0.85, 0.95, 0.7 * strong * (1 - ring)));
}

void draw_water(Canvas& canvas, const Picture& can, double age, double strong) {
  constexpr Vec2 HELD{43, -37};
  const double tilt = -0.4 * std::sin(maths::PI * std::min(age / 0.75, 1.0));
  const Transform held = Transform::of(HELD, tilt);
  for (int s = 0; s < 3; s++) draw_stream(canvas, {held * Vec2(-25 + 1.7 * (s - 1), -9 + 2 * (s - 1)), {-8 + 5 * s, -23}, {-22 + 13 * s, 10}}, s, age, strong);
  draw_tool(canvas, can, HELD, tilt, 64, strong);
}

// ---- planting: twelve seeds, one after another, and dust where they fall ----

void draw_seed(Canvas& canvas, Vec2 from, int which, double way, double strong) {
  const Vec2 to(-26 + std::fmod(13.7 * which, 40), 12 + std::fmod(5.3 * which, 8));
  const double flown = std::min(way, 1.0), seen = strong * clamped(2.2 - way);
  const Vec2 at = from.mix(to, flown) - Vec2(0, 10 * std::sin(maths::PI * flown));
  canvas.disc(at, 3.4f, Color(0.36, 0.22, 0.08, seen));
  canvas.push(Transform::of(at, 0.7 * which, {1, 0.72}));
  canvas.disc({}, 2.6f, Color(0.98, 0.78, 0.28, seen));
  canvas.pop();
  const double dust = way - 1;
  if (dust > 0 && dust < 1) canvas.arc(to, float(2 + 7 * dust), maths::PI, maths::TURN, 1.6f, Color(0.78, 0.62, 0.42, 0.8 * seen * (1 - dust)));
}

void draw_seeds(Canvas& canvas, const Picture& bag, double age, double strong) {
  constexpr Vec2 HELD{36, -44};
  const double tilt = -0.95 * std::sin(maths::PI * std::min(age / 0.8, 1.0));
  const Vec2 mouth = Transform::of(HELD, tilt) * Vec2(0, -24);
  for (int i = 0; i < 12; i++) {
    const double way = (age - 0.12 - 0.045 * i) / 0.42;
    if (way >= 0) draw_seed(canvas, mouth, i, way, strong);
  }
  draw_tool(canvas, bag, HELD, tilt, 60, strong);
}

// ---- harvesting: the fruits jump between golden dots, one after another, and fly to the storage as one ----

constexpr double JUMPS = 0.3, NEXT_JUMP = 0.06, FLIES = 0.45;  // seconds
constexpr double ALL_JUMP = JUMPS + 2 * NEXT_JUMP;

void draw_harvest(Canvas& canvas, const Picture& fruit, Vec2 storage, double age, double strong) {
  constexpr double HIGH = 14, GATHERS = 0.2;
  for (int k = 0; k < 8; k++) canvas.disc(Vec2::at_angle(k * maths::PI / 4, 12 + 34 * age), 2.5f, Color(0.85, 0.76, 0.35, clamped(2 - 2.2 * age)));
  const double flown = eased(Ease::QUAD_IN, clamped((age - ALL_JUMP) / FLIES)), gathered = eased(Ease::QUAD_BOTH, clamped((age - ALL_JUMP) / GATHERS));
  const float side = float(GardenBed::RIPE * (1 - 0.5 * flown));
  int which = 0;
  for (const Vec2 foot : GardenBed::FEET) {
    const double jump = HIGH * std::sin(maths::PI * clamped((age - NEXT_JUMP * which++) / JUMPS));
    const Vec2 rests = foot - GardenBed::HEART - Vec2(0, GardenBed::RIPE / 2 + jump), at = rests.mix({0, -30}, gathered).mix(storage, flown);
    canvas.picture(fruit, {at - Vec2(side / 2, side / 2), Vec2(side, side)}, WHITE.alpha(strong));
  }
}

class Hands : public Item {
 public:
  Hands(Move move, Picture thing, Vec2 storage) : move_(move), thing_(std::move(thing)), storage_(storage) { z = ABOVE; }

 protected:
  void update(double seconds) override {
    age_ += seconds;
    if (age_ >= lasts(move_)) return remove();
    redraw();
  }
  void draw(Canvas& canvas) override {
    const double fades = clamped((lasts(move_) - age_) * 4), strong = std::min(clamped(8 * age_), fades);
    if (move_ == HARVEST) draw_harvest(canvas, thing_, storage_, age_, 1);
    else if (move_ == WATER) draw_water(canvas, thing_, age_, strong);
    else draw_seeds(canvas, thing_, age_, strong);
  }

 private:
  const Move move_;
  const Picture thing_;
  const Vec2 storage_;
  double age_ = 0;
};

}  // namespace

double lasts(Move move) { return move == HARVEST ? ALL_JUMP + FLIES : 1.1; }

void play(Node& over, Vec2 at, Move move, const Picture& fruit, Vec2 storage) {
  if (!motion::on()) return;
  const Picture thing = move == HARVEST ? fruit : pictures::load(signs::garden(move == WATER ? "watering_can" : "seed_bag"));
  over.add<Hands>(move, thing, storage - at).position = at;
}

}  // namespace garden_moves
