// Lines with width. Each piece of a line is cut where its neighbours begin, so that a translucent line has one even
// colour also in its corners; corners and ends are round.
//
// A corner's place in the shader's units is its distance from the middle of the line, in half widths: 1 is the edge.
#include "base/maths.h"
#include "engine/canvas/tracer.h"

namespace {

constexpr double WIDEST_WEDGE = 1.0;   // radians that one quad of a round corner spans
constexpr float SMOOTH = 0.9f;         // cosine of a turn so slight that a pointed corner looks round

void set(Vertex& v, Vec2 at, Vec2 place, const uint16_t* ink, uint32_t word) { v = {at.x, at.y, place.x, place.y, {ink[0], ink[1], ink[2], ink[3]}, word}; }

struct Piece { Vec2 way; float length; };

// How two pieces meet: on the left and on the right of the line, seen from their common point.
struct Corner {
  enum { OPEN, BENT, SHARP } kind = OPEN;  // BENT: pointed on both sides; SHARP: the outer side needs a round wedge
  bool halves = false;                     // the cut does not go straight through the point
  Vec2 left, right;
};

Corner meet(const Piece& before, const Piece& after, float room) {
  Vec2 a = before.way.side(), b = after.way.side();
  float alike = a.dot(b);
  Vec2 meeting = (a + b) / std::max(1 + alike, 0.02f) * room;
  bool fits = alike > -0.98f && std::abs(meeting.dot(before.way)) < std::min(before.length, after.length) / 2;
  Corner corner;
  corner.kind = fits && alike > SMOOTH ? Corner::BENT : Corner::SHARP;
  if (!fits) return corner;  // both end straight, and overlap a little
  bool right_turn = before.way.cross(after.way) > 0;
  corner.halves = corner.kind == Corner::SHARP;
  if (corner.kind == Corner::BENT || !right_turn) corner.left = meeting;
  if (corner.kind == Corner::BENT || right_turn) corner.right = -meeting;
  return corner;
}

}  // namespace

// The open side of a sharp corner, between the ends of both pieces.
void Tracer::joint(const Point& point, Vec2 before, Vec2 after, float half_width, float room) {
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
  auto round_end = [&](const Point& point, Vec2 way, float from) {
    Vertex* v = quads_->add(1);
    const Vec2 corners[] = {{from, -1}, {1, -1}, {1, 1}, {from, 1}};
    for (int k = 0; k < 4; k++) set(v[k], point.at + (way * corners[k].x + way.side() * corners[k].y) * room, corners[k] * edge, point.ink.channels, word);
  };
  if (count == 1) return round_end(points[0], {1, 0}, -1);  // a dot
  closed = closed && count > 2;

  static thread_local std::vector<Piece> pieces;
  pieces.clear();
  size_t last = closed ? count : count - 1;
  for (size_t i = 0; i < last; i++) {
    Vec2 way = points[(i + 1) % count].at - points[i].at;
    float length = way.length();
    pieces.push_back({way / length, length});
  }

  Corner begin = closed ? meet(pieces[last - 1], pieces[0], room) : Corner();
  for (size_t i = 0; i < last; i++) {
    const Point &from = points[i], &to = points[(i + 1) % count];
    const Piece &piece = pieces[i], &after = pieces[(i + 1) % last];
    Corner end = closed || i + 1 < last ? meet(piece, after, room) : Corner();
    Vec2 out = piece.way.side() * room;
    auto or_straight = [](Vec2 at, Vec2 straight) { return at == Vec2() ? straight : at; };
    Vec2 from_left = from.at + or_straight(begin.left, out), from_right = from.at + or_straight(begin.right, -out);
    Vec2 to_left = to.at + or_straight(end.left, out), to_right = to.at + or_straight(end.right, -out);
    const uint16_t *ink = from.ink.channels, *next = to.ink.channels;
    if (begin.halves || end.halves) {
      Vertex* v = quads_->add(2);
      set(v[0], from.at, {}, ink, word), set(v[1], to.at, {}, next, word), set(v[2], to_left, {0, edge}, next, word), set(v[3], from_left, {0, edge}, ink, word);
      set(v[4], from.at, {}, ink, word), set(v[5], to.at, {}, next, word), set(v[6], to_right, {0, -edge}, next, word), set(v[7], from_right, {0, -edge}, ink, word);
    } else {
      Vertex* v = quads_->add(1);
      set(v[0], from_left, {0, edge}, ink, word), set(v[1], to_left, {0, edge}, next, word), set(v[2], to_right, {0, -edge}, next, word), set(v[3], from_right, {0, -edge}, ink, word);
    }
    if (end.kind == Corner::SHARP) joint(to, piece.way, after.way, half_width, room);
    if (!closed && i == 0) round_end(from, -piece.way, 0);
    if (!closed && i + 1 == last) round_end(to, piece.way, 0);
    begin = end;
  }
}
