// Places on the screen: points, rectangles and transforms. y grows downward, angles are radians and turn clockwise.
// Any kind of number may be given: Rect{24, 86.5, width, 40}.
#pragma once
#include <algorithm>
#include <cmath>
#include <span>
#include <vector>

struct Vec2 {
  float x = 0, y = 0;
  constexpr Vec2() = default;
  template <class X, class Y> constexpr Vec2(X x_, Y y_) : x(float(x_)), y(float(y_)) {}

  constexpr Vec2 operator+(Vec2 o) const { return {x + o.x, y + o.y}; }
  constexpr Vec2 operator-(Vec2 o) const { return {x - o.x, y - o.y}; }
  constexpr Vec2 operator-() const { return {-x, -y}; }
  constexpr Vec2 operator*(Vec2 o) const { return {x * o.x, y * o.y}; }
  constexpr Vec2 operator/(Vec2 o) const { return {x / o.x, y / o.y}; }
  constexpr Vec2 operator*(double by) const { return {x * float(by), y * float(by)}; }
  constexpr Vec2 operator/(double by) const { return {x / float(by), y / float(by)}; }
  constexpr Vec2& operator+=(Vec2 o) { x += o.x, y += o.y; return *this; }
  constexpr Vec2& operator-=(Vec2 o) { x -= o.x, y -= o.y; return *this; }
  constexpr bool operator==(const Vec2&) const = default;

  float length() const { return std::sqrt(x * x + y * y); }
  float distance(Vec2 o) const { return (*this - o).length(); }
  constexpr float dot(Vec2 o) const { return x * o.x + y * o.y; }
  constexpr float cross(Vec2 o) const { return x * o.y - y * o.x; }
  Vec2 unit() const { float l = length(); return l > 0 ? *this / l : Vec2(); }  // zero stays zero
  float angle() const { return std::atan2(y, x); }
  constexpr Vec2 mix(Vec2 to, double weight) const { return *this + (to - *this) * weight; }
  constexpr Vec2 side() const { return {y, -x}; }  // a quarter turn to the left
  Vec2 turned(double by) const { float c = float(std::cos(by)), s = float(std::sin(by)); return {x * c - y * s, x * s + y * c}; }
  static Vec2 at_angle(double angle, double length = 1) { return Vec2(std::cos(angle), std::sin(angle)) * length; }
};

struct Rect {
  float x = 0, y = 0, width = 0, height = 0;
  constexpr Rect() = default;
  template <class X, class Y, class W, class H> constexpr Rect(X x_, Y y_, W w, H h) : x(float(x_)), y(float(y_)), width(float(w)), height(float(h)) {}
  constexpr Rect(Vec2 place, Vec2 size) : x(place.x), y(place.y), width(size.x), height(size.y) {}

  constexpr Vec2 place() const { return {x, y}; }
  constexpr Vec2 size() const { return {width, height}; }
  constexpr Vec2 middle() const { return {x + width / 2, y + height / 2}; }
  constexpr float right() const { return x + width; }
  constexpr float bottom() const { return y + height; }
  constexpr bool empty() const { return width <= 0 || height <= 0; }
  constexpr bool has(Vec2 p) const { return p.x >= x && p.y >= y && p.x < right() && p.y < bottom(); }
  constexpr bool meets(Rect o) const { return x < o.right() && o.x < right() && y < o.bottom() && o.y < bottom(); }
  constexpr Rect moved(Vec2 by) const { return {x + by.x, y + by.y, width, height}; }
  constexpr Rect grown(double by) const { return {x - float(by), y - float(by), width + 2 * float(by), height + 2 * float(by)}; }
  constexpr Rect within(Rect o) const {  // the part that both share
    float left = std::max(x, o.x), top = std::max(y, o.y);
    return {left, top, std::max(0.0f, std::min(right(), o.right()) - left), std::max(0.0f, std::min(bottom(), o.bottom()) - top)};
  }
  // The largest rectangle of these proportions that has room, in the middle.
  constexpr Rect fit(Vec2 proportions) const {
    Vec2 s = proportions * std::min(width / proportions.x, height / proportions.y);
    return {middle() - s / 2, s};
  }
  constexpr bool operator==(const Rect&) const = default;
};

// Two axes and an origin: where a node's own units end up in its parent.
struct Transform {
  Vec2 right{1, 0}, down{0, 1}, origin;

  static Transform of(Vec2 place, double angle = 0, Vec2 scale = {1, 1}) {
    if (angle == 0) return {{scale.x, 0}, {0, scale.y}, place};
    float c = float(std::cos(angle)), s = float(std::sin(angle));
    return {{c * scale.x, s * scale.x}, {-s * scale.y, c * scale.y}, place};
  }
  constexpr Vec2 operator*(Vec2 p) const { return right * p.x + down * p.y + origin; }
  constexpr Transform operator*(const Transform& inner) const { return {turn(inner.right), turn(inner.down), *this * inner.origin}; }
  constexpr Vec2 turn(Vec2 direction) const { return right * direction.x + down * direction.y; }
  Vec2 scale() const { return {right.length(), down.length()}; }
  Transform inverse() const {
    float area = right.cross(down);
    if (area == 0) return {{0, 0}, {0, 0}, {0, 0}};
    Transform t{{down.y / area, -right.y / area}, {-down.x / area, right.x / area}, {}};
    t.origin = -t.turn(origin);
    return t;
  }
  constexpr Rect bounds(Rect r) const {  // the upright rectangle around the transformed one
    Vec2 a = *this * r.place(), w = right * r.width, h = down * r.height;
    float left = a.x + std::min(0.0f, w.x) + std::min(0.0f, h.x), top = a.y + std::min(0.0f, w.y) + std::min(0.0f, h.y);
    return {left, top, std::abs(w.x) + std::abs(h.x), std::abs(w.y) + std::abs(h.y)};
  }
  constexpr bool operator==(const Transform&) const = default;
};

namespace geometry {
Vec2 nearest_on_segment(Vec2 point, Vec2 from, Vec2 to);
inline float distance_to_segment(Vec2 point, Vec2 from, Vec2 to) { return point.distance(nearest_on_segment(point, from, to)); }

// For lights that run around a box: its outline, clockwise from the right end of the upper edge and closed, and points
// on a line that lie equally far apart, from its beginning on.
using Line = std::vector<Vec2>;
Line rounded_outline(Rect rect, float radius);
float length(std::span<const Vec2> line);
Line evenly(std::span<const Vec2> line, int count);
}  // namespace geometry
