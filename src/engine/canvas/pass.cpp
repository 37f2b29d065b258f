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
  differences_.clear();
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

bool Pass::build(Atlas& atlas, Tracer::Care care) {
  if (atlas_round_ == atlas.round() && !other_order_ && !changed_ && !changed_unseen_) return false;
  atlas.begin_frame();
  trace_all(atlas, care);
  // The atlas was full on the way and started anew: what was traced before that points to nowhere.
  if (atlas_round_ != atlas.round()) trace_all(atlas, care);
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

void Pass::trace_all(Atlas& atlas, Tracer::Care care) {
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
  std::swap(drawn_, drawn_before_);
  drawn_.clear();
  std::swap(drawn_clips_, clips_drawn_before_);
  drawn_clips_ = clips_;
  size_t copies = 0, compared = 0;
  calls_.clear();
  tracer_.begin_frame(atlas, care);
  for (size_t i = 0; i < entries_.size(); i++) {
    const Entry& entry = entries_[i];
    DrawList& list = *entry.list;
    if (entry.copy) {
      for (; compared < drawn_before_.size() && drawn_before_[compared].copies <= copies; compared++) differences_.push_back({i, drawn_before_[compared], {}, false});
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
      list.changed = false;
      continue;
    }
    uint32_t first = uint32_t(quads.size()), first_run = uint32_t(runs.size());
    const bool known = !again && list.built == before;
    bool other_textures = false;
    if (!list.changed && known) {
      if (list.quads) std::memcpy(quads.add(list.quads), old.at(list.first_quad), list.quads * 4 * sizeof(Vertex));
      runs.insert(runs.end(), old_runs.begin() + list.first_run, old_runs.begin() + list.first_run + list.runs);
    } else {
      tracer_.trace(list, quads, runs);
      const auto same_texture = [](const Tracer::Run& before, const Tracer::Run& now) { return before.texture == now.texture && before.first == now.first; };
      other_textures = known && !std::equal(runs.begin() + first_run, runs.end(), old_runs.begin() + list.first_run, old_runs.begin() + list.first_run + list.runs, same_texture);
      list.quads = uint32_t(quads.size()) - first;
      list.runs = uint32_t(runs.size()) - first_run;
    }
    for (uint32_t i = first_run; i < runs.size(); i++) add_call(runs[i], first, entry);
    drawn_.push_back({first, list.quads, entry.clip, uint16_t(copies)});
    // Those that came between this one and the last have gone, or moved to another place in the order.
    const bool in_turn = known && list.turn >= compared;
    if (in_turn) {
      for (; compared < list.turn; compared++) differences_.push_back({i, drawn_before_[compared], {}, false});
      compared++;
    }
    compare(i, list, in_turn ? &drawn_before_[list.turn] : nullptr, other_textures);
    list.turn = uint32_t(drawn_.size()) - 1;
    list.first_quad = first;
    list.first_run = first_run;
    list.built = built_;
    list.changed = false;
  }
  for (; compared < drawn_before_.size(); compared++) differences_.push_back({entries_.size(), drawn_before_[compared], {}, false});
  new_pixels_ = std::exchange(sent_seen_, atlas.sent()) != atlas.sent();
  shapes_before_ = std::exchange(shapes_seen_, shapes::slots().changes);
  look_who_reads_copies();
}

// ---- where it differs from the last frame ----

// The last one that was drawn, with how it was before; none: it is new, or stood elsewhere in the order.
void Pass::compare(size_t entry, const DrawList& list, const Drawn* before, bool other_textures) {
  const Drawn& now = drawn_.back();
  const bool same_clip = before && drawn_clips_[now.clip] == clips_drawn_before_[before->clip];
  if (!same_clip || list.changed) differences_.push_back({entry, before ? *before : Drawn(), now, same_clip && !list.shaded_anew && !other_textures});
}

bool Pass::same_quad(const Vertex* before, const Vertex* now) const {
  if (std::memcmp(before, now, 4 * sizeof(Vertex)) != 0) return false;
  return (now->word & 3) != Vertex::SHAPE || shapes::slots().written[now->word >> 8] <= shapes_before_;
}

void Pass::add_quads(Damage& damage, int which, const Drawn& drawn, uint32_t from, uint32_t to) const {
  if (from == to) return;                                // nor need there be a clip then
  const CutOff& clip = (which == now_ ? drawn_clips_ : clips_drawn_before_)[drawn.clip];
  for (uint32_t i = from; i < to; i++) {
    const Rect around = Quads::around(quads_[which].at(drawn.first + i), 1);
    damage.add(drawn.clip ? around.within(clip.box) : around);
  }
}

// Of a drawing that goes on, such as a swarm, only what has moved counts. Those before and behind what came or went are the same.
void Pass::add_difference(Damage& damage, const Difference& difference) const {
  const auto& [entry, before, now, alike] = difference;
  uint32_t same = 0, same_behind = 0;
  const uint32_t both = std::min(before.quads, now.quads);
  if (alike && !new_pixels_) {
    const Vertex *then = quads_[1 - now_].at(before.first), *here = quads_[now_].at(now.first);
    while (same < both && same_quad(then + same * 4, here + same * 4)) same++;
    while (same_behind < both - same && same_quad(then + (before.quads - same_behind - 1) * 4, here + (now.quads - same_behind - 1) * 4)) same_behind++;
    if (before.quads == now.quads) {
      constexpr uint32_t LOOKS_AFTER = 128;
      for (uint32_t i = same; i < now.quads - same_behind; i++) {
        if (i % LOOKS_AFTER == 0 && damage.is_all()) return;  // a whole crowd moves
        if (same_quad(then + i * 4, here + i * 4)) continue;
        add_quads(damage, 1 - now_, before, i, i + 1);
        add_quads(damage, now_, now, i, i + 1);
      }
      return;
    }
  }
  add_quads(damage, 1 - now_, before, same, before.quads - same_behind);
  add_quads(damage, now_, now, same, now.quads - same_behind);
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
void Pass::add_shaded(Damage& damage, const Entry& entry, bool on_beat) const {
  const DrawList& list = *entry.list;
  const Material::Inside* material = list.material.inside();
  const Drawn drawn{list.first_quad, list.quads, entry.clip};
  const bool moves = on_beat && (list.moves || (material && material->recipe->moves));
  if (moves || list.shaded_anew) add_quads(damage, now_, drawn, 0, drawn.quads);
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
  size_t next = 0, copies = 0;
  for (size_t i = 0; i <= entries_.size(); i++) {
    for (; next < differences_.size() && differences_[next].entry == i; next++) add_difference(damage, differences_[next]);
    if (i == entries_.size()) return;
    if (entries_[i].list->role == DrawList::COVER) damage = at_first_;
    else if (entries_[i].copy) look_beneath(damage, entries_[i], copies++);
    else add_shaded(damage, entries_[i], on_beat);
  }
}

bool Pass::shows_scene() const {
  for (auto call = calls_.rbegin(); call != calls_.rend() && !call->covered; ++call) if (call->ends_scene) return true;
  return false;
}

void Pass::paint(Painter& painter, const Target& target, double time, Color ground, const std::vector<Rect>& parts, float fine) {
  painter.paint(target, sheet_, quads_[now_], calls_, clips_, time, ground, parts, shows_scene() ? fine : 1);
  painted_copies_.clear();
  for (const Call& call : calls_) if (call.copies_screen) painted_copies_.push_back({call.content, call.softness});
}

void Pass::look_who_reads_copies() {
  bool read = false;
  for (auto call = calls_.rbegin(); call != calls_.rend(); ++call) {
    if (call->copies_screen) call->read = std::exchange(read, false);
    else read |= call->features & Programs::GLASS || (call->material && call->material->recipe->reads_screen);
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
