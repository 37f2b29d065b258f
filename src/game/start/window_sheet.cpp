#include "game/start/window_sheet.h"
#include "base/clocks.h"
#include "base/maths.h"
#include "base/pace.h"
#include "game/look/game_canvas.h"
#include "game/look/window_side.h"

namespace {

constexpr size_t MOST_FRAMES = 8;  // in which a whole appears: on a weak machine each of them takes long, however little is new in it

void note_parts(const Item& whole, std::vector<Handle<Item>>& parts) {
  for (const auto& child : whole.children()) {
    Item* part = child->as_item();
    if (!part || !part->visible) continue;
    if (dynamic_cast<WindowSide*>(part)) note_parts(*part, parts);
    else parts.emplace_back(*part);
  }
}

}  // namespace

Task appear_part_by_part(Node&, Item& whole) {
  std::vector<Handle<Item>> parts;
  note_parts(whole, parts);
  for (auto& part : parts) part->visible = false;
  co_await frame_drawn();  // to make them was enough for one frame
  Pace pace(std::max<size_t>(1, parts.size() / MOST_FRAMES));
  for (size_t next = 0; next < parts.size();) {
    const size_t last = std::min(parts.size(), next + pace.count());
    for (; next < last; next++) if (parts[next]) parts[next]->visible = true;
    const double before = clocks::running();
    co_await frame_drawn();
    pace.frame_took(clocks::running() - before);
  }
}

void WindowSheet::enter() {
  tree().resized.connect(*this, [this] { fit(); });
  fit();
}

Control& WindowSheet::corner(Vec2 where) {
  Control& corner = page_->add<Control>();
  corner.hold_point(where, {});
  corner.scale = Vec2(upright(), upright());
  corners_.push_back(&corner);
  return corner;
}

float WindowSheet::upright() const { return maths::clamp(page_->size.y / page_->size.x, 1.0f, UNITS.x / UNITS.y); }

void WindowSheet::fit() {
  float unit = game_canvas::unit(tree()) * game_canvas::SIZE.x / UNITS.x;
  page_->scale = {unit, unit};
  page_->size = tree().size() / unit;
  for (Control* corner : corners_) corner->scale = Vec2(upright(), upright());
  fitted();
}
