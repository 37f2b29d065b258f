// Lines with width. Each piece of a line is cut where its neighbours begin, so that a translucent line has one even
// colour also in its corners; corners and ends are round.
//
// A corner's place in the shader's units is its distance from the middle of the line, in half widths: 1 is the edge.
#include "base/maths.h"
#include "engine/canvas/tracer.h"

namespace {

constexpr double WIDEST_WEDGE = 1.0;  // radians that one quad of a round corner spans

void set(Vertex& v, Vec2 at, Vec2 place, const uint16_t* ink, uint32_t word) { v = {at.x, at.y, place.x, place.y, {ink[0], ink[1], ink[2], ink[3]}, word}; }

}  // namespace

void Tracer::joint(const Point& point, Vec2 before, Vec2 after, float half_width, float room) {
  // The open side, between the ends of both pieces.
  Vec2 from = before.side(), to = after.side();
  if (before.cross(after) < 0) from = -from, to = -to;
  double angle = std::atan2(from.cross(to), from.dot(to));
  int wedges = int(std::ceil(std::abs(angle) / WIDEST_WEDGE));
  if (!wedges) return;
  Vertex* v = quads_->add(size_t(wedges));
  uint32_t word = Vertex::DISC | adds_;
  float out = room / float(std::cos(angle / wedges / 2));
  for (int i = 0; i < wedges; i++, v += 4) {
    Vec2 offsets[] = {{}, from.turned(angle * i / wedges) * room, from.turned(angle * (i + 0.5) / wedges) * out, from.turned(angle * (i + 1) / wedges) * room};
    for (int k = 0; k < 4; k++) set(v[k], point.at + offsets[k], offsets[k] / half_width, point.ink.channels, word);
  }
}

void Tracer::stroke(std::vector<Point>& points, bool closed, float half_width) {
  uint32_t word = Vertex::DISC | adds_;
  float room = half_width + 1, edge = room / half_width;
  if (closed && points.size() > 2 && points.front().at.distance(points.back().at) < 0.01f) points.pop_back();
  size_t count = points.size();
  if (!count) return;
  if (count == 1) {
    Vertex* v = quads_->add(1);
    const Vec2 corners[] = {{-1, -1}, {1, -1}, {1, 1}, {-1, 1}};
    for (int k = 0; k < 4; k++) set(v[k], points[0].at + corners[k] * room, corners[k] * edge, points[0].ink.channels, word);
    return;
  }
  closed = closed && count > 2;

  struct Piece { Vec2 way; float length; };
  static thread_local std::vector<Piece> pieces;
  pieces.clear();
  size_t last = closed ? count : count - 1;
  for (size_t i = 0; i < last; i++) {
    Vec2 way = points[(i + 1) % count].at - points[i].at;
    float length = way.length();
    pieces.push_back({way / length, length});
  }

  // Where the edges of two pieces cross on the inner side of their corner, or straight beside it when they are too short.
  auto cut = [&](const Piece& before, const Piece& after, float side) {
    Vec2 a = before.way.side(), b = after.way.side();
    float turn = before.way.cross(after.way), both = 1 + a.dot(b);
    bool inner = turn * side < 0 && both > 0.02f;
    Vec2 meeting = (a + b) / std::max(both, 0.02f) * room;
    bool fits = inner && std::abs(meeting.dot(before.way)) < std::min(before.length, after.length) / 2;
    return std::pair(fits, meeting * side);
  };

  for (size_t i = 0; i < last; i++) {
    const Point &from = points[i], &to = points[(i + 1) % count];
    const Piece& piece = pieces[i];
    Vec2 out = piece.way.side() * room;
    bool first = !closed && i == 0, final = !closed && i + 1 == last;
    const Piece &before = pieces[(i + last - 1) % last], &after = pieces[(i + 1) % last];
    Vertex* v = quads_->add(2);
    for (float side : {1.0f, -1.0f}) {
      Vec2 start = out * side, end = start;
      if (!first) if (auto [fits, at] = cut(before, piece, side); fits) start = at;
      if (!final) if (auto [fits, at] = cut(piece, after, side); fits) end = at;
      set(v[0], from.at, {}, from.ink.channels, word);
      set(v[1], to.at, {}, to.ink.channels, word);
      set(v[2], to.at + end, {0, edge * side}, to.ink.channels, word);
      set(v[3], from.at + start, {0, edge * side}, from.ink.channels, word);
      v += 4;
    }
    if (!final) joint(to, piece.way, after.way, half_width, room);
    auto end_of_line = [&](const Point& point, Vec2 way) {
      Vertex* cap = quads_->add(1);
      const Vec2 corners[] = {{0, -1}, {1, -1}, {1, 1}, {0, 1}};
      for (int k = 0; k < 4; k++) set(cap[k], point.at + (way * corners[k].x + way.side() * corners[k].y) * room, corners[k] * edge, point.ink.channels, word);
    };
    if (first) end_of_line(from, -piece.way);
    if (final) end_of_line(to, piece.way);
  }
}
