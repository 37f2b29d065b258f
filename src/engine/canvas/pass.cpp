#include "engine/canvas/pass.h"
#include "base/clocks.h"
#include "engine/canvas/shapes.h"
#include "engine/canvas/surface.h"

namespace {

uint64_t last_built = 0;    // every set of vertices has a number of its own
uint64_t last_content = 0;  // and so has what a copy of the screen shows

bool later(const Pass::Entry& a, const Pass::Entry& b) { return a.layer != b.layer ? a.layer < b.layer : a.z < b.z; }

// Does all of it lie within the clip, so that nothing has to be cut?
bool holds(const CutOff& clip, const Transform& place, Rect reach) {
  Rect seen = place.bounds(reach);
  if (seen.x < clip.box.x || seen.y < clip.box.y || seen.right() > clip.box.right() || seen.bottom() > clip.box.bottom()) return false;
  const Sides& fades = clip.fades;
  if (fades.left > 0 && seen.x < clip.faded.x + fades.left) return false;
  if (fades.top > 0 && seen.y < clip.faded.y + fades.top) return false;
  if (fades.right > 0 && seen.right() > clip.faded.right() - fades.right) return false;
  if (fades.bottom > 0 && seen.bottom() > clip.faded.bottom() - fades.bottom) return false;
  if (!clip.round) return true;
  Rect own = clip.to_own.bounds(seen);
  float corner = clip.radius * 0.3f;  // a box so much smaller touches the round corners from inside
  return own.x >= corner - clip.half.x && own.y >= corner - clip.half.y && own.right() <= clip.half.x - corner && own.bottom() <= clip.half.y - corner;
}

ScreenSoftness softness_of(const Pass::Entry& entry) {
  const float scale = entry.list->place.scale().x;
  return {entry.copy->blur * scale, entry.copy->saturation, entry.copy->wash, entry.copy->looks_around * scale};
}

}  // namespace

void Pass::begin() {
  std::swap(entries_, before_);
  std::swap(clips_, clips_before_);
  entries_.clear();
  clips_.assign(1, CutOff{});
  hidden_before_ = std::exchange(hidden_, 0);
  mixed_order_ = changed_ = changed_unseen_ = moves_ = false;
  for (Damage& floor : changes_) floor.clear();
  all_new_ = false;
}

uint16_t Pass::add_clip(uint16_t outer, const Transform& place, Rect bounds, float radius, Sides fades) {
  CutOff clip = clips_[outer];
  Rect seen = place.bounds(bounds);
  bool turned = place.right.y != 0 || place.down.x != 0;
  clip.box = outer ? clip.box.within(seen) : seen;
  if (radius > 0 || turned) {
    clip.round = true;
    clip.half = bounds.size() / 2;
    clip.radius = std::min(radius, std::min(clip.half.x, clip.half.y));
    clip.to_own = place.inverse();
    clip.to_own.origin -= bounds.middle();
  }
  if (fades != Sides() && !turned) {
    const Vec2 scale = place.scale();
    clip.faded = seen;
    clip.fades = {fades.top * scale.y, fades.right * scale.x, fades.bottom * scale.y, fades.left * scale.x};
  }
  if (clips_.size() > 65000) return outer;
  clips_.push_back(clip);
  return uint16_t(clips_.size() - 1);
}

void Pass::add(const Entry& entry) {
  Entry own = entry;
  DrawList& list = *entry.list;
  if (own.clip && !own.copy) {
    if (!list.reach_known) list.reach = Tracer::reach(list), list.reach_known = true;
    const CutOff& clip = clips_[own.clip];
    if (!list.place.bounds(list.reach).meets(clip.box)) return;
    if (holds(clip, list.place, list.reach)) own.clip = 0;
  }
  if (!entries_.empty() && later(own, entries_.back())) mixed_order_ = true;
  entries_.push_back(own);
}

void Pass::end() {
  if (mixed_order_) sort_entries();
  bool awaits_pictures = false;
  for (size_t i = 0; i < entries_.size(); i++) {
    const Entry& entry = entries_[i];
    if (entry.copy && entry.copy->covered) {
      hidden_ = i;
      changed_unseen_ |= changed_;
      changed_ = awaits_pictures;  // a page may open before all behind it has been read
      moves_ = false;
    }
    changed_ |= entry.list->changed;
    moves_ |= entry.list->moves;
    awaits_pictures |= entry.list->unsettled;
  }
  if (same_order()) return;
  same_until_ = std::min(same_until_, same_from_first());
  other_order_ = true;
  changed_ = changed_ || !same_where_seen();
}

// Apart from what lies behind a page. That may have taken or left clips, so the same clip may have another number.
bool Pass::same_where_seen() const {
  const auto same = [this](const Entry& now, const Entry& before) {
    return now.list == before.list && now.copy == before.copy && now.z == before.z && now.layer == before.layer && clips_[now.clip] == clips_before_[before.clip];
  };
  return hidden_ && hidden_before_ && std::equal(entries_.begin() + long(hidden_), entries_.end(), before_.begin() + long(hidden_before_), before_.end(), same);
}

// So many entries, from the first on. Something may have come or gone on a page: what it lies over is the same still.
size_t Pass::same_from_first() const {
  const size_t both = std::min(entries_.size(), before_.size());
  auto copy = calls_.begin();
  for (size_t i = 0; i < both; i++) {
    const Entry &now = entries_[i], &before = before_[i];
    if (now.list != before.list || now.copy != before.copy || now.z != before.z || now.layer != before.layer || clips_[now.clip] != clips_before_[before.clip]) return i;
    if (!now.copy) continue;
    copy = std::find_if(copy, calls_.end(), [](const Call& call) { return call.copies_screen; });
    if (copy == calls_.end() || (copy++)->softness != softness_of(now)) return i;
  }
  return both;
}

bool Pass::same_order() const {
  if (entries_ != before_ || clips_ != clips_before_) return false;
  size_t copies = 0;
  for (const Entry& entry : entries_) {
    if (!entry.copy) continue;
    while (copies < calls_.size() && !calls_[copies].copies_screen) copies++;
    if (copies == calls_.size() || calls_[copies++].softness != softness_of(entry)) return false;
  }
  return true;
}

void Pass::sort_entries() {
  for (size_t i = 0; i < entries_.size(); i++) entries_[i].place = uint32_t(i);
  std::sort(entries_.begin(), entries_.end(), [](const Entry& a, const Entry& b) { return later(a, b) || (!later(b, a) && a.place < b.place); });
}

bool Pass::build(Atlas& atlas, Tracer::Care care, const Damage* squares) {
  const bool can_compare = std::exchange(compares_, squares != nullptr);
  all_new_ = squares && !(can_compare && squares->same_squares(at_first_));
  if (atlas_round_ == atlas.round() && !other_order_ && !changed_ && !changed_unseen_ && !all_new_) return false;
  atlas.begin_frame();
  trace_all(atlas, care, squares);
  // The atlas was full on the way and started anew: what was traced before that points to nowhere.
  if (atlas_round_ != atlas.round()) trace_all(atlas, care, squares);
  return true;
}

// What a copy of the screen shows keeps its number while nothing changes beneath it. 0: it never looks the same twice.
void Pass::number_copies() {
  std::swap(contents_, contents_before_);
  contents_.clear();
  const size_t in_order = std::exchange(same_until_, SIZE_MAX);
  const ScreenCopy* const hidden_by = std::exchange(hidden_by_, nullptr);
  bool same = true, moves = false, awaits_pictures = false;
  for (size_t i = 0; i < entries_.size(); i++) {
    const Entry& entry = entries_[i];
    const Material::Inside* material = entry.list->material.inside();
    same = same && i < in_order && !entry.list->changed;
    moves = moves || entry.list->moves || (material && material->recipe->moves);
    awaits_pictures |= entry.list->unsettled;
    if (!entry.copy) continue;
    const size_t place = contents_.size();
    const uint64_t before = place < contents_before_.size() ? contents_before_[place] : 0;
    if (entry.copy->covered) {                 // a page lies over it
      moves = false;
      hidden_by_ = entry.copy;
      same = !awaits_pictures && hidden_may_wait(same, before && hidden_by == hidden_by_);
    }
    contents_.push_back(moves ? 0 : same && before ? before : ++last_content);
  }
}

// What still moves beneath a page, such as rain, is looked at again once in a while. With every frame of a page that comes in, all of the
// picture would be drawn for what hardly anybody sees.
bool Pass::hidden_may_wait(bool same, bool seen_before) {
  constexpr double WHILE = 1;                  // seconds
  const double now = clocks::running();
  hidden_changed_ = !same || (seen_before && hidden_changed_);
  if (seen_before && (!hidden_changed_ || now - hidden_seen_ < WHILE)) return true;
  hidden_seen_ = now;
  return !std::exchange(hidden_changed_, false);
}

void Pass::trace_all(Atlas& atlas, Tracer::Care care, const Damage* squares) {
  bool again = atlas_round_ != atlas.round();
  atlas_round_ = atlas.round();
  uint64_t before = built_;
  built_ = ++last_built;
  const Quads& old = quads_[now_];
  const auto& old_runs = runs_[now_];
  now_ = 1 - now_;
  Quads& quads = quads_[now_];
  auto& runs = runs_[now_];
  quads.clear();
  runs.clear();
  number_copies();
  other_order_ = false;
  all_new_ |= again;
  if (squares) begin_comparing(*squares);
  size_t copies = 0;
  calls_.clear();
  tracer_.begin_frame(atlas, care);
  for (const Entry& entry : entries_) {
    DrawList& list = *entry.list;
    if (entry.copy) {
      if (squares) open_floor(entry);
      Call& call = calls_.emplace_back();
      call.copies_screen = true;
      call.covered = entry.copy->covered;
      call.content = contents_[copies];
      call.place = uint32_t(copies++);
      call.softness = softness_of(entry);
      call.through = entry.copy->through.inside();
      list.changed = false;
      continue;
    }
    if (entry.ends_scene || list.role == DrawList::COVER) {
      Call& call = calls_.emplace_back();
      call.ends_scene = entry.ends_scene;
      call.covers = !entry.ends_scene;
      if (squares) open_floor(entry);
      list.changed = false;
      continue;
    }
    uint32_t first = uint32_t(quads.size()), first_run = uint32_t(runs.size());
    const bool known = !again && list.built == before;
    bool same_pictures = false;
    if (!list.changed && known) {
      if (list.quads) std::memcpy(quads.add(list.quads), old.at(list.first_quad), list.quads * 4 * sizeof(Vertex));
      runs.insert(runs.end(), old_runs.begin() + list.first_run, old_runs.begin() + list.first_run + list.runs);
    } else {
      tracer_.trace(list, quads, runs);
      const auto same_texture = [](const Tracer::Run& before, const Tracer::Run& now) { return before.texture == now.texture && before.first == now.first; };
      same_pictures = known && atlas.sent() == sent_seen_ && std::equal(runs.begin() + first_run, runs.end(), old_runs.begin() + list.first_run, old_runs.begin() + list.first_run + list.runs, same_texture);
      list.quads = uint32_t(quads.size()) - first;
      list.runs = uint32_t(runs.size()) - first_run;
    }
    for (uint32_t i = first_run; i < runs.size(); i++) add_call(runs[i], first, entry);
    list.first_quad = first;
    list.first_run = first_run;
    if (squares) compare(entry, known, same_pictures);
    list.built = built_;
    list.changed = list.shaded_anew = false;
  }
  if (squares) add_gone(drawn_before_.size());
  sent_seen_ = atlas.sent();
  look_who_reads_copies();
}

// ---- where it differs from the last frame ----

// What differs is noted for each floor: it also shines through the glass above, or something covers it.
void Pass::begin_comparing(const Damage& squares) {
  if (changes_.empty()) changes_.resize(1);
  for (Damage& floor : changes_) floor = squares, floor.clear();
  std::swap(drawn_, drawn_before_);
  drawn_.clear();
  if (all_new_) drawn_before_.clear();
  std::swap(drawn_clips_, clips_drawn_before_);
  drawn_clips_ = clips_;
  squares_[now_].clear();
  restless_.clear();
  compared_ = floor_ = 0;
  shapes_before_ = std::exchange(shapes_seen_, shapes::slots().changes);
}

void Pass::open_floor(const Entry& entry) {
  while (compared_ < drawn_before_.size() && drawn_before_[compared_].floor <= floor_) add_gone(compared_ + 1);
  restless_.push_back(uint32_t(&entry - entries_.data()));
  if (++floor_ < changes_.size()) return;
  changes_.push_back(changes_[0]);
  changes_.back().clear();
}

// `known`: it was drawn in the last frame, too.
void Pass::compare(const Entry& entry, bool known, bool same_pictures) {
  DrawList& list = *entry.list;
  const Drawn now{list.first_quad, list.quads, entry.clip, uint16_t(floor_)};
  const Drawn* before = nullptr;
  if (known && !all_new_ && list.turn >= compared_) {  // else it stood elsewhere in the order
    add_gone(list.turn);
    before = &drawn_before_[compared_++];
  }
  list.turn = uint32_t(drawn_.size());
  drawn_.push_back(now);
  if (may_change_by_itself(entry)) restless_.push_back(uint32_t(&entry - entries_.data()));

  const bool same_place = before && before->floor == now.floor && (!(before->clip || now.clip) || clips_drawn_before_[before->clip] == drawn_clips_[now.clip]);
  if (same_place && !list.changed) {
    const auto from = squares_[1 - now_].begin() + before->first;
    squares_[now_].insert(squares_[now_].end(), from, from + before->quads);
    return;
  }
  look_where(now);
  if (before) add_difference(*before, now, same_place && same_pictures && !list.shaded_anew);
  else if (!all_new_) add_quads(now_, now, 0, now.quads);
}

bool Pass::may_change_by_itself(const Entry& entry) const {
  const DrawList& list = *entry.list;
  const Material::Inside* material = list.material.inside();
  if (list.moves || (material && (material->recipe->moves || material->recipe->reads_screen))) return true;
  const auto run = runs_[now_].begin() + list.first_run;
  return std::any_of(run, run + list.runs, [](const Tracer::Run& run) { return run.features & Programs::GLASS; });
}

// Those of the last frame whose turn would have been before this one: they have gone, or moved to another place in the order.
void Pass::add_gone(size_t until) {
  for (; compared_ < until; compared_++) add_quads(1 - now_, drawn_before_[compared_], 0, drawn_before_[compared_].quads);
}

void Pass::look_where(const Drawn& drawn) {
  for (uint32_t i = 0; i < drawn.quads; i++) {
    const Rect around = Quads::around(quads_[now_].at(drawn.first + i), 1);
    squares_[now_].push_back(changes_[0].squares(drawn.clip ? around.within(drawn_clips_[drawn.clip].box) : around));
  }
}

bool Pass::same_quad(const Vertex* before, const Vertex* now) const {
  if (std::memcmp(before, now, 4 * sizeof(Vertex)) != 0) return false;
  return (now->word & 3) != Vertex::SHAPE || shapes::slots().written[now->word >> 8] <= shapes_before_;
}

void Pass::add_quads(int which, const Drawn& drawn, uint32_t from, uint32_t to) {
  for (uint32_t i = from; i < to; i++) changes_[floor_].add(squares_[which][drawn.first + i]);
}

// Alike: the same drawing in the same place. Of one that goes on, such as a swarm, only what has moved counts; when something came or
// went, those before and behind it are the same.
void Pass::add_difference(const Drawn& before, const Drawn& now, bool alike) {
  uint32_t same = 0, same_behind = 0;
  if (alike) {
    const Vertex *then = quads_[1 - now_].at(before.first), *here = quads_[now_].at(now.first);
    if (before.quads == now.quads) {
      Damage& changes = changes_[floor_];
      for (uint32_t i = 0; i < now.quads; i++) {
        const Damage::Squares was = squares_[1 - now_][before.first + i], is = squares_[now_][now.first + i];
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
  add_quads(1 - now_, before, same, before.quads - same_behind);
  add_quads(now_, now, same, now.quads - same_behind);
}

// A copy of the screen: what has changed on it shines through all that reads it.
void Pass::look_beneath(Damage& damage, const Entry& entry, size_t place) {
  const Copied now{contents_[place], softness_of(entry)};
  const Copied* before = place < painted_copies_.size() ? &painted_copies_[place] : nullptr;
  const bool same = before && now.content && *before == now;
  reach_ = Painter::reach(now.softness);
  beneath_ = damage;
  if (entry.copy->covered) {           // nobody sees what moved there
    damage = at_first_;
    if (!same) damage.add_all();
  }
  if (same || entry.copy->covered) beneath_.clear();
  else if (!before || before->softness != now.softness) beneath_.add_all();
}

// What looks different although it is drawn by the same quads.
void Pass::add_restless(Damage& damage, const Entry& entry, bool on_beat) const {
  const DrawList& list = *entry.list;
  const Material::Inside* material = list.material.inside();
  const auto squares = squares_[now_].begin() + list.first_quad;
  if (on_beat && (list.moves || (material && material->recipe->moves))) std::for_each(squares, squares + list.quads, [&damage](Damage::Squares there) { damage.add(there); });
  if (reach_ <= 0) return;
  for (uint32_t i = list.first_run; i < list.first_run + list.runs; i++) {
    const Tracer::Run& run = runs_[now_][i];
    const bool reads = material && material->recipe->reads_screen, far = reads && material->recipe->reads_far;
    if (!run.quads || !(reads || run.features & Programs::GLASS)) continue;
    const Rect around = Quads::around(quads_[now_].at(list.first_quad + run.first), run.quads);
    damage.add_near(beneath_, far ? 1e4f : reach_, entry.clip ? around.within(clips_[entry.clip].box) : around);
  }
}

void Pass::add_damage(Damage& damage, bool on_beat) {
  if (all_new_) damage.add_all();
  at_first_ = damage;
  reach_ = 0;
  size_t floor = 0, copies = 0;
  damage.add(changes_[0]);
  for (uint32_t i : restless_) {
    const Entry& entry = entries_[i];
    if (entry.copy) look_beneath(damage, entry, copies++);
    else if (entry.list->role == DrawList::COVER) damage = at_first_;
    else if (!entry.ends_scene) {
      add_restless(damage, entry, on_beat);
      continue;
    }
    damage.add(changes_[++floor]);
  }
}

bool Pass::shows_scene() const {
  for (auto call = calls_.rbegin(); call != calls_.rend() && !call->covered && !call->covers; ++call) if (call->ends_scene) return true;
  return false;
}

void Pass::paint(Painter& painter, const Target& target, double time, Color ground, const std::vector<Rect>& parts, float fine) {
  painter.paint(target, sheet_, quads_[now_], calls_, clips_, time, ground, parts, shows_scene() ? fine : 1);
  painted_copies_.clear();
  for (const Call& call : calls_) if (call.copies_screen) painted_copies_.push_back({call.content, call.softness});
}

void Pass::look_who_reads_copies() {
  bool read = false, seen = true;
  for (auto call = calls_.rbegin(); call != calls_.rend(); ++call) {
    seen &= !call->covers;
    if (call->copies_screen) {
      call->read = std::exchange(read, false);
      seen |= call->read;                        // what is covered shines through glass all the same
    } else if (seen) read |= call->features & Programs::GLASS || (call->material && call->material->recipe->reads_screen);
  }
}

void Pass::add_call(const Tracer::Run& run, uint32_t first_quad, const Entry& entry) {
  if (!run.quads) return;
  const Material::Inside* material = entry.list->material.inside();
  if (!calls_.empty()) {
    Call& last = calls_.back();
    if (!last.copies_screen && !last.ends_scene && !last.covers && run.joins(last.texture, last.features) && last.clip == entry.clip && last.material == material && last.first + last.quads == first_quad + run.first) {
      last.quads += run.quads;
      last.features |= run.features;
      return;
    }
  }
  Call& call = calls_.emplace_back();
  call.first = first_quad + run.first, call.quads = run.quads;
  call.texture = run.texture, call.features = run.features;
  call.clip = entry.clip;
  call.material = material;
}
