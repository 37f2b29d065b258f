#include "engine/canvas/draw_list.h"
#include <cstring>
#include "base/frame.h"
#include "engine/canvas/material_inside.h"
#include "engine/canvas/picture_source.h"
#include "engine/canvas/shapes.h"

namespace shapes {

Slots& slots() {
  static Slots* all = new Slots;  // never taken apart: lists may outlive everything else
  return *all;
}

uint32_t take(const Shape& shape) {
  Slots& all = slots();
  if (all.free.empty()) {
    uint32_t first = uint32_t(all.shapes.size());
    all.shapes.resize(first + SHAPES_IN_ROW);
    all.written.resize(all.shapes.size());
    for (uint32_t i = SHAPES_IN_ROW; i-- > 0;) all.free.push_back(first + i);
  }
  uint32_t slot = all.free.back();
  all.free.pop_back();
  if (all.written[slot] && std::memcmp(&all.shapes[slot], &shape, sizeof shape) == 0) return slot;
  all.shapes[slot] = shape;
  all.written[slot] = ++all.changes;
  all.changed_from = std::min(all.changed_from, slot);
  all.changed_to = std::max(all.changed_to, slot + 1);
  return slot;
}

void give_back(uint32_t slot) { slots().free.push_back(slot); }

}  // namespace shapes

bool DrawList::goes_on() const {
  const Material::Inside* inside = material.inside();
  return moves || (inside && inside->recipe->moves);
}

void DrawList::clear() {
  for (size_t i = slots.size(); i-- > 0;) shapes::give_back(slots[i]);  // whoever draws the same again gets the same ones in the same order
  slots.clear();
  moves = reach_known = false;
  for (const Command& command : commands) if (command.picture && --command.picture->shown == 0) command.picture->seen = frame::time();
  commands.clear();
  sources.clear();
  points.clear();
  uvs.clear();
  colors.clear();
  corners.clear();
  glyphs.clear();
  cuts.clear();
  edges.clear();
}
