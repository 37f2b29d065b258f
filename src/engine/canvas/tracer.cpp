#include "engine/canvas/tracer.h"
#include "base/maths.h"
#include "engine/canvas/shapes.h"

namespace {

constexpr uint32_t OWN_TEXTURE_LAYER = 31;
constexpr Vec2 WHITE_SPOT{1.5 / Atlas::SIZE, 1.5 / Atlas::SIZE};  // of the atlas
constexpr float LARGE_SHAPE = 20'000;                             // pixels
constexpr int LARGEST_EXACT = 360;                                // pictures up to that size get exact copies when they rest
constexpr int SHARPENED_IN_FRAME = 40'000;                        // pixels, so that no frame takes long
constexpr int SENT_IN_FRAME = 2'500'000;                          // pixels of large pictures, likewise
constexpr float LARGEST_LETTER = 400;                             // pixels; larger ones are stretched

uint32_t layer_word(uint32_t layer) { return layer << 3; }
float squared(Vec2 v) { return v.dot(v); }
float smaller_axis(const Transform& t) { return std::sqrt(std::min(squared(t.right), squared(t.down))); }

}  // namespace

void Quads::grow(size_t quads) {
  size_t room = std::max({room_ * 2, used_ + quads, size_t(1024)});
  std::unique_ptr<Vertex[]> larger(new Vertex[room * 4]);
  if (used_) std::memcpy(larger.get(), corners_.get(), used_ * 4 * sizeof(Vertex));
  corners_ = std::move(larger);
  room_ = room;
}

Rect Quads::around(const Vertex* corners, size_t quads) {
  Vec2 low(corners->x, corners->y), high = low;
  for (const Vertex* v = corners + 1; v < corners + quads * 4; v++) {
    low = {std::min(low.x, v->x), std::min(low.y, v->y)};
    high = {std::max(high.x, v->x), std::max(high.y, v->y)};
  }
  return {low, high - low};
}

Tracer::Ink Tracer::ink(Color color) {
  const float all[] = {color.r, color.g, color.b, color.a};
  Ink ink;
  for (int i = 0; i < 4; i++) {
    float n = all[i] * (65535 / COLOR_RANGE) + 0.5f;
    ink.channels[i] = uint16_t(int(n < 0 ? 0 : n > 65535 ? 65535 : n));
  }
  return ink;
}

void Tracer::use(GLuint texture, uint8_t features) {
  uint32_t now = uint32_t(quads_->size()) - first_quad_;
  Run& run = runs_->back();
  if (run.first == now) {
    run.texture = texture, run.features = features;
  } else if (run.joins(texture, features)) {
    run.features |= features;
  } else {
    run.quads = now - run.first;
    runs_->push_back({now, 0, texture, features});
  }
}

void Tracer::trace(DrawList& list, Quads& quads, std::vector<Run>& runs) {
  list_ = &list;
  quads_ = &quads;
  place_ = list.place;
  tint_ = list.tint;
  adds_ = list.blend == Blend::ADD ? Vertex::ADDS : 0;
  moved_ = list.moved && care_ != BEST;
  list.unsettled = list.rough = false;
  runs_ = &runs;
  first_quad_ = uint32_t(quads.size());
  runs.push_back({0, 0, 0, 0});
  for (const DrawList::Command& command : list.commands) {
    size_t before = quads.size();
    switch (command.kind) {
      case DrawList::Command::PICTURE: picture(command); break;
      case DrawList::Command::SHAPE: shape(command); break;
      case DrawList::Command::DISC: disc(command); break;
      case DrawList::Command::LINES: lines(command); break;
      case DrawList::Command::POLYGON: polygon(command); break;
      case DrawList::Command::TRIANGLES: triangles(command); break;
      case DrawList::Command::GLYPHS: glyphs(command); break;
    }
    if (command.cut) cut(before, list.cuts[command.cut]);
  }
  runs.back().quads = uint32_t(quads.size()) - first_quad_ - runs.back().first;
}

void Tracer::quad(const Vec2 (&corners)[4], const Vec2 (&places)[4], const Ink& ink, uint32_t word) {
  Vertex* v = quads_->add(1);
  for (int i = 0; i < 4; i++) {
    v[i] = {corners[i].x, corners[i].y, places[i].x, places[i].y, {ink.channels[0], ink.channels[1], ink.channels[2], ink.channels[3]}, word};
  }
}

// ---- pictures ----

bool Tracer::at_hand(PictureRegion& region) {
  if (region.source.at_hand(care_ != QUICK)) return true;
  list_->unsettled = true;  // look again in the next frame
  return false;
}

// Of the large pictures of a new page some come with the next frame.
bool Tracer::has_time_for(const PictureRegion& region) {
  const Vec2 size = region.size();
  if (care_ != QUICK || std::max(size.x, size.y) <= Atlas::LARGEST) return true;
  const int pixels = int(size.x * size.y);
  if (sent_ && sent_ + pixels > SENT_IN_FRAME) {
    list_->unsettled = true;
    return false;
  }
  sent_ += pixels;
  return true;
}

// The copy that is at most twice as large as it will be seen, or none while there is nothing to see; `across` and `down`:
// screen pixels for each of its own, squared.
const PictureRegion::Copy* Tracer::copy_of(PictureRegion& region, float across, float down, uint32_t& word) {
  if (list_->material) {
    static const PictureRegion::Copy whole;
    const bool here = region.for_material.ready || (at_hand(region) && has_time_for(region));
    const GLuint texture = here ? atlas_->for_material(region) : atlas_->sketch_for_material(region);
    if (!texture) return here ? not_drawn() : missing(region);
    use(texture, Programs::OWN_TEXTURE);
    word = layer_word(OWN_TEXTURE_LAYER) | adds_;
    return &whole;
  }
  int halved = 0, most = region.source.live ? 0 : int(region.copies.size()) - 1;
  float scale = std::max(across, down), side = std::max(region.area.width, region.area.height);
  for (; halved < most && scale <= 0.26f && side > 8; halved++) scale *= 4, side /= 2;
  const PictureRegion::Copy* copy = nullptr;
  if (atlas_->has(region, halved) || (at_hand(region) && has_time_for(region))) copy = &atlas_->picture(region, halved);
  else copy = region.any_copy();  // until its pixels have been read again
  if (!copy) return missing(region);
  if (copy->texture && !copy->texture->good()) return not_drawn();
  use(copy->texture ? copy->texture->id() : 0, copy->texture ? Programs::OWN_TEXTURE : 0);
  word = layer_word(copy->texture ? OWN_TEXTURE_LAYER : copy->cell.layer) | adds_;
  return copy;
}

// A surface without a picture yet: look again in the next frame.
const PictureRegion::Copy* Tracer::not_drawn() {
  list_->unsettled = true;
  return nullptr;
}

// It is being read, for the first time or after a long while. A browser may have to fetch it before that: nobody waits for those.
const PictureRegion::Copy* Tracer::missing(const PictureRegion& region) {
  missing_ += pictures::here(region.source.path);
  return nullptr;
}

// A picture that rests upright on the screen is shown pixel by pixel, from a copy of exactly its size.
bool Tracer::sharp_picture(const DrawList::Command& command, const Transform& at) {
  if (at.right.y != 0 || at.down.x != 0 || at.right.x <= 0 || at.down.y <= 0 || list_->material) return false;
  if (at.right.x > LARGEST_EXACT || at.down.y > LARGEST_EXACT || std::abs(command.part.width) != 1 || command.part.height != 1) return false;
  Vec2 size = command.picture->size();
  if (at.right.x >= size.x || at.down.y >= size.y || command.picture->source.live) return false;
  if (care_ != BEST && (list_->still < DrawList::REST || sharpened_ > SHARPENED_IN_FRAME)) {
    list_->rough = true;
    return false;
  }
  float left = std::round(at.origin.x), top = std::round(at.origin.y);
  float right = std::max(std::round(at.origin.x + at.right.x), left + 1), bottom = std::max(std::round(at.origin.y + at.down.y), top + 1);
  int width = int(right - left), height = int(bottom - top);
  if (!atlas_->has(*command.picture, width, height)) {
    const bool sheet_has_gone = !command.picture->whole() && !command.picture->source.at_hand_now();
    if (sheet_has_gone || !at_hand(*command.picture)) return false;  // nobody reads a hundred frames again to sharpen one of them
  }
  size_t before = command.picture->exact.size();
  const PictureRegion::Copy* copy = atlas_->exact(*command.picture, width, height);
  if (!copy || copy->texture) return false;
  if (command.picture->exact.size() != before) sharpened_ += int((right - left) * (bottom - top));
  use(0, 0);
  if (!look_for_seen(*copy, command.part)) return true;
  const Vec2 size_there = {right - left, bottom - top};
  const Rect& uv = drawn_uv_;
  const float x = left + std::round(drawn_.x * size_there.x), end = left + std::round(drawn_.right() * size_there.x);
  const float y = top + std::round(drawn_.y * size_there.y), foot = top + std::round(drawn_.bottom() * size_there.y);
  quad({{x, y}, {end, y}, {end, foot}, {x, foot}},
      {uv.place(), {uv.right(), uv.y}, {uv.right(), uv.bottom()}, {uv.x, uv.bottom()}}, ink(tint_ * command.color), layer_word(copy->cell.layer) | adds_);
  tint_corners(command, {0, 1, 2, 3});
  return true;
}

// Of a picture only that part is drawn in which there is anything. False: there is nothing.
bool Tracer::look_for_seen(const PictureRegion::Copy& copy, Rect part) {
  struct Span { float from, to, uv, uv_length; };
  const auto span = [](float part, float length, float seen, float seen_length, float uv, float uv_length) {
    const float a = (seen - part) / length, b = (seen + seen_length - part) / length;  // a mirrored one has a negative length
    const float from = std::max(std::min(a, b), 0.0f), to = std::min(std::max(a, b), 1.0f);
    const auto there = [&](float share) { return uv + (part + length * share - seen) / seen_length * uv_length; };
    return Span{from, to, there(from), there(to) - there(from)};
  };
  const Span across = span(part.x, part.width, copy.seen.x, copy.seen.width, copy.uv.x, copy.uv.width);
  const Span down = span(part.y, part.height, copy.seen.y, copy.seen.height, copy.uv.y, copy.uv.height);
  drawn_ = {across.from, down.from, across.to - across.from, down.to - down.from};
  drawn_uv_ = {across.uv, down.uv, across.uv_length, down.uv_length};
  return drawn_.width > 0 && drawn_.height > 0;
}

void Tracer::picture(const DrawList::Command& command) {
  Transform at = place_ * command.place;
  if (sharp_picture(command, at)) return;
  PictureRegion& region = *command.picture;
  Vec2 pixels = region.size() * Vec2(command.part.width, command.part.height);
  uint32_t word;
  const PictureRegion::Copy* copy = copy_of(region, squared(at.right) / (pixels.x * pixels.x), squared(at.down) / (pixels.y * pixels.y), word);
  if (!copy || !look_for_seen(*copy, command.part)) return;
  const Rect& uv = drawn_uv_;
  const Vec2 a = at * drawn_.place(), b = a + at.right * drawn_.width, c = b + at.down * drawn_.height, d = a + at.down * drawn_.height;
  Vec2 corners[] = {a, b, c, d}, places[] = {uv.place(), {uv.right(), uv.y}, {uv.right(), uv.bottom()}, {uv.x, uv.bottom()}};
  if (copy->to_the_edge && (at.right.y != 0 || at.down.x != 0)) return turned_picture(command, corners, places, word);
  quad(corners, places, ink(tint_ * command.color), word);
  tint_corners(command, {0, 1, 2, 3});
}

// Where each corner of a picture has a tint of its own, the last quad gets them.
void Tracer::tint_corners(const DrawList::Command& command, const size_t (&which)[4]) {
  if (!command.count) return;
  Vertex* v = quads_->at(quads_->size() - 1);
  for (int i = 0; i < 4; i++) {
    const float x = which[i] == 1 || which[i] == 2 ? drawn_.right() : drawn_.x, y = which[i] >= 2 ? drawn_.bottom() : drawn_.y;
    const Ink own = ink(color_at(command, 0).mix(color_at(command, 1), x).mix(color_at(command, 3).mix(color_at(command, 2), x), y));
    std::copy(std::begin(own.channels), std::end(own.channels), v[i].color);
  }
}

// Its edge fades over one pixel, where an upright one simply ends.
void Tracer::turned_picture(const DrawList::Command& command, const Vec2 (&corners)[4], const Vec2 (&places)[4], uint32_t word) {
  const Ink tint = ink(tint_ * command.color);
  Vec2 across = (corners[1] - corners[0]).unit() * 0.5f, down = (corners[3] - corners[0]).unit() * 0.5f;
  Vec2 outward[] = {-across - down, across - down, across + down, down - across}, inner[4];
  for (int i = 0; i < 4; i++) inner[i] = corners[i] - outward[i];
  quad(inner, places, tint, word);
  tint_corners(command, {0, 1, 2, 3});
  for (size_t i = 0; i < 4; i++) {
    const size_t next = (i + 1) % 4;
    quad({inner[i], inner[next], corners[next] + outward[next], corners[i] + outward[i]}, {places[i], places[next], places[next], places[i]}, tint, word);
    tint_corners(command, {i, next, next, i});
    fade_far_side();
  }
}

void Tracer::triangles(const DrawList::Command& command) {
  Transform at = place_ * command.place;
  const Vec2* points = &list_->points[command.first];
  const uint16_t* corners = list_->corners.data() + command.first_corner;
  if (command.corner_count < 3) return;
  uint32_t word = adds_;
  Rect uv{WHITE_SPOT, Vec2()};
  const PictureRegion::Copy* copy = nullptr;
  const Vec2* places = nullptr;
  if (command.picture) {
    // How large the picture is seen: a triangle on the screen beside the same one on the picture.
    places = &list_->uvs[command.first];
    auto area = [corners](const Vec2* p) { return std::abs((p[corners[1]] - p[corners[0]]).cross(p[corners[2]] - p[corners[0]])); };
    Vec2 size = command.picture->size();
    float seen = area(points) * std::abs(at.right.cross(at.down)), own = area(places) * size.x * size.y, scale = own > 0 ? seen / own : 1;
    copy = copy_of(*command.picture, scale, scale, word);
    if (!copy) return;
    const Vec2 whole = copy->uv.size() / copy->seen.size();
    uv = {copy->uv.place() - copy->seen.place() * whole, whole};
  } else {
    use(0, 0);
  }
  bool many = !list_->colors.empty();
  Ink same = ink(tint_ * command.color);
  const size_t first = quads_->size();
  Vertex* v = quads_->add(command.corner_count / 3);
  for (uint32_t i = 0; i + 2 < command.corner_count; i += 3, v += 4) {
    for (uint32_t k = 0; k < 4; k++) {
      uint16_t corner = corners[i + std::min(k, 2u)];
      Vec2 p = at * points[corner], t = places ? uv.place() + places[corner] * uv.size() : WHITE_SPOT;
      Ink c = many ? ink(color_at(command, corner)) : same;
      v[k] = {p.x, p.y, t.x, t.y, {c.channels[0], c.channels[1], c.channels[2], c.channels[3]}, word};
    }
  }
  if (command.closed && places) faded_rim(command, at, uv, word);
  if (copy && copy->seen != Rect(0, 0, 1, 1)) cut_to_seen(first, copy->uv);
}

// Around a part of a picture: one pixel in which it fades, so that the part has no steps where it hides something.
void Tracer::faded_rim(const DrawList::Command& command, const Transform& at, Rect uv, uint32_t word) {
  outer_.resize(command.count);
  for (size_t i = 0; i < command.count; i++) outer_[i] = at * list_->points[command.first + i];
  const std::vector<Vec2>& away = half_pixel_outward(outer_);
  Color color = tint_ * command.color;
  for (size_t i = 0; i < command.count; i++) {
    size_t next = (i + 1) % command.count;
    Vec2 a = uv.place() + list_->uvs[command.first + i] * uv.size(), b = uv.place() + list_->uvs[command.first + next] * uv.size();
    quad({outer_[i], outer_[next], outer_[next] + away[next] * 2, outer_[i] + away[i] * 2}, {a, b, b, a}, ink(color), word);
    fade_far_side();
  }
}

// The last quad runs out toward its third and fourth corner.
void Tracer::fade_far_side() {
  Vertex* v = quads_->at(quads_->size() - 1);
  for (int k = 2; k < 4; k++) v[k].color[3] = 0;
}

// For each corner of an outline on the screen: the way to where the outline would be if it were half a pixel larger.
const std::vector<Vec2>& Tracer::half_pixel_outward(const std::vector<Vec2>& outline) {
  const size_t count = outline.size();
  float area = 0;
  for (size_t i = 0; i < count; i++) area += outline[i].cross(outline[(i + 1) % count]);
  float side = area < 0 ? -0.5f : 0.5f;
  away_.resize(count);
  for (size_t i = 0; i < count; i++) {
    Vec2 before = (outline[i] - outline[(i + count - 1) % count]).unit().side(), after = (outline[(i + 1) % count] - outline[i]).unit().side();
    away_[i] = (before + after) / std::max(1 + before.dot(after), 0.25f) * side;
  }
  return away_;
}

Color Tracer::color_at(const DrawList::Command& command, size_t point) const {
  size_t place = command.first + point;
  return tint_ * command.color * (place < list_->colors.size() ? list_->colors[place] : WHITE);
}

// ---- shapes ----

// Most of a large box lies far from its edges, and none of its shadow lies beneath it. So its edges are drawn as a frame
// of four strips, and the inside, if there is one, in the simplest way.
bool Tracer::large_shape(const DrawList::Command& command, const Transform& at) {
  float width = at.right.x * command.part.width * 2, height = at.down.y * command.part.height * 2;
  if (width * height < LARGE_SHAPE || at.right.y != 0 || at.down.x != 0) return false;
  const Shape& shape = shapes::slots().shapes[command.first];
  int kind = int(shape.kind) & 3;
  bool even = kind == Shape::SHADOW || (kind == Shape::BOX && shape.size == 0);  // no shine from above
  if (!even || int(shape.kind) & Shape::RAINBOW) return false;
  const Corners& r = shape.radius;
  const Sides rim = kind == Shape::SHADOW ? Sides() : shape.rim;
  float pixel = 1 / std::min(at.right.x, at.down.y), round = std::max({r.top_left, r.top_right, r.bottom_right, r.bottom_left}) * 0.3f + pixel * 1.5f;
  float x = command.part.width + command.width + pixel, y = command.part.height + command.width + pixel;  // outward
  float left = -command.part.width + rim.left + round, right = command.part.width - rim.right - round;
  float top = -command.part.height + rim.top + round, bottom = command.part.height - rim.bottom - round;
  if (left >= right || top >= bottom) return false;

  Ink tint = ink(tint_ * command.color);
  uint32_t word = Vertex::SHAPE | adds_ | command.first << 8;
  auto part = [&](float x0, float y0, float x1, float y1) {
    Vec2 places[] = {{x0, y0}, {x1, y0}, {x1, y1}, {x0, y1}};
    quad({at * places[0], at * places[1], at * places[2], at * places[3]}, places, tint, word);
  };
  uint8_t glass = command.glass ? Programs::GLASS : 0;
  use(0, Programs::SHAPES | glass);
  part(-x, -y, x, top), part(-x, bottom, x, y), part(-x, top, left, bottom), part(right, top, x, bottom);
  if (kind != Shape::SHADOW && (shape.fill.a > 0 || glass)) {
    use(0, Programs::SHAPES | Programs::INSIDE | glass);
    part(left, top, right, bottom);
  }
  return true;
}

// A plain rectangle under a material, such as a whole backdrop: nothing but the material's own work.
bool Tracer::shaded_rect(const DrawList::Command& command, const Transform& at) {
  const Shape& shape = shapes::slots().shapes[command.first];
  if (int(shape.kind) != Shape::BOX || shape.size != 0 || shape.radius != Corners() || shape.rim != Sides()) return false;
  use(0, Programs::SHAPES | Programs::INSIDE);
  float x = command.part.width, y = command.part.height;
  Vec2 places[] = {{-x, -y}, {x, -y}, {x, y}, {-x, y}};
  quad({at * places[0], at * places[1], at * places[2], at * places[3]}, places, ink(tint_ * command.color), Vertex::SHAPE | adds_ | command.first << 8);
  return true;
}

void Tracer::shape(const DrawList::Command& command) {
  Transform at = place_ * command.place;
  if (list_->material ? shaded_rect(command, at) : large_shape(command, at)) return;
  use(0, uint8_t(Programs::SHAPES | (command.glass ? Programs::GLASS : 0)));
  float room = command.width + 1 / std::max(smaller_axis(at), 1e-4f);
  float x = command.part.width + room, y = command.part.height + room;
  Vec2 places[] = {{-x, -y}, {x, -y}, {x, y}, {-x, y}};
  quad({at * places[0], at * places[1], at * places[2], at * places[3]}, places, ink(tint_ * command.color), Vertex::SHAPE | adds_ | command.first << 8);
}

void Tracer::disc(const DrawList::Command& command) {
  use(0, Programs::SHAPES);
  Transform at = place_ * command.place;
  float room = 1 + 1 / std::max(smaller_axis(at), 1e-3f);
  Vec2 places[] = {{-room, -room}, {room, -room}, {room, room}, {-room, room}};
  quad({at * places[0], at * places[1], at * places[2], at * places[3]}, places, ink(tint_ * command.color), Vertex::DISC | adds_);
}

void Tracer::polygon(const DrawList::Command& command) {
  use(0, 0);
  Transform at = place_ * command.place;
  size_t count = command.count;
  const Vec2* points = &list_->points[command.first];
  outer_.resize(count);
  inner_.resize(count);
  for (size_t i = 0; i < count; i++) outer_[i] = at * points[i];
  const std::vector<Vec2>& away = half_pixel_outward(outer_);  // the rim lies on either side of the outline
  for (size_t i = 0; i < count; i++) inner_[i] = outer_[i] - away[i], outer_[i] += away[i];

  uint32_t word = Vertex::PICTURE | adds_;
  auto set = [&](Vertex& v, Vec2 p, Color color) {
    Ink c = ink(color);
    v = {p.x, p.y, WHITE_SPOT.x, WHITE_SPOT.y, {c.channels[0], c.channels[1], c.channels[2], c.channels[3]}, word};
  };
  const uint16_t* corners = list_->corners.data() + command.first_corner;
  Vertex* v = quads_->add(command.corner_count / 3 + count);
  for (uint32_t i = 0; i + 2 < command.corner_count; i += 3, v += 4) {
    for (uint32_t k = 0; k < 4; k++) {
      uint16_t corner = corners[i + std::min(k, 2u)];
      set(v[k], inner_[corner], color_at(command, corner));
    }
  }
  for (size_t i = 0; i < count; i++, v += 4) {
    size_t next = (i + 1) % count;
    Color a = color_at(command, i), b = color_at(command, next);
    set(v[0], inner_[i], a), set(v[1], inner_[next], b), set(v[2], outer_[next], b.alpha(0)), set(v[3], outer_[i], a.alpha(0));
  }
}

void Tracer::lines(const DrawList::Command& command) {
  use(0, Programs::SHAPES);
  Transform at = place_ * command.place;
  float half = command.width / 2 * std::sqrt(std::abs(at.right.cross(at.down)));
  float least = 0.5f, thin = std::min(half / least, 1.0f);  // a hair is one pixel wide and pale
  points_.clear();
  for (size_t i = 0; i < command.count; i++) {
    Vec2 p = at * list_->points[command.first + i];
    if (!points_.empty() && squared(p - points_.back().at) < 1e-4f) continue;
    points_.push_back({p, ink(color_at(command, i).faded(thin))});
  }
  stroke(points_, command.closed, std::max(half, least));
}

// ---- letters ----

void Tracer::glyphs(const DrawList::Command& command) {
  use(0, 0);
  Transform at = place_ * command.place;
  float scale = at.down.length();
  bool upright = at.right.y == 0 && at.down.x == 0 && at.right.x > 0 && std::abs(at.right.x - at.down.y) < 0.001f * scale;
  // While it grows or shrinks its letters are stretched; once it rests they are made anew for their real size.
  float made = moved_ && list_->letter_scale > scale * 0.6f && list_->letter_scale < scale * 1.7f ? list_->letter_scale : scale;
  made = std::min(made, LARGEST_LETTER / command.width);
  list_->letter_scale = made;
  list_->unsettled |= moved_;
  bool exact = !moved_ && upright && made == scale;

  Atlas::GlyphKey key{0, 0, uint16_t(std::max(maths::round(command.width * made * 8), int64_t(8))), uint16_t(maths::round(command.outline * made * 8)), 0};
  float own = command.width / (float(key.size) / 8);  // units that one pixel of a letter covers
  Ink color = ink(tint_ * command.color);
  const Transform to_own = command.corner_count ? at.inverse() : Transform();
  const DrawList::Glyph* glyph = list_->glyphs.data() + command.first;  // there may be none: a text of blanks
  for (uint32_t i = 0; i < command.count; i++, glyph++) {
    key.face = glyph->face, key.id = glyph->id;
    Vec2 a, b, c, d;
    const Atlas::Glyph* image;
    if (exact) {
      Vec2 pen = at * glyph->at;
      float x = std::floor(pen.x * 4 + 0.5f) / 4, whole = std::floor(x);
      key.shift = uint8_t((x - whole) * 4);
      image = &atlas_->glyph(key);
      if (!image->width) continue;
      a = {whole + image->left, std::floor(pen.y + 0.5f) + image->top};
      c = a + Vec2(image->width, image->height);
      b = {c.x, a.y}, d = {a.x, c.y};
    } else {
      image = &atlas_->glyph(key);
      if (!image->width) continue;
      Vec2 from = glyph->at + Vec2(image->left, image->top) * own, size = Vec2(image->width, image->height) * own;
      a = at * from, b = a + at.right * size.x, d = a + at.down * size.y, c = b + at.down * size.y;
    }
    const Rect& uv = image->uv;
    const Vec2 corners[] = {a, b, c, d}, places[] = {uv.place(), {uv.right(), uv.y}, {uv.right(), uv.bottom()}, {uv.x, uv.bottom()}};
    uint32_t word = layer_word(image->layer) | adds_;
    if (command.corner_count) shaded(command, to_own, corners, places, word);
    else quad(corners, places, color, word);
  }
}

// A letter in three colours is cut where each of them stands, so that they run evenly from one to the next.
void Tracer::shaded(const DrawList::Command& command, const Transform& to_own, const Vec2 (&corners)[4], const Vec2 (&places)[4], uint32_t word) {
  const Vec2* heights = &list_->points[command.first_corner];
  const Color* colors = &list_->colors[command.first_corner];
  float top = (to_own * corners[0]).y, high = (to_own * corners[3]).y - top;
  auto color_at = [&](float share) {
    float y = top + share * high;
    int below = y < heights[1].y ? 1 : 2;
    float way = (y - heights[below - 1].y) / (heights[below].y - heights[below - 1].y);
    return ink(tint_ * colors[below - 1].mix(colors[below], maths::clamp(way, 0.0f, 1.0f)));
  };
  float from = 0;
  for (uint32_t i = 0; i <= command.corner_count; i++) {
    float to = i < command.corner_count ? (heights[i].y - top) / high : 1;
    to = maths::clamp(to, from, 1.0f);
    if (to == from) continue;
    auto strip = [=](const Vec2 (&p)[4], int corner) { return p[corner % 3 ? 1 : 0].mix(p[corner % 3 ? 2 : 3], corner < 2 ? from : to); };
    quad({strip(corners, 0), strip(corners, 1), strip(corners, 2), strip(corners, 3)}, {strip(places, 0), strip(places, 1), strip(places, 2), strip(places, 3)}, color_at(from), word);
    Ink foot = color_at(to);
    Vertex* v = quads_->at(quads_->size() - 1);
    for (int corner : {2, 3}) std::copy(std::begin(foot.channels), std::end(foot.channels), v[corner].color);
    from = to;
  }
}

// ---- how far a list reaches ----

Rect Tracer::reach(const DrawList& list) {
  float left = 1e9f, top = 1e9f, right = -1e9f, bottom = -1e9f;
  auto add = [&](Vec2 p, float room) {
    left = std::min(left, p.x - room), right = std::max(right, p.x + room);
    top = std::min(top, p.y - room), bottom = std::max(bottom, p.y + room);
  };
  for (const DrawList::Command& command : list.commands) {
    float grown = std::max(command.place.right.length(), command.place.down.length());
    auto add_box = [&](Rect box) {
      Rect all = command.place.bounds(box);
      add(all.place(), 0), add(all.place() + all.size(), 0);
    };
    switch (command.kind) {
      case DrawList::Command::PICTURE: add_box({0, 0, 1, 1}); break;
      case DrawList::Command::DISC: add_box({-1, -1, 2, 2}); break;
      case DrawList::Command::SHAPE: add_box(Rect{-command.part.width, -command.part.height, command.part.width * 2, command.part.height * 2}.grown(command.width)); break;
      case DrawList::Command::GLYPHS:
        for (uint32_t i = 0; i < command.count; i++) add(command.place * list.glyphs[command.first + i].at, (command.width * 1.3f + command.outline) * grown);
        break;
      default:
        for (uint32_t i = 0; i < command.count; i++) add(command.place * list.points[command.first + i], command.width * grown);
    }
  }
  return left > right ? Rect() : Rect{left, top, right - left, bottom - top};
}
