#include "engine/canvas/pass.h"
#include "base/clocks.h"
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
  changes_.forget();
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
    moves_ |= entry.list->goes_on();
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
    copy = std::find_if(copy, calls_.end(), [](const Call& call) { return call.copies_screen(); });
    if (copy == calls_.end() || (copy++)->softness != softness_of(now)) return i;
  }
  return both;
}

bool Pass::same_order() const {
  if (entries_ != before_ || clips_ != clips_before_) return false;
  size_t copies = 0;
  for (const Entry& entry : entries_) {
    if (!entry.copy) continue;
    while (copies < calls_.size() && !calls_[copies].copies_screen()) copies++;
    if (copies == calls_.size() || calls_[copies++].softness != softness_of(entry)) return false;
  }
  return true;
}

void Pass::sort_entries() {
  for (size_t i = 0; i < entries_.size(); i++) entries_[i].place = uint32_t(i);
  std::sort(entries_.begin(), entries_.end(), [](const Entry& a, const Entry& b) { return later(a, b) || (!later(b, a) && a.place < b.place); });
}

bool Pass::build(Atlas& atlas, Tracer::Care care, const Damage* squares) {
  const bool compared = std::exchange(compares_, squares != nullptr), anew = squares && !(compared && changes_.has_squares(*squares));
  if (atlas_round_ == atlas.round() && !other_order_ && !changed_ && !changed_unseen_ && !anew) return false;
  atlas.begin_frame();
  trace_all(atlas, care, squares, anew);
  // The atlas was full on the way and started anew: what was traced before that points to nowhere.
  if (atlas_round_ != atlas.round()) trace_all(atlas, care, squares, true);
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
    same = same && i < in_order && !entry.list->changed;
    moves = moves || entry.list->goes_on();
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

// What has not changed is taken from the last frame, unless the atlas has put everything elsewhere.
void Pass::trace_all(Atlas& atlas, Tracer::Care care, const Damage* squares, bool anew) {
  const bool again = std::exchange(atlas_round_, atlas.round()) != atlas.round();
  const uint64_t before = std::exchange(built_, ++last_built);
  now_ = 1 - now_;
  quads_[now_].clear();
  runs_[now_].clear();
  number_copies();
  other_order_ = false;
  calls_.clear();
  if (squares) changes_.begin({&quads_[1 - now_], &quads_[now_], &runs_[now_]}, clips_, *squares, anew || again);
  tracer_.begin_frame(atlas, care);
  uint32_t copies = 0;
  for (const Entry& entry : entries_) {
    DrawList& list = *entry.list;
    if (list.role == DrawList::PLAIN) add_drawing(entry, !again && list.built == before, atlas);
    else add_mark(entry, entry.copy ? copies++ : 0);
    list.changed = list.shaded_anew = false;
  }
  if (squares) changes_.end();
  sent_seen_ = atlas.sent();
  look_who_reads_copies();
}

// Known: it was drawn in the last frame, too.
void Pass::add_drawing(const Entry& entry, bool known, const Atlas& atlas) {
  DrawList& list = *entry.list;
  const uint32_t first = uint32_t(quads_[now_].size()), first_run = uint32_t(runs_[now_].size());
  const bool same_pictures = trace(list, known, atlas);
  list.first_quad = first;
  list.first_run = first_run;
  for (uint32_t i = first_run; i < runs_[now_].size(); i++) add_call(runs_[now_][i], first, entry);
  if (compares_) changes_.compare(list, entry.clip, known, same_pictures);
  list.built = built_;
}

// True when its quads, changed or not, show parts of the same pictures as before.
bool Pass::trace(DrawList& list, bool known, const Atlas& atlas) {
  Quads& quads = quads_[now_];
  std::vector<Tracer::Run>& runs = runs_[now_];
  const auto old = runs_[1 - now_].begin() + (known ? list.first_run : 0), old_end = old + (known ? list.runs : 0);
  if (known && !list.changed) {
    if (list.quads) std::memcpy(quads.add(list.quads), quads_[1 - now_].at(list.first_quad), list.quads * 4 * sizeof(Vertex));
    runs.insert(runs.end(), old, old_end);
    return true;
  }
  const size_t first = quads.size(), first_run = runs.size();
  tracer_.trace(list, quads, runs);
  list.quads = uint32_t(quads.size() - first);
  list.runs = uint32_t(runs.size() - first_run);
  const auto same_texture = [](const Tracer::Run& before, const Tracer::Run& now) { return before.texture == now.texture && before.first == now.first; };
  return known && atlas.sent() == sent_seen_ && std::equal(runs.begin() + std::ptrdiff_t(first_run), runs.end(), old, old_end, same_texture);
}

// What draws nothing: a copy of the screen, the end of a scene, a cover. `place`: among the copies.
void Pass::add_mark(const Entry& entry, uint32_t place) {
  Call& call = calls_.emplace_back();
  call.role = entry.list->role;
  if (entry.copy) {
    call.place = place;
    call.covered = entry.copy->covered;
    call.content = contents_[place];
    call.softness = softness_of(entry);
    call.through = entry.copy->through.inside();
  }
  if (compares_) changes_.open_floor(call);
}

bool Pass::shows_scene() const {
  for (auto call = calls_.rbegin(); call != calls_.rend() && !call->covered && call->role != DrawList::COVER; ++call) if (call->role == DrawList::SCENE_END) return true;
  return false;
}

void Pass::paint(Painter& painter, const Target& target, double time, Color ground, const std::vector<Rect>& parts, float fine) {
  painter.paint(target, {sheet_, quads_[now_], calls_, clips_}, time, ground, parts, shows_scene() ? fine : 1);
  changes_.painted(calls_);
}

void Pass::look_who_reads_copies() {
  bool read = false, seen = true;
  for (auto call = calls_.rbegin(); call != calls_.rend(); ++call) {
    seen &= call->role != DrawList::COVER;
    if (call->copies_screen()) {
      call->read = std::exchange(read, false);
      seen |= call->read;                        // what is covered shines through glass all the same
    } else if (seen) {
      read |= call->features & Programs::GLASS || (call->material && call->material->recipe->reads_screen);
    }
  }
}

void Pass::add_call(const Tracer::Run& run, uint32_t first_quad, const Entry& entry) {
  if (!run.quads) return;
  const Material::Inside* material = entry.list->material.inside();
  if (!calls_.empty()) {
    Call& last = calls_.back();
    if (last.role == DrawList::PLAIN && run.joins(last.texture, last.features) && last.clip == entry.clip && last.material == material && last.first + last.quads == first_quad + run.first) {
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
