#include "engine/canvas/pass.h"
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

ScreenSoftness softness_of(const Pass::Entry& entry) { return {entry.copy->blur * entry.list->place.scale().x, entry.copy->saturation, entry.copy->wash}; }

}  // namespace

void Pass::begin() {
  std::swap(entries_, before_);
  std::swap(clips_, clips_before_);
  entries_.clear();
  clips_.assign(1, CutOff{});
  hidden_before_ = std::exchange(hidden_, 0);
  mixed_order_ = changed_ = changed_unseen_ = moves_ = false;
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
  bool same = !other_order_, moves = false;
  for (const Entry& entry : entries_) {
    const Material::Inside* material = entry.list->material.inside();
    same = same && !entry.list->changed;
    moves = moves || entry.list->moves || (material && material->recipe->moves);
    if (!entry.copy) continue;
    if (entry.copy->covered) moves = false;  // a page lies over it
    const size_t place = contents_.size();
    const uint64_t before = same && place < contents_before_.size() ? contents_before_[place] : 0;
    contents_.push_back(moves ? 0 : before ? before : ++last_content);
  }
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
  size_t copies = 0;
  calls_.clear();
  tracer_.begin_frame(atlas, care);
  for (const Entry& entry : entries_) {
    DrawList& list = *entry.list;
    if (entry.copy) {
      Call& call = calls_.emplace_back();
      call.copies_screen = true;
      call.covered = entry.copy->covered;
      call.content = contents_[copies++];
      call.softness = softness_of(entry);
      list.changed = false;
      continue;
    }
    uint32_t first = uint32_t(quads.size()), first_run = uint32_t(runs.size());
    if (!list.changed && !again && list.built == before) {
      if (list.quads) std::memcpy(quads.add(list.quads), old.at(list.first_quad), list.quads * 4 * sizeof(Vertex));
      runs.insert(runs.end(), old_runs.begin() + list.first_run, old_runs.begin() + list.first_run + list.runs);
    } else {
      tracer_.trace(list, quads, runs);
      list.quads = uint32_t(quads.size()) - first;
      list.runs = uint32_t(runs.size()) - first_run;
    }
    for (uint32_t i = first_run; i < runs.size(); i++) add_call(runs[i], first, entry);
    list.first_quad = first;
    list.first_run = first_run;
    list.built = built_;
    list.changed = false;
  }
  look_who_reads_copies();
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
    if (!last.copies_screen && run.joins(last.texture, last.features) && last.clip == entry.clip && last.material == material && last.first + last.quads == first_quad + run.first) {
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
