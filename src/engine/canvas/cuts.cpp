// What a drawing cuts off itself, with push_clip(). Boxes, pictures and letters that stand upright in their item stay one quad,
// which is trimmed; what is slanted is cut triangle by triangle.
#include "base/maths.h"
#include "engine/canvas/tracer.h"

namespace {

// The point between two corners, with all that belongs to it.
Vertex between(const Vertex& a, const Vertex& b, float share) {
  Vertex v = a;
  v.x = maths::mix(a.x, b.x, share), v.y = maths::mix(a.y, b.y, share);
  v.u = maths::mix(a.u, b.u, share), v.v = maths::mix(a.v, b.v, share);
  for (int c = 0; c < 4; c++) v.color[c] = uint16_t(maths::mix(float(a.color[c]), float(b.color[c]), share));
  return v;
}

bool same(float a, float b) { return std::abs(a - b) < 0.01f; }

// How far from one number to another a third one lies, held between both.
float share(float from, float to, float n) { return from == to ? 0 : maths::clamp((n - from) / (to - from), 0.0f, 1.0f); }

// `own`: the corners in the box's units, upright there.
void trim(Vertex* v, const Vec2 (&own)[4], Rect box) {
  float across[] = {share(own[0].x, own[1].x, box.x), share(own[0].x, own[1].x, box.right())};
  float down[] = {share(own[0].y, own[3].y, box.y), share(own[0].y, own[3].y, box.bottom())};
  if (across[0] > across[1]) std::swap(across[0], across[1]);
  if (down[0] > down[1]) std::swap(down[0], down[1]);
  const Vertex whole[4] = {v[0], v[1], v[2], v[3]};
  for (int k = 0; k < 4; k++) {
    const float s = across[k == 1 || k == 2];
    v[k] = between(between(whole[0], whole[1], s), between(whole[3], whole[2], s), down[k >= 2]);
  }
}

}  // namespace

// Cuts the quads from `first` on.
void Tracer::cut(size_t first, const DrawList::Cut& at) {
  if (first == quads_->size()) return;
  const Transform own = place_.inverse();
  edges_.clear();  // on the screen
  auto add_edge = [&](Vec2 outward, float distance) {
    edges_.push_back({{outward.dot(own.right), outward.dot(own.down)}, distance - outward.dot(own.origin)});
  };
  const Rect box = at.box;
  add_edge({-1, 0}, -box.x), add_edge({1, 0}, box.right()), add_edge({0, -1}, -box.y), add_edge({0, 1}, box.bottom());
  for (uint32_t i = 0; i < at.edges; i++) add_edge(list_->edges[at.first_edge + i].outward, list_->edges[at.first_edge + i].distance);

  uncut_.assign(quads_->at(first), quads_->at(quads_->size()));
  quads_->keep(first);
  size_t run = runs_->size();  // the next one that begins among these quads; there are more or fewer of them afterwards
  while (run > 0 && (*runs_)[run - 1].first + first_quad_ > first) run--;
  for (size_t i = 0; i < uncut_.size(); i += 4) {
    for (; run < runs_->size() && (*runs_)[run].first + first_quad_ == first + i / 4; run++) {
      (*runs_)[run].first = uint32_t(quads_->size()) - first_quad_;
      if (run) (*runs_)[run - 1].quads = (*runs_)[run].first - (*runs_)[run - 1].first;
    }
    Vertex* v = &uncut_[i];
    Vec2 p[4];
    for (int k = 0; k < 4; k++) p[k] = own * Vec2(v[k].x, v[k].y);
    const float left = std::min({p[0].x, p[1].x, p[2].x, p[3].x}), right = std::max({p[0].x, p[1].x, p[2].x, p[3].x});
    const float top = std::min({p[0].y, p[1].y, p[2].y, p[3].y}), bottom = std::max({p[0].y, p[1].y, p[2].y, p[3].y});
    if (left >= box.right() || right <= box.x || top >= box.bottom() || bottom <= box.y) continue;
    const bool whole = left >= box.x && right <= box.right() && top >= box.y && bottom <= box.bottom();
    const bool upright = same(p[0].x, p[3].x) && same(p[1].x, p[2].x) && same(p[0].y, p[1].y) && same(p[3].y, p[2].y);
    if (at.edges || (!whole && !upright)) {
      cut_triangle(v[0], v[1], v[2]);
      cut_triangle(v[0], v[2], v[3]);
      continue;
    }
    if (!whole) trim(v, p, box);
    std::copy_n(v, 4, quads_->add(1));
  }
}

// Of a picture with other outlines than its own: beyond the part that was kept lie other pictures.
void Tracer::cut_to_seen(size_t first, Rect uv) {
  edges_.assign({{{-1, 0}, -uv.x}, {{1, 0}, uv.right()}, {{0, -1}, -uv.y}, {{0, 1}, uv.bottom()}});
  uncut_.assign(quads_->at(first), quads_->at(quads_->size()));
  quads_->keep(first);
  for (size_t i = 0; i < uncut_.size(); i += 4) {
    cut_triangle(uncut_[i], uncut_[i + 1], uncut_[i + 2], on_texture);
    cut_triangle(uncut_[i], uncut_[i + 2], uncut_[i + 3], on_texture);
  }
}

// `place`: where the edges are that cut it.
void Tracer::cut_triangle(const Vertex& a, const Vertex& b, const Vertex& c, Vec2 (*place)(const Vertex&)) {
  if ((b.x - a.x) * (c.y - a.y) == (b.y - a.y) * (c.x - a.x)) return;  // nothing to see: quads may be triangles themselves
  corners_.assign({a, b, c});
  for (const DrawList::Edge& edge : edges_) {
    std::swap(corners_, corners_before_);
    corners_.clear();
    for (size_t i = 0; i < corners_before_.size(); i++) {
      const Vertex &from = corners_before_[i], &to = corners_before_[(i + 1) % corners_before_.size()];
      const float off = edge.outward.dot(place(from)) - edge.distance, next_off = edge.outward.dot(place(to)) - edge.distance;
      if (off <= 0) corners_.push_back(from);
      // Reckoned from the inner corner, so that two triangles with a common side are cut at the same point.
      if (off <= 0 && next_off > 0) corners_.push_back(between(from, to, off / (off - next_off)));
      if (off > 0 && next_off <= 0) corners_.push_back(between(to, from, next_off / (next_off - off)));
    }
  }
  for (size_t i = 1; i + 1 < corners_.size(); i += 2) {
    Vertex* v = quads_->add(1);
    v[0] = corners_[0], v[1] = corners_[i], v[2] = corners_[i + 1], v[3] = corners_[std::min(i + 2, corners_.size() - 1)];
  }
}
