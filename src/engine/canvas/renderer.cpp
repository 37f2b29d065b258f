#include "engine/canvas/renderer.h"
#include "base/clocks.h"
#include "base/frame.h"
#include "engine/canvas/beat.h"
#include "engine/canvas/canvas.h"
#include "engine/canvas/damage.h"
#include "engine/canvas/sharpness.h"
#include "engine/canvas/spare_memory.h"
#include "engine/canvas/surface_inside.h"
#include "engine/system/platform.h"

Surface::Inside::~Inside() {
  pool.texture = 0;  // belongs to the picture, which may be shown for longer
  if (GpuTexture::alive()) Painter::drop(pool);
}

namespace {

double worked_ms() { return clocks::worked() * 1000; }

DrawList::Role role_of(const Item& item) {
  if (dynamic_cast<const Surface*>(&item)) return DrawList::SURFACE;
  if (dynamic_cast<const ScreenCopy*>(&item)) return DrawList::SCREEN_COPY;
  if (dynamic_cast<const SceneEnd*>(&item)) return DrawList::SCENE_END;
  return dynamic_cast<const Cover*>(&item) ? DrawList::COVER : DrawList::PLAIN;
}

}  // namespace

struct Renderer::Inside {
  const bool begun = GpuTexture::begin();  // before anything is made
  Painter painter;
  Pass window;
  Painter::Pool kept, captured;    // kept: what the window shows, as long as little changes at a time
  bool kept_now = false;           // the last frame was drawn there
  int large = 0;                   // frames in a row in which much has changed
  Sharpness sharpness;
  float fine = 1;                  // of a scene that moves
  bool scene_shown = false;        // there was one in the last frame
  double drawn_at = 0;
  Damage damage;                   // since the last frame that was drawn
  double moment = 0;               // for materials that read the time: the last beat, also where a frame draws only some of them
  Costs costs;
  bool window_lost = true;         // it shows nothing that could stay
  bool owed = false;               // a frame was kept back, or drawn elsewhere
  Beat beat{15};
  bool on_beat = true;             // materials that read the time are drawn again in this frame
  std::vector<Surface*> surfaces;  // met on the way, to be drawn before what shows them
  struct Standing { float foot; uint32_t place; Item* item; };
  std::vector<Standing> standing;  // children that are drawn by height; those of an inner item lie behind its parent's

  // What reaches an item from above.
  Transform root_place;
  struct From { Transform place; Color tint; int z = 0, layer = 0; uint16_t clip = 0; };

  void walk(Pass& pass, Item& item, const From& from);
  void walk_children(Pass& pass, Item& item, const From& from, size_t own);
  void note(Item& item, const Transform& place, Color tint);
  void repaint(Item& item);
  void walk_by_height(Pass& pass, Item& item, const From& here);
  bool draw_surfaces(size_t from, Tracer::Care care);
  bool draw_surface(Surface& surface, Tracer::Care care);
  bool prepare(Pass& pass, Tree& tree, Vec2 pixels, Tracer::Care care, bool wanted);
  bool compares() const;
  void paint_window(Vec2 size, Vec2 window_pixels);
  void free_textures();
  void look_after_atlas();
};

// ---- the way through the tree ----

void Renderer::Inside::repaint(Item& item) {
  item.needs_redraw_ = false;
  DrawList& list = *item.list_;
  list.clear();
  Canvas canvas(list, item.bounds().size());
  item.paint(canvas);
  list.changed = true;
  item.tree().count_redraw();
}

// Compares the item with the frame before, and keeps how it is now.
void Renderer::Inside::note(Item& item, const Transform& place, Color tint) {
  DrawList& list = *item.list_;
  if (item.own_tint != WHITE) tint = tint * item.own_tint;
  const uint64_t material = item.material ? item.material.inside()->changed : 0;
  list.shaded_anew |= std::exchange(list.material_seen, material) != material || !(item.material == list.material);
  list.moved = list.built && place != list.place;
  list.still = list.moved || list.changed ? 0 : list.still + 1;
  list.changed |= list.moved || list.unsettled || (list.rough && list.still >= DrawList::REST) || tint != list.tint || item.blend != list.blend || list.shaded_anew;
  list.place = place;
  list.tint = tint;
  list.blend = item.blend;
  if (!(item.material == list.material)) list.material = item.material;
}

void Renderer::Inside::walk(Pass& pass, Item& item, const From& above) {
  if (!item.visible || item.gone()) return;
  From here = above;
  if (item.tint != WHITE) here.tint = above.tint * item.tint;
  if (here.tint.a <= 0) return;
  int layer = item.layer_number();
  if (layer) here.layer = layer, here.z = 0, here.clip = 0;
  here.place = (layer ? root_place : above.place) * item.local();
  here.z = item.z_absolute ? item.z : here.z + item.z;

  if (!item.list_) {
    item.list_ = std::make_shared<DrawList>();
    item.list_->role = role_of(item);
  }
  DrawList& list = *item.list_;
  if (list.role == DrawList::SURFACE) return surfaces.push_back(static_cast<Surface*>(&item));
  if (item.needs_redraw_) repaint(item);
  size_t own = pass.mark();
  if (!list.commands.empty() || list.role != DrawList::PLAIN) {
    note(item, here.place, here.tint);
    pass.add({&list, list.role == DrawList::SCREEN_COPY ? static_cast<ScreenCopy*>(&item) : nullptr, here.z, uint16_t(here.layer), here.clip});
  }
  if (!item.children().empty()) walk_children(pass, item, here, own);
}

void Renderer::Inside::walk_children(Pass& pass, Item& item, const From& above, size_t own) {
  const auto& children = item.children();
  From here = above;
  if (item.clips) {
    here.clip = pass.add_clip(above.clip, above.place, item.bounds(), item.clip_radius, item.clip_fade);
    if (pass.clip(here.clip).box.empty()) return;
  }
  if (item.sort_children) return walk_by_height(pass, item, here);
  for (size_t i = 0; i < children.size(); i++) {
    Item* child = children[i] ? children[i]->as_item() : nullptr;
    if (!child) continue;
    size_t from = pass.mark();
    walk(pass, *child, here);
    if (!child->behind_parent) continue;
    pass.put_before(own, from);
    own += pass.mark() - from;
  }
}

void Renderer::Inside::walk_by_height(Pass& pass, Item& item, const From& here) {
  const size_t first = standing.size();
  for (const auto& child : item.children()) if (Item* one = child ? child->as_item() : nullptr) standing.push_back({one->position.y, uint32_t(standing.size()), one});
  std::sort(standing.begin() + std::ptrdiff_t(first), standing.end(), [](const Standing& a, const Standing& b) { return a.foot != b.foot ? a.foot < b.foot : a.place < b.place; });
  for (size_t i = first, end = standing.size(); i < end; i++) walk(pass, *standing[i].item, here);
  standing.resize(first);
}

// ---- surfaces ----

// Those met since there were `from`; they may hold others.
bool Renderer::Inside::draw_surfaces(size_t from, Tracer::Care care) {
  bool any = false;
  for (size_t i = from, end = surfaces.size(); i < end; i++) any |= draw_surface(*surfaces[i], care);
  surfaces.resize(from);
  return any;
}

bool Renderer::Inside::draw_surface(Surface& surface, Tracer::Care care) {
  Surface::Inside& inside = *surface.inside_;
  bool next_will_do = inside.refresh == Surface::ALWAYS && inside.readers.empty();  // who reads it wants all pictures now
  care = care == Tracer::QUICK && next_will_do ? Tracer::QUICK : Tracer::WHOLE;
  bool fresh = inside.pool.size != surface.size;
  if (fresh) {
    painter.make(inside.pool, surface.size);
    inside.source->live->hold(inside.pool.texture);
  }
  bool drawn = false;
  if (fresh || inside.asked || inside.refresh == Surface::ALWAYS) {
    inside.pass.begin();
    if (surface.needs_redraw_) repaint(surface);
    const size_t met = surfaces.size();
    walk_children(inside.pass, surface, {{}, WHITE}, 0);
    bool others = draw_surfaces(met, care);  // those within it
    inside.pass.end();
    bool changed = inside.pass.build(painter.atlas, care);
    if (changed) inside.pass.send(painter);
    drawn = fresh || changed || others || inside.asked || (on_beat && inside.pass.moves());
    if (drawn) {
      painter.send_shapes();
      inside.pass.paint(painter, {inside.pool.frame, surface.size, true, 1}, frame::time(), {0, 0, 0, 0});
    }
    inside.asked = false;
  }
  for (auto& reader : std::exchange(inside.readers, {})) reader.resolve(Painter::read(inside.pool.frame, surface.size));
  return drawn;
}

// ---- frames ----

// True when there is something to draw; in any case when a frame is wanted.
bool Renderer::Inside::prepare(Pass& pass, Tree& tree, Vec2 pixels, Tracer::Care care, bool wanted) {
  const double began = worked_ms(), waited = painter.atlas.waited_ms();
  free_textures();
  look_after_atlas();
  Vec2 scale = pixels / tree.size();
  surfaces.clear();
  pass.begin();
  root_place = Transform::of({}, 0, scale);
  walk(pass, tree.root(), {root_place, WHITE});
  bool drawn_apart = draw_surfaces(0, care);
  pass.end();
  if (drawn_apart) painter.forget_copies();
  const bool asked = wanted || pass.asks() || drawn_apart || (on_beat && pass.moves());
  damage.begin(pixels, !painter.window_blends(), fine < 1 ? 1 + 2 / fine : 0);
  const bool compared = compares(), changed = asked && pass.build(painter.atlas, care, compared ? &damage : nullptr);
  if (asked && compared) pass.add_damage(damage, on_beat);
  else if (asked) damage.add_all();
  if (on_beat) moment = frame::time();
  if (drawn_apart) damage.add_all();
  costs.sending_ms = painter.atlas.waited_ms() - waited;
  costs.own_ms = worked_ms() - began - costs.sending_ms;
  if (changed) pass.send(painter);
  painter.send_shapes();
  costs.repeated = !changed;
  return asked;
}

void Renderer::Inside::free_textures() {
  auto& ids = GpuTexture::let_go();
  if (!ids.empty()) glDeleteTextures(GLsizei(ids.size()), ids.data());
  ids.clear();
}

void Renderer::Inside::look_after_atlas() {
  const spare_memory::Wishes& wishes = spare_memory::wishes();
  if ((!wishes.give_back && !wishes.set_aside) || pictures::being_freed()) return;  // both at once would take twice the memory
  const int layers = painter.atlas.layers_for(wishes);
  if (layers != painter.atlas.layers() && !platform::has_memory_for_texture(size_t(layers) * Atlas::LAYER)) return;
  painter.atlas.have_layers(layers);
  platform::texture_is_made();
  spare_memory::fulfilled();
}

Renderer::Renderer() : inside_(std::make_unique<Inside>()) {}

Renderer::~Renderer() {
  Painter::drop(inside_->kept);
  Painter::drop(inside_->captured);
  inside_.reset();
  GpuTexture::end();
}

void Renderer::warm_up() { inside_->painter.warm_up(); }
void Renderer::forget_window() {
  inside_->window_lost = true;
  inside_->kept_now = false;
}

void Renderer::draw(Tree& tree, Vec2 window_pixels) {
  Inside& in = *inside_;
  in.painter.prepare_next();
  in.on_beat = in.beat.due();
  const bool news = in.prepare(in.window, tree, tree.size(), Tracer::QUICK, in.owed || in.window_lost);
  in.costs.draw_calls = int(in.window.calls().size());
  in.costs.vertices = int(in.window.quads() * 4);
  in.costs.missing = in.window.missing();
  const bool too_early = tree.shows_whole() && in.costs.missing > 0 && !in.window_lost;
  in.owed |= too_early || (news && in.damage.any()) || in.window_lost;  // what was drawn anew may look as it did
  in.costs.resting = too_early || !in.owed;
  if (in.costs.resting) {
    in.large = std::min(in.large, 2);
    return;
  }
  in.window_lost = in.owed = false;
  in.paint_window(tree.size(), window_pixels);
}

// Where much moves in every frame, as in a large fight, nobody looks each time for what has stayed: only in two frames of ten, as it takes
// two to compare.
bool Renderer::Inside::compares() const { return large < 10 || large % 10 < 2; }

// Where little has changed only that is drawn, onto a picture that is kept: a window loses what it had with each frame. Its top row is
// the first one, as in the memory of windows, unless it is drawn there instead of copied.
void Renderer::Inside::paint_window(Vec2 size, Vec2 window_pixels) {
  const double now = clocks::running(), took = now - std::exchange(drawn_at, now);
  const float before = fine;
  const bool shows_scene = window.shows_scene(), came_back = shows_scene && !scene_shown;  // what was copied of it since has all pixels
  scene_shown = shows_scene;
  if (shows_scene) fine = sharpness.after(took);
  if (fine != before || (fine < 1 && came_back)) damage.add_all(), painter.forget_copies();
  constexpr double LITTLE = 0.5;                 // of the picture: with more, its parts cost what all of it does
  static const std::vector<Rect> all;
  constexpr int SEVERAL = 3;                     // frames: else the one after a large one would have to be drawn whole, too
  const bool little = damage.share() < LITTLE;
  large = little ? 0 : large + 1;
  const bool keeps = little || (kept_now && large < SEVERAL) || size != window_pixels || painter.window_blends() || (fine < 1 && shows_scene);  // upside down it would round in another way
  const bool goes_on = little && kept_now && kept.size == size;
  costs.drawn = goes_on ? damage.share() : 1;
  costs.fine = shows_scene ? fine : 1;
  if (keeps) painter.make(kept, size, true);
  window.paint(painter, {keeps ? kept.frame : 0, size, keeps && !painter.window_blends(), 1}, moment, BLACK, goes_on ? damage.parts() : all, fine);
  if (keeps) painter.stretch(kept, window_pixels);
  kept_now = keeps;
  damage.clear();
}

Image Renderer::capture(Tree& tree, Vec2 pixels) {
  Inside& in = *inside_;
  in.on_beat = true;
  in.prepare(in.window, tree, pixels, Tracer::WHOLE, true);
  in.prepare(in.window, tree, pixels, Tracer::BEST, true);
  in.owed = true;
  in.kept_now = in.scene_shown = false;
  in.painter.make(in.captured, pixels);
  in.window.paint(in.painter, {in.captured.frame, pixels, true, pixels.y / tree.size().y}, in.moment, BLACK);
  return Painter::read(in.captured.frame, pixels);
}

size_t Renderer::texture_bytes() const { return size_t(inside_->painter.atlas.layers()) * Atlas::LAYER; }
const Renderer::Costs& Renderer::costs() const { return inside_->costs; }
