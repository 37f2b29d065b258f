#include "game/fight/weather.h"
#include <array>
#include "base/maths.h"
#include "engine/canvas/canvas.h"
#include "game/look/light.h"
#include "game/look/motion.h"

struct Weather::Kind {
  const char* map;
  int count;
  Vec2 wind;                    // pixels a second
  float sways;                  // pixels to either side
  float size;
  Color color, other;           // each piece has one between them
  void (*draw)(Canvas& canvas, Vec2 at, double turn, float size, Color color, const Kind& kind);
  bool storms = false;
};

namespace {

constexpr Vec2 ROOM{1760, 680};                      // beyond its edges a piece comes in again on the other side
constexpr Vec2 CORNER{-240, -40};                    // as far as wide windows see

void draw_drop(Canvas& canvas, Vec2 at, double, float size, Color color, const Weather::Kind& kind) {
  canvas.line(at, at - kind.wind.unit() * size, 0.8f + size * 0.03f, color);
}

// It turns as it falls, so that one sees it broad and narrow.
void draw_leaf(Canvas& canvas, Vec2 at, double turn, float size, Color color, const Weather::Kind&) {
  canvas.push(Transform::of(at, turn, Vec2(1, 0.35 + 0.65 * std::abs(std::sin(1.7 * turn)))));
  canvas.box(BoxStyle::flat(color, size / 2), {-size, -size / 2, 2 * size, size});
  canvas.pop();
}

void draw_dust(Canvas& canvas, Vec2 at, double turn, float size, Color color, const Weather::Kind&) {
  soft_dot(canvas, at, Vec2(size, size), color.faded(0.55 + 0.45 * std::sin(turn)));
}

constexpr Weather::Kind KINDS[] = {
    {"storm_harbor", 109, {-270, 800}, 0, 22, rgb(0xe4f4ff, 0.34), rgb(0xe4f4ff, 0.2), draw_drop, true},
    {"haunted_school", 19, {-42, 34}, 26, 4.2f, rgb(0xf0a850, 0.9), rgb(0xc8683c, 0.9), draw_leaf},
    {"night_hospital", 22, {-34, 26}, 22, 3.2f, rgb(0xffc8dc, 0.85), rgb(0xf0a0c4, 0.85), draw_leaf},
    {"desert_bunker", 28, {-30, -5}, 16, 3.4f, rgb(0xfff2c8, 0.75), rgb(0xffe0a0, 0.5), draw_dust},
};

// ---- lightning: far off, now here, now there ----

constexpr double EVERY = 9, SHINES = 0.4;
constexpr int BENDS = 7;

double chance(int which) { return maths::sine_hash(which * 12.9898 + 4.1); }

void draw_bolt(Canvas& canvas, int strike, double light) {
  std::array<Vec2, BENDS> way;
  const double side = chance(strike);                 // never behind the wave's ring
  way[0] = {side < 0.4 ? 400 + 380 * side : 560 + 520 * side, 78};
  for (int i = 1; i < BENDS; i++) way[size_t(i)] = way[size_t(i) - 1] + Vec2(34 * (chance(10 * strike + i) - 0.6), 12 + 10 * chance(20 * strike + i));
  soft_dot(canvas, way[BENDS / 2], {330, 130}, rgb(0xd8ecff, 0.5 * light));
  canvas.lines(way, 7, rgb(0xd8ecff, 0.3 * light));
  canvas.lines(way, 2.4f, WHITE.alpha(light));
}

}  // namespace

void Weather::choose(const std::string& map) {
  kind_ = nullptr;
  for (const Kind& kind : KINDS) if (map.find(kind.map) != std::string::npos) kind_ = &kind;
}

void Weather::draw_sky(Canvas& canvas) const {
  if (!kind_ || !kind_->storms || !motion::on()) return;
  const int strike = int(time_ / EVERY);
  const double age = time_ - EVERY * (strike + 0.4 + 0.5 * chance(strike + 7));
  if (age >= 0 && age < SHINES) draw_bolt(canvas, strike, 1 - age / SHINES);
}

void Weather::draw(Canvas& canvas) const {
  if (!kind_) return;
  for (int i = 0; i < kind_->count; i++) {
    const double own = chance(i), hurry = 0.75 + 0.5 * own, turn = time_ * (0.7 + own) + 9 * own;
    const Vec2 flown = kind_->wind * (time_ * hurry);
    const Vec2 at{maths::wrap(ROOM.x * chance(i + 200) + flown.x + kind_->sways * std::sin(turn), ROOM.x), maths::wrap(ROOM.y * chance(i + 400) + flown.y, ROOM.y)};
    kind_->draw(canvas, CORNER + at, turn, float(kind_->size * (0.7 + 0.6 * own)), kind_->color.mix(kind_->other, own), *kind_);
  }
}
