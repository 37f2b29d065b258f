#include "engine/controls/boxes.h"
#include "engine/canvas/canvas.h"

namespace {

// The children that take part: visible controls, in order.
template <class F> void each_child(const Control& box, F&& f) {
  for (const auto& node : box.children()) if (Control* c = node->as_control(); c && c->visible && !c->gone()) f(*c);
}

// A row or column is the same thing along another line: `along` and `across` pick the two sides of a size.
using Side = float Vec2::*;

// Texts in a column are wrapped at its width, so they know it before they say how high they are.
Vec2 child_size(const Control& box, Control& child, Side along) {
  float width = std::max(box.size.x, box.least->x);
  if (along == &Vec2::y && width > 0) child.size.x = width;
  return child.minimum();
}

Vec2 line_size(const Control& box, float gap, Side along, Side across) {
  Vec2 all;
  int count = 0;
  each_child(box, [&](Control& c) {
    Vec2 size = child_size(box, c, along);
    all.*along += size.*along + (count++ ? gap : 0);
    all.*across = std::max(all.*across, size.*across);
  });
  return all;
}

void lay_line(Control& box, float gap, bool centred, Side along, Side across) {
  int growing = 0;
  each_child(box, [&](Control& c) { growing += c.expands; });
  float spare = std::max(0.0f, box.size.*along - line_size(box, gap, along, across).*along);
  float at = centred && !growing ? spare / 2 : 0;
  each_child(box, [&](Control& c) {
    c.position = {};
    c.position.*along = at;
    c.size = child_size(box, c, along);
    c.size.*across = box.size.*across;
    if (c.expands) c.size.*along += spare / float(growing);
    at += c.size.*along + gap;
  });
}

}  // namespace

Vec2 Row::content_size() const { return line_size(*this, gap, &Vec2::x, &Vec2::y); }
void Row::lay_out_children() { lay_line(*this, gap, centred, &Vec2::x, &Vec2::y); }
Vec2 Column::content_size() const { return line_size(*this, gap, &Vec2::y, &Vec2::x); }
void Column::lay_out_children() { lay_line(*this, gap, centred, &Vec2::y, &Vec2::x); }

namespace {

struct Cells { std::vector<float> widths, heights; };

Cells cells_of(const Grid& grid) {
  Cells cells;
  cells.widths.resize(size_t(grid.columns));
  size_t place = 0;
  each_child(grid, [&](Control& c) {
    size_t column = place % size_t(grid.columns), row = place++ / size_t(grid.columns);
    if (row >= cells.heights.size()) cells.heights.push_back(0);
    Vec2 size = c.minimum();
    cells.widths[column] = std::max(cells.widths[column], size.x);
    cells.heights[row] = std::max(cells.heights[row], size.y);
  });
  return cells;
}

float sum(const std::vector<float>& sizes, float gap) {
  float all = 0;
  for (size_t i = 0; i < sizes.size(); i++) all += sizes[i] + (i ? gap : 0);
  return all;
}

}  // namespace

Vec2 Grid::content_size() const {
  Cells cells = cells_of(*this);
  return {sum(cells.widths, gap_across), sum(cells.heights, gap_down)};
}

void Grid::lay_out_children() {
  Cells cells = cells_of(*this);
  size_t place = 0;
  Vec2 at;
  each_child(*this, [&](Control& c) {
    size_t column = place % size_t(columns), row = place++ / size_t(columns);
    if (column == 0) at = {0, row ? at.y + cells.heights[row - 1] + gap_down : 0};
    c.place({at, Vec2(cells.widths[column], cells.heights[row])});
    at.x += cells.widths[column] + gap_across;
  });
}

Vec2 Centre::content_size() const {
  Vec2 all;
  each_child(*this, [&](Control& c) { Vec2 s = c.minimum(); all = {std::max(all.x, s.x), std::max(all.y, s.y)}; });
  return all;
}
void Centre::lay_out_children() {
  each_child(*this, [&](Control& c) {
    c.size = c.minimum();
    c.position = (size - c.size) / 2;
  });
}

Vec2 Padding::content_size() const {
  Vec2 all;
  float width = std::max(size.x, least->x) - sides.left - sides.right;
  each_child(*this, [&](Control& c) {
    if (width > 0) c.size.x = width;
    Vec2 s = c.minimum();
    all = {std::max(all.x, s.x), std::max(all.y, s.y)};
  });
  return all + Vec2(sides.left + sides.right, sides.top + sides.bottom);
}
void Padding::lay_out_children() {
  each_child(*this, [&](Control& c) { c.place({Vec2(sides.left, sides.top), size - Vec2(sides.left + sides.right, sides.top + sides.bottom)}); });
}

void Separator::draw(Canvas& canvas) { canvas.rect({0, size.y / 2 - 0.5f, size.x, 1}, themed_color("line", Color(0.5, 0.5, 0.5, 0.4))); }
