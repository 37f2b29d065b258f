#include "engine/canvas/changes.h"
#include <cstring>
#include "engine/canvas/shapes.h"

void Changes::forget() {
  for (Floor& floor : floors_) floor.changes.clear();
  anew_ = false;
}

void Changes::begin(const Frames& frames, const std::vector<CutOff>& clips, const Damage& squares, bool anew) {
  frames_ = frames;
  anew_ = anew;
  for (Floor& floor : floors_) floor.changes = squares, floor.changes.clear();
  std::swap(drawn_, drawn_before_);
  std::swap(squares_, squares_before_);
  std::swap(clips_, clips_before_);
  drawn_.clear();
  squares_.clear();
  clips_ = clips;
  if (anew) drawn_before_.clear();
  restless_.clear();
  compared_ = floor_ = 0;
  shapes_before_ = std::exchange(shapes_seen_, shapes::slots().changes);
}

void Changes::open_floor(const Call& call) {
  while (compared_ < drawn_before_.size() && drawn_before_[compared_].floor <= floor_) add_gone(compared_ + 1);
  if (++floor_ == floors_.size()) {
    floors_.push_back(floors_[0]);
    floors_.back().changes.clear();
  }
  Floor& floor = floors_[floor_];
  floor.begun_by = call.role;
  floor.hides = call.covered;
  floor.copied = {call.content, call.softness};
}

void Changes::compare(DrawList& list, uint16_t clip, bool known, bool same_pictures) {
  const Drawn now{list.first_quad, list.quads, clip, uint16_t(floor_)};
  const Drawn* before = nullptr;
  if (known && !anew_ && list.turn >= compared_) {  // else it stood elsewhere in the order
    add_gone(list.turn);
    before = &drawn_before_[compared_++];
  }
  list.turn = uint32_t(drawn_.size());
  drawn_.push_back(now);
  if (may_change_by_itself(list)) restless_.push_back({&list, clip, floor_});

  const bool same_place = before && before->floor == now.floor && (!(before->clip || now.clip) || clips_before_[before->clip] == clips_[now.clip]);
  if (same_place && !list.changed) {
    const auto from = squares_before_.begin() + before->first;
    squares_.insert(squares_.end(), from, from + before->quads);
    return;
  }
  look_where(now);
  if (before) add_difference(*before, now, same_place && same_pictures && !list.shaded_anew);
  else if (!anew_) add_quads(squares_, now, 0, now.quads);
}

// Those of the last frame whose turn would have been before this one: they have gone, or moved to another place in the order.
void Changes::add_gone(size_t until) {
  for (; compared_ < until; compared_++) add_quads(squares_before_, drawn_before_[compared_], 0, drawn_before_[compared_].quads);
}

void Changes::look_where(const Drawn& drawn) {
  for (uint32_t i = 0; i < drawn.quads; i++) {
    const Rect around = Quads::around(frames_.now->at(drawn.first + i), 1);
    squares_.push_back(floors_[0].changes.squares(drawn.clip ? around.within(clips_[drawn.clip].box) : around));
  }
}

bool Changes::same_quad(const Vertex* before, const Vertex* now) const {
  if (std::memcmp(before, now, 4 * sizeof(Vertex)) != 0) return false;
  return (now->word & 3) != Vertex::SHAPE || shapes::slots().written[now->word >> 8] <= shapes_before_;
}

void Changes::add_quads(const std::vector<Damage::Squares>& squares, const Drawn& drawn, uint32_t from, uint32_t to) {
  for (uint32_t i = from; i < to; i++) floors_[floor_].changes.add(squares[drawn.first + i]);
}

// Alike: the same drawing in the same place. Of one that goes on, such as a swarm, only what has moved counts; when something came or
// went, those before and behind it are the same.
void Changes::add_difference(const Drawn& before, const Drawn& now, bool alike) {
  uint32_t same = 0, same_behind = 0;
  if (alike) {
    const Vertex *then = frames_.before->at(before.first), *here = frames_.now->at(now.first);
    if (before.quads == now.quads) {
      Damage& changes = floors_[floor_].changes;
      for (uint32_t i = 0; i < now.quads; i++) {
        const Damage::Squares was = squares_before_[before.first + i], is = squares_[now.first + i];
        if ((changes.has(was) && changes.has(is)) || same_quad(then + i * 4, here + i * 4)) continue;
        changes.add(was);
        changes.add(is);
      }
      return;
    }
    const uint32_t both = std::min(before.quads, now.quads);
    while (same < both && same_quad(then + same * 4, here + same * 4)) same++;
    while (same_behind < both - same && same_quad(then + (before.quads - same_behind - 1) * 4, here + (now.quads - same_behind - 1) * 4)) same_behind++;
  }
  add_quads(squares_before_, before, same, before.quads - same_behind);
  add_quads(squares_, now, same, now.quads - same_behind);
}

bool Changes::may_change_by_itself(const DrawList& list) const {
  const Material::Inside* material = list.material.inside();
  if (list.goes_on() || (material && material->recipe->reads_screen)) return true;
  const auto run = frames_.runs->begin() + list.first_run;
  return std::any_of(run, run + list.runs, [](const Tracer::Run& run) { return run.features & Programs::GLASS; });
}

// ---- all together ----

void Changes::add_to(Damage& damage, bool on_beat) {
  if (anew_) damage.add_all();
  at_first_ = damage;
  reach_ = 0;
  size_t copies = 0;
  auto next = restless_.begin();
  for (size_t i = 0; i <= floor_; i++) {
    const Floor& floor = floors_[i];
    if (floor.begun_by == DrawList::SCREEN_COPY) look_beneath(damage, floor, copies++);
    if (floor.begun_by == DrawList::COVER) damage = at_first_;
    damage.add(floor.changes);
    for (; next != restless_.end() && next->floor == i; ++next) add_restless(damage, *next, on_beat);
  }
}

// A copy of the screen: what has changed on it shines through all that reads it.
void Changes::look_beneath(Damage& damage, const Floor& floor, size_t copies) {
  const Copied &now = floor.copied, *before = copies < painted_copies_.size() ? &painted_copies_[copies] : nullptr;
  const bool same = before && now.content && *before == now;
  reach_ = Painter::reach(now.softness);
  beneath_ = damage;
  if (floor.hides) {                   // nobody sees what moved there
    damage = at_first_;
    if (!same) damage.add_all();
  }
  if (same || floor.hides) beneath_.clear();
  else if (!before || before->softness != now.softness) beneath_.add_all();
}

// What looks different although it is drawn by the same quads.
void Changes::add_restless(Damage& damage, const Restless& one, bool on_beat) const {
  const DrawList& list = *one.list;
  const Material::Inside* material = list.material.inside();
  const auto squares = squares_.begin() + list.first_quad;
  if (on_beat && list.goes_on()) std::for_each(squares, squares + list.quads, [&damage](Damage::Squares there) { damage.add(there); });
  if (reach_ <= 0) return;
  for (uint32_t i = list.first_run; i < list.first_run + list.runs; i++) {
    const Tracer::Run& run = (*frames_.runs)[i];
    const bool reads = material && material->recipe->reads_screen, far = reads && material->recipe->reads_far;
    if (!run.quads || !(reads || run.features & Programs::GLASS)) continue;
    const Rect around = Quads::around(frames_.now->at(list.first_quad + run.first), run.quads);
    damage.add_near(beneath_, far ? 1e4f : reach_, one.clip ? around.within(clips_[one.clip].box) : around);
  }
}

void Changes::painted(const std::vector<Call>& calls) {
  painted_copies_.clear();
  for (const Call& call : calls) if (call.role == DrawList::SCREEN_COPY) painted_copies_.push_back({call.content, call.softness});
}
