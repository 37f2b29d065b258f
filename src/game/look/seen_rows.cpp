#include "game/look/seen_rows.h"
#include <algorithm>
#include "engine/controls/field.h"
#include "engine/tree/tree.h"
#include "game/look/larger_print.h"

void SeenRows::show(int count, Height height, Fill fill) {
  height_ = std::move(height);
  fill_ = std::move(fill);
  tops_.assign(1, 0);
  tops_.reserve(size_t(count) + 1);
  for (int i = 0; i < count; i++) tops_.push_back(tops_.back() + height_(i));
  let_go([](const Row&) { return true; });
  content().size = {size.x, tops_.back()};
  set_offset(offset());  // no further than what there is now
  build_seen();
}

void SeenRows::renew(int which) {
  if (which < 0 || which >= count()) return;
  size_t next = size_t(which) + 1;
  float grown = height_(which) - (tops_[next] - tops_[next - 1]);
  bool above = tops_[next] <= offset().y;
  let_go([which](const Row& row) { return row.which == which; });
  if (grown != 0) {
    for (size_t i = next; i < tops_.size(); i++) tops_[i] += grown;
    for (const Row& row : rows_) if (row.control) row.control->position.y = tops_[size_t(row.which)];
    content().size.y = tops_.back();
    if (above) set_offset(offset() + Vec2(0, grown));
  }
  build_seen();
}

void SeenRows::go_to(int which) {
  if (which < 0 || which >= count()) return;
  float top = tops_[size_t(which)], foot = tops_[size_t(which) + 1];
  set_offset({0, std::min(std::max(offset().y, foot - size.y), top)});
  build_seen();
}

Control* SeenRows::row(int which) const {
  auto found = std::find_if(rows_.begin(), rows_.end(), [which](const Row& row) { return row.which == which; });
  return found == rows_.end() ? nullptr : found->control.get();
}

// Every frame has a layout, after whatever has scrolled and before anything is drawn: so no row is ever seen to be missing.
void SeenRows::lay_out_children() {
  Scroll::lay_out_children();
  build_seen();
}

void SeenRows::build_seen() {
  if (width_beside_bar() != built_width_) let_go([](const Row&) { return true; });
  built_width_ = width_beside_bar();
  // The first row that ends below the upper edge, and the first that begins below the lower one.
  auto begin = tops_.begin(), end = tops_.end();
  int first = std::max(int(std::upper_bound(begin, end, offset().y) - begin) - 1, 0);
  int last = std::min(int(std::lower_bound(begin, end, offset().y + size.y) - begin), count());
  auto unseen = [&](const Row& row) { return (row.which < first || row.which >= last) && !in_use(*row.control); };
  let_go(std::ref(unseen));  // a copy would ask for memory in every frame
  for (int which = first; which < last; which++) {
    if (row(which)) continue;
    Control& made = named("Row" + std::to_string(which), content().add<Control>());
    made.place({0, tops_[size_t(which)], built_width_, tops_[size_t(which) + 1] - tops_[size_t(which)]});
    rows_.push_back({which, made});
    fill_(made, which);
    larger_print::grow(made);
  }
}

void SeenRows::let_go(const std::function<bool(const Row&)>& goes) {
  std::erase_if(rows_, [&](const Row& row) {
    if (row.control && !goes(row)) return false;
    if (row.control) row.control->remove();
    return true;
  });
}

// The row in which the player writes, or from which something is being dragged, waits until that is over.
bool SeenRows::in_use(const Control& row) const {
  if (!in_tree()) return false;
  const auto* writing = dynamic_cast<const TextField*>(tree().focus());
  return !tree().dragged().is_none() || (writing && writing->is_below(row));
}
