#include "engine/canvas/canvas.h"
#include "base/frame.h"
#include "base/maths.h"
#include "engine/canvas/draw_list.h"
#include "engine/canvas/picture_source.h"
#include "engine/canvas/triangles.h"
#include "engine/text/glyphs.h"
#include "engine/text/text_block.h"

namespace {

using Command = DrawList::Command;

Transform placed(Rect rect) { return {{rect.width, 0}, {0, rect.height}, rect.place()}; }

// How many pieces make a curve of that radius look round, also on a window of twice the size.
int pieces(float radius, double sweep) {
  return int(maths::clamp(std::ceil(std::abs(sweep) * std::sqrt(std::max(radius, 0.0f)) * 1.6), 3.0, 160.0));
}

// Good until the next call.
std::vector<Vec2>& curve(Vec2 centre, float radius, double from, double to) {
  static std::vector<Vec2> points;
  int count = pieces(radius, to - from);
  points.resize(size_t(count) + 1);
  Vec2 arm = Vec2::at_angle(from, radius);
  float c = float(std::cos((to - from) / count)), s = float(std::sin((to - from) / count));
  for (Vec2& point : points) {
    point = centre + arm;
    arm = {arm.x * c - arm.y * s, arm.x * s + arm.y * c};
  }
  return points;
}

class Writer {
 public:
  Writer(DrawList& list, const std::vector<Transform>& transforms, const std::vector<uint16_t>& cuts) : list_(list), transforms_(transforms), cut_(cuts.empty() ? uint16_t(0) : cuts.back()) {}

  Command& add(Command::Kind kind, const Transform& place, Color color) {
    Command& command = list_.commands.emplace_back();
    command.kind = kind;
    command.place = transforms_.empty() ? place : transforms_.back() * place;
    command.cut = cut_;
    command.color = color;
    return command;
  }
  Command& add_points(Command::Kind kind, std::span<const Vec2> points, Color color, std::span<const Color> colors = {}) {
    Command& command = add(kind, {}, color);
    command.first = uint32_t(list_.points.size());
    command.count = uint32_t(points.size());
    list_.points.insert(list_.points.end(), points.begin(), points.end());
    // Colours and texture places keep step with the points, so that one number finds all three.
    if (!colors.empty() || !list_.colors.empty()) {
      list_.colors.resize(command.first, WHITE);
      for (size_t i = 0; i < points.size(); i++) list_.colors.push_back(i < colors.size() ? colors[i] : WHITE);
    }
    return command;
  }
  // Many pictures in a row come from one sheet, which is held once.
  PictureRegion* held(const std::shared_ptr<Picture::Source>& source, PictureRegion& region) {
    if (list_.sources.empty() || list_.sources.back() != source) list_.sources.push_back(source);
    region.shown++;
    return &region;
  }
  void set_corners(Command& command, std::span<const uint16_t> corners) {
    command.first_corner = uint32_t(list_.corners.size());
    command.corner_count = uint32_t(corners.size());
    list_.corners.insert(list_.corners.end(), corners.begin(), corners.end());
  }
  void set_uv(Command& command, std::span<const Vec2> uv) {
    list_.uvs.resize(command.first);
    list_.uvs.insert(list_.uvs.end(), uv.begin(), uv.end());
    list_.uvs.resize(list_.points.size());
  }
  // PICTURE: a tint for each of its corners.
  void set_tints(Command& command, std::span<const Color> tints) {
    command.first = uint32_t(list_.points.size());
    command.count = uint32_t(tints.size());
    list_.points.resize(command.first + tints.size());
    list_.colors.resize(command.first, WHITE);
    list_.colors.insert(list_.colors.end(), tints.begin(), tints.end());
  }
  // GLYPHS: the colours that stand at these heights.
  void set_shades(Command& command, std::span<const Vec2> heights, std::span<const Color> colors) {
    command.first_corner = uint32_t(list_.points.size());
    command.corner_count = uint32_t(heights.size());
    list_.points.insert(list_.points.end(), heights.begin(), heights.end());
    list_.colors.resize(command.first_corner, WHITE);
    list_.colors.insert(list_.colors.end(), colors.begin(), colors.end());
  }
  void add_shape(const Shape& shape, Vec2 middle, float room = 0) {
    Command& command = add(Command::SHAPE, {{1, 0}, {0, 1}, middle}, WHITE);
    command.part = {0, 0, shape.half_width, shape.half_height};
    command.width = room;
    command.first = shapes::take(shape);
    command.glass = int(shape.kind) & Shape::GLASS;
    if (int(shape.kind) & Shape::RAINBOW) list_.moves = true;
    list_.slots.push_back(command.first);
  }

 private:
  DrawList& list_;
  const std::vector<Transform>& transforms_;
  uint16_t cut_;
};

// No corner is rounder than the box allows.
Corners fitting(Corners r, Vec2 half) {
  float most = std::max(0.0f, std::min(half.x, half.y));
  return {std::min(r.top_left, most), std::min(r.top_right, most), std::min(r.bottom_right, most), std::min(r.bottom_left, most)};
}

Shape shape(Shape::Kind kind, Vec2 half, Corners radius, Sides rim, Color fill, Color border) {
  return {half.x, half.y, float(kind), 0, fitting(radius, half), rim, fill, border};
}

// What push() needs is lent from one drawing to the next, so that effects ask for no memory.
struct Lent { std::vector<Transform> transforms; std::vector<uint16_t> cuts; } lent;

}  // namespace

Canvas::Canvas(DrawList& list, Vec2 size) : list_(list), size_(size), transforms_(std::exchange(lent.transforms, {})), cuts_(std::exchange(lent.cuts, {})) {}

Canvas::~Canvas() {
  transforms_.clear(), cuts_.clear();
  lent = {std::move(transforms_), std::move(cuts_)};
}

// ---- shapes ----

void Canvas::rect(Rect rect, Color color) {
  if (!rect.empty()) Writer(list_, transforms_, cuts_).add_shape(shape(Shape::BOX, rect.size() / 2, 0, 0, color, CLEAR), rect.middle());
}

void Canvas::frame(Rect rect, float width, Color color) {
  if (!rect.empty()) Writer(list_, transforms_, cuts_).add_shape(shape(Shape::BOX, rect.size() / 2, 0, width, color.faded(0), color), rect.middle());
}

void Canvas::gradient(Rect rect, Color top_left, Color top_right, Color bottom_right, Color bottom_left) {
  Vec2 points[] = {rect.place(), {rect.right(), rect.y}, {rect.right(), rect.bottom()}, {rect.x, rect.bottom()}};
  Color colors[] = {top_left, top_right, bottom_right, bottom_left};
  uint16_t corners[] = {0, 1, 2, 0, 2, 3};
  Writer writer(list_, transforms_, cuts_);
  writer.set_corners(writer.add_points(Command::TRIANGLES, points, WHITE, colors), corners);
}

void Canvas::box(const BoxStyle& style, Rect rect) {
  if (!style.drawn || rect.empty()) return;
  Writer writer(list_, transforms_, cuts_);
  Vec2 half = rect.size() / 2;
  if (style.shadow.a > 0 && (style.shadow_size > 0 || style.shadow_offset != Vec2())) {
    Shape shadow = shape(Shape::SHADOW, half, style.radius, {style.shadow_offset.x, style.shadow_offset.y, 0, 0}, style.shadow, CLEAR);
    shadow.size = std::max(style.shadow_size, 0.5f);
    writer.add_shape(shadow, rect.middle(), shadow.size + std::max(std::abs(style.shadow_offset.x), std::abs(style.shadow_offset.y)));
  }
  bool rim = style.border_width != Sides(0) && (style.border.a > 0 || style.rainbow);
  bool fill = style.filled && (style.fill.a > 0 || style.glass);
  if (!rim && !fill) return;
  Shape box = shape(Shape::BOX, half, style.radius, style.border_width, style.filled ? style.fill : style.border.alpha(0), style.border);
  if (style.glass && style.filled) box.kind += float(Shape::GLASS);
  box.size = style.sheen;
  if (style.rainbow) {
    box.kind += float(Shape::RAINBOW);
    if (style.border.a <= 0) box.border = WHITE;  // its colours are its own
  }
  writer.add_shape(box, rect.middle());
}

void Canvas::disc(Vec2 centre, float radius, Color color) {
  if (radius > 0) Writer(list_, transforms_, cuts_).add(Command::DISC, {{radius, 0}, {0, radius}, centre}, color);
}

void Canvas::ring(Vec2 centre, float radius, float width, Color color) {
  float outer = radius + width / 2;  // the line lies across the radius, as for an arc
  if (outer > 0) Writer(list_, transforms_, cuts_).add_shape(shape(Shape::BOX, {outer, outer}, outer, width, color.alpha(0), color), centre);
}

void Canvas::glow(Vec2 centre, float radius, Color middle, Color edge) {
  if (radius > 0) Writer(list_, transforms_, cuts_).add_shape(shape(Shape::GLOW, {radius, radius}, radius, 0, middle, edge), centre);
}

void Canvas::arc(Vec2 centre, float radius, double from, double to, float width, Color color) {
  if (std::abs(to - from) >= maths::TURN - 1e-4) return ring(centre, radius, width, color);
  if (from != to) lines(curve(centre, radius, from, to), width, color);
}

void Canvas::pie(Vec2 centre, float radius, double from, double to, Color color) {
  if (std::abs(to - from) >= maths::TURN - 1e-4) return disc(centre, radius, color);
  if (from == to || radius <= 0) return;
  std::vector<Vec2>& points = curve(centre, radius, from, to);
  points.push_back(centre);
  static std::vector<uint16_t> corners;
  corners.clear();
  uint16_t tip = uint16_t(points.size() - 1);
  for (uint16_t i = 0; i + 1 < tip; i++) corners.insert(corners.end(), {tip, i, uint16_t(i + 1)});
  Writer writer(list_, transforms_, cuts_);
  writer.set_corners(writer.add_points(Command::POLYGON, points, color), corners);
}

void Canvas::line(Vec2 from, Vec2 to, float width, Color color) {
  Vec2 points[] = {from, to};
  lines(points, width, color);
}

void Canvas::lines(std::span<const Vec2> points, float width, Color color, bool closed) {
  if (points.empty() || width <= 0) return;
  Command& command = Writer(list_, transforms_, cuts_).add_points(Command::LINES, points, color);
  command.width = width;
  command.closed = closed && points.size() > 2;
}

void Canvas::lines(std::span<const Vec2> points, float width, std::span<const Color> colors) {
  if (points.empty() || width <= 0) return;
  Writer(list_, transforms_, cuts_).add_points(Command::LINES, points, WHITE, colors).width = width;
}

void Canvas::dashes(Vec2 from, Vec2 to, float width, float dash, Color color) {
  float length = from.distance(to);
  Vec2 way = (to - from).unit();
  for (float at = 0; dash > 0 && at < length; at += dash * 2) line(from + way * at, from + way * std::min(at + dash, length), width, color);
}

void Canvas::polygon(std::span<const Vec2> points, Color color) {
  if (points.size() < 3) return;
  Writer writer(list_, transforms_, cuts_);
  writer.set_corners(writer.add_points(Command::POLYGON, points, color), triangles::fill(points));
}

void Canvas::polygon(std::span<const Vec2> points, std::span<const Color> colors) {
  if (points.size() < 3) return;
  Writer writer(list_, transforms_, cuts_);
  writer.set_corners(writer.add_points(Command::POLYGON, points, WHITE, colors), triangles::fill(points));
}

void Canvas::polygon(std::span<const Vec2> points, std::span<const Vec2> uv, const Picture& picture, Color tint) {
  if (points.size() < 3 || !picture || points.size() != uv.size()) return;
  triangles(points, uv, triangles::fill(points), picture, tint);
  list_.commands.back().closed = true;
}

void Canvas::triangles(std::span<const Vec2> points, std::span<const Vec2> uv, std::span<const uint16_t> corners, const Picture& picture, Color tint) {
  if (!picture || points.size() != uv.size()) return;
  Writer writer(list_, transforms_, cuts_);
  Command& command = writer.add_points(Command::TRIANGLES, points, tint);
  command.picture = writer.held(PictureMaker::source(picture), PictureMaker::region(picture));
  writer.set_corners(command, corners);
  writer.set_uv(command, uv);
}

// ---- pictures ----

void Canvas::picture(const Picture& picture, Rect at, Color tint, Fit fit, bool mirrored) {
  if (!picture || at.empty()) return;
  Vec2 size = picture.size();
  Rect part{Vec2(), size};
  float across = at.width / size.x, down = at.height / size.y;
  if (fit == CONTAIN) {
    at = at.fit(size);
  } else if (fit == COVER) {
    Vec2 seen = at.size() / std::max(across, down);
    part = {(size - seen) / 2, seen};
  }
  // A trimmed picture stands somewhere in a larger, empty one.
  Rect pixels{picture.offset_, picture.region_.size()};
  Rect seen = picture.canvas_ == Vec2() ? part : part.within(pixels);
  if (seen.empty()) return;
  Vec2 grown = at.size() / part.size();
  Rect place{at.place() + (seen.place() - part.place()) * grown, seen.size() * grown};
  if (mirrored) place.x = at.x + at.right() - place.right();
  Writer writer(list_, transforms_, cuts_);
  Command& command = writer.add(Command::PICTURE, placed(place), tint);
  command.part = {(seen.place() - pixels.place()) / pixels.size(), seen.size() / pixels.size()};
  if (mirrored) command.part.x += command.part.width, command.part.width = -command.part.width;
  command.picture = writer.held(PictureMaker::source(picture), PictureMaker::region(picture));
}

void Canvas::sprite(const Picture& picture, const Transform& place, Color tint) {
  push(place);
  this->picture(picture, {-picture.size() / 2, picture.size()}, tint);
  pop();
}

void Canvas::shaded_picture(const Picture& picture, Rect at, const std::array<Color, 4>& corners) {
  const size_t before = list_.commands.size();
  this->picture(picture, at);
  if (list_.commands.size() > before) Writer(list_, transforms_, cuts_).set_tints(list_.commands.back(), corners);
}

// ---- texts ----

namespace {

Command& add_letters(Writer& writer, uint32_t first, uint32_t count, int size, Vec2 place, Color color) {
  Command& command = writer.add(Command::GLYPHS, {{1, 0}, {0, 1}, place}, color);
  command.first = first;
  command.count = count;
  command.width = float(size);
  return command;
}

void add_glyphs(Writer& writer, uint32_t first, uint32_t count, int size, Vec2 place, float outline, Color color) {
  if (color.a > 0) add_letters(writer, first, count, size, place, color).outline = outline;
}

// Each line begins with the first colour again.
void add_shaded(Writer& writer, const TextBlock& block, uint32_t first, Vec2 place, const Shades& shades) {
  const float high = block.font->capitals(block.size);
  for (const TextBlock::Line& line : block.lines) {
    const Vec2 heights[] = {{0, line.baseline - high}, {0, line.baseline - high / 2}, {0, line.baseline}};
    const Color colors[] = {shades.top, shades.middle, shades.foot};
    writer.set_shades(add_letters(writer, first + uint32_t(line.first), uint32_t(line.last - line.first), block.size, place, WHITE), heights, colors);
  }
}

}  // namespace

void Canvas::text(const TextBlock& block, Vec2 place, const TextLook& look) {
  uint32_t first = uint32_t(list_.glyphs.size()), count = uint32_t(block.glyphs.size());
  uint32_t faces[16] = {};
  for (const TextBlock::Glyph& glyph : block.glyphs) {
    uint32_t& face = faces[glyph.face & 15];
    if (!face) face = glyphs::face(*block.font, glyph.face);
    list_.glyphs.push_back({face, glyph.id, glyph.at});
  }
  // Each layer of the whole text lies beneath the next, so no letter's outline covers its neighbour.
  Writer writer(list_, transforms_, cuts_);
  if (look.shadow.a > 0) add_glyphs(writer, first, count, block.size, place + look.shadow_offset, look.shadow_outline, look.shadow);
  if (look.outline_width > 0) add_glyphs(writer, first, count, block.size, place, look.outline_width, look.outline);
  if (look.shades) return add_shaded(writer, block, first, place, *look.shades);
  if (!look.rainbow) return add_glyphs(writer, first, count, block.size, place, 0, look.ink);
  for (uint32_t i = 0; i < count; i++) {
    double hue = frame::time() * 0.25 - double(block.glyphs[i].at.x) / 160;
    add_glyphs(writer, first + i, 1, block.size, place, 0, Color::even_hue(hue, 0.8, look.ink.luminance(), look.ink.a));
  }
}

void Canvas::text(std::string_view words, const Font& font, int size, Vec2 baseline, const TextLook& look) {
  TextBlockPtr block = set_text(words, font, size);
  if (block->lines.empty()) return;
  text(*block, baseline - Vec2(0, block->lines.front().baseline), look);
}

void Canvas::push(const Transform& transform) { transforms_.push_back(transforms_.empty() ? transform : transforms_.back() * transform); }
void Canvas::pop() { transforms_.pop_back(); }

void Canvas::push_clip(Rect rect) {
  const Transform place = transforms_.empty() ? Transform() : transforms_.back();
  if (list_.cuts.empty()) list_.cuts.emplace_back();
  DrawList::Cut cut{place.bounds(rect), uint32_t(list_.edges.size())};
  if (!cuts_.empty()) {
    const DrawList::Cut outer = list_.cuts[cuts_.back()];
    cut.box = cut.box.within(outer.box);
    for (uint32_t i = 0; i < outer.edges; i++) list_.edges.push_back(DrawList::Edge(list_.edges[outer.first_edge + i]));
  }
  if (place.right.y != 0 || place.down.x != 0) {
    const Vec2 corners[] = {place * rect.place(), place * Vec2(rect.right(), rect.y), place * Vec2(rect.right(), rect.bottom()), place * Vec2(rect.x, rect.bottom())};
    const double outside = place.right.cross(place.down) < 0 ? -1 : 1;  // a mirrored one runs the other way round
    for (int i = 0; i < 4; i++) {
      const Vec2 outward = (corners[(i + 1) % 4] - corners[i]).unit().side() * outside;
      list_.edges.push_back({outward, outward.dot(corners[i])});
    }
  }
  cut.edges = uint32_t(list_.edges.size()) - cut.first_edge;
  cuts_.push_back(uint16_t(list_.cuts.size()));
  list_.cuts.push_back(cut);
}
void Canvas::pop_clip() { cuts_.pop_back(); }

void Canvas::faded(double seen, const std::function<void()>& draw) {
  const size_t first = list_.commands.size();
  draw();
  for (size_t i = first; i < list_.commands.size(); i++) list_.commands[i].color.a *= float(seen);
}
