#include "game/fight/beam_of_light.h"
#include <array>
#include "base/maths.h"
#include "engine/canvas/canvas.h"
#include "game/look/light.h"

namespace beam_of_light {
namespace {

constexpr Color INK = rgb(0x2a0f45), BODY = rgb(0x9b5cff), PALE = rgb(0xdcc2ff), PINK = rgb(0xff8ff0);
constexpr float NECK = 50;      // it grows to its full light over so many pixels
constexpr double RUN = 520, APART = 46;  // the diamonds: pixels in a second, and from one to the next

using maths::sine_hash;

struct Beam {
  Canvas& canvas;
  Vec2 from, to, way;
  float length;
  double clock, strength;
};

void diamond(Canvas& canvas, Vec2 at, Vec2 along, double half, double thin, Color color) {
  const Vec2 far = along * half, wide = along.side() * thin, corners[] = {at + far, at + wide, at - far, at - wide};
  canvas.polygon(corners, color);
}

void draw_body(const Beam& beam) {
  struct Layer { Color color; double width, opacity; };
  constexpr Layer LAYERS[] = {{INK, 18, 0.4}, {BODY, 13, 0.6}, {PALE, 7, 0.7}, {WHITE, 3, 1}};
  const double pulse = 1 + 0.12 * std::sin(31 * beam.clock), flicker = 1 + 0.18 * (sine_hash(12.9898 * std::floor(24 * beam.clock)) - 0.5);
  const Vec2 points[] = {beam.from, beam.from + beam.way * std::min(NECK, beam.length / 2), beam.to};
  for (const Layer& layer : LAYERS) {
    const Color full = layer.color.alpha(layer.opacity * beam.strength), colors[] = {full.faded(0.3), full, full};
    beam.canvas.lines(points, float(layer.width * pulse * flicker * beam.strength), colors);
  }
}

// They leave flat and swing to opposite sides.
void draw_strands(const Beam& beam) {
  std::array<Vec2, 132> points;
  const int steps = maths::clamp(int(beam.length / 10), 8, int(points.size()) - 1);
  for (int strand = 0; strand < 2; strand++) {
    for (int i = 0; i <= steps; i++) {
      const double f = double(i) / steps, wave = std::sin(f * beam.length / 26 - 18 * beam.clock + strand * maths::PI) * 7 * std::min(1.0, 6 * f);
      points[size_t(i)] = beam.from + beam.way * (beam.length * f) + beam.way.side() * wave;
    }
    const std::span<const Vec2> line(points.data(), size_t(steps) + 1);
    beam.canvas.lines(line, 3.6f, INK.alpha(0.45 * beam.strength));
    beam.canvas.lines(line, 1.8f, (strand ? PALE : PINK).alpha(beam.strength));
  }
}

void draw_beginning(const Beam& beam) {
  Canvas& canvas = beam.canvas;
  const double size = 10 + 1.2 * std::sin(20 * beam.clock);
  soft_dot(canvas, beam.from, {30, 30}, BODY.alpha(0.6 * beam.strength));
  canvas.push(Transform::of(beam.from, 0, {0.45, 1}));  // seen from the side
  canvas.ring({}, float(size), 4, INK.alpha(0.6 * beam.strength));
  canvas.ring({}, float(size), 2.2f, PALE.alpha(beam.strength));
  for (int i = 0; i < 4; i++) canvas.disc(Vec2::at_angle(6 * beam.clock + i * maths::TURN / 4, size), 2, WHITE.alpha(beam.strength));
  canvas.pop();
  star(canvas, beam.from, 9 + 3 * std::sin(37 * beam.clock), WHITE.alpha(beam.strength));
}

// Spikes and splinters fly back to where it came from, never over a face for long.
void draw_end(const Beam& beam) {
  Canvas& canvas = beam.canvas;
  const Vec2 back = -beam.way;
  struct Layer { Color color; double size, opacity; };
  constexpr Layer LAYERS[] = {{INK, 1.35, 0.6}, {BODY, 1, 0.9}, {PALE, 0.62, 1}};
  for (const Layer& layer : LAYERS) {
    for (int i = 0; i < 7; i++) {
      const double spread = (i - 3) / 3.0, roll = sine_hash(3.17 * std::floor(12 * beam.clock) + 12.9898 * i);
      const Vec2 along = back.turned(1.25 * spread), wide = along.side() * (4.2 * layer.size);
      const Vec2 corners[] = {beam.to + wide, beam.to + along * ((34 - 12 * std::abs(spread)) * (0.7 + 0.5 * roll) * layer.size), beam.to - wide};
      canvas.polygon(corners, layer.color.alpha(layer.opacity * beam.strength));
    }
  }
  const double wave = maths::fract(6 * beam.clock);
  canvas.push(Transform::of(beam.to, beam.way.angle(), {0.35, 1}));
  canvas.ring({}, float(12 + 16 * wave), 2.4f, PALE.alpha((1 - wave) * beam.strength));
  canvas.pop();
  soft_dot(canvas, beam.to, {26, 26}, PALE.alpha(0.8 * beam.strength));
  canvas.disc(beam.to, 4.5f, WHITE.alpha(beam.strength));
  for (int i = 0; i < 6; i++) {
    const double turn = 4 * beam.clock + i / 6.0, age = maths::fract(turn), seed = std::floor(turn) * 7.31 + 3.7 * i;
    const Vec2 out = back.turned((sine_hash(seed) - 0.5) * 2.4);
    diamond(canvas, beam.to + out * (10 + 46 * age), out, 8.8 * (1 - age), 4 * (1 - age), PALE.alpha((1 - age) * beam.strength));
  }
}

}  // namespace

void draw(Canvas& canvas, Vec2 from, Vec2 to, double clock, double strength) {
  const float length = from.distance(to);
  if (length < 2 || strength <= 0) return;
  const Beam beam{canvas, from, to, (to - from) / length, length, clock, std::min(1.0, strength)};
  draw_body(beam);
  draw_strands(beam);
  for (double at = std::fmod(RUN * clock, APART); at < length - 10; at += APART) diamond(canvas, from + beam.way * at, beam.way, 6, 3.2, WHITE.alpha(beam.strength));
  draw_beginning(beam);
  draw_end(beam);
}

void draw_thread(Canvas& canvas, Vec2 from, Vec2 to, double strength) {
  canvas.line(from, to, 9, BODY.alpha(0.4 * strength));
  canvas.line(from, to, 4, PALE.alpha(0.7 * strength));
  canvas.line(from, to, 1.8f, WHITE.alpha(strength));
  soft_dot(canvas, to, {22, 22}, PALE.alpha(strength));
}

}  // namespace beam_of_light
