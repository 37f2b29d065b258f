#include "game/look/larger_print.h"
#include <cmath>
#include <map>
#include <tuple>
#include "base/text.h"
#include "engine/controls/button.h"
#include "engine/controls/field.h"
#include "engine/controls/label.h"
#include "game/look/game_canvas.h"

namespace larger_print {
namespace {

constexpr double PRINT = 9.8;                          // points

// What its words cover of their parent, without the air above and below them. Thai has marks in it.
Rect words_of(const Label& label) {
  const bool thai = text::has_thai(label.text->shown());
  const float above = thai ? 0.95f : 0.7f, below = thai ? 0.35f : 0.2f;
  const TextBlockPtr block = label.block();
  if (block->lines.empty()) return {};
  const float high = float(label.text_size), free_y = label.size.y - block->extent.y;
  const float top = block->lines.front().baseline - above * high, foot = block->lines.back().baseline + below * high;
  const float y = label.align_down == Down::TOP ? 0 : label.align_down == Down::MIDDLE ? free_y / 2 : free_y;
  if (label.wrap) return {label.position + Vec2(0, y + top), {label.size.x, foot - top}};
  const float free_x = label.size.x - block->extent.x;
  const float x = label.align == Across::LEFT ? 0 : label.align == Across::CENTRE ? free_x / 2 : free_x;
  return {label.position + Vec2(x, y + top), {block->extent.x, foot - top}};
}

bool is_whole(const Label& label) {
  const TextBlockPtr block = label.block();
  return !block->cut && !cuts_words(*block) && block->extent.x <= label.size.x + 1;
}

bool has_room(const Label& label, const Rect& before) {
  if (!is_whole(label)) return false;
  const Rect now = words_of(label);
  const auto* around = dynamic_cast<const Control*>(label.parent());
  if (around && around->size.y > 0 && (now.y < 0 || now.bottom() > around->size.y)) return false;
  for (const auto& child : label.parent()->children()) {
    const auto* other = dynamic_cast<const Control*>(child.get());
    if (!other || other == &label || !other->visible) continue;
    const auto* words = dynamic_cast<const Label*>(other);
    const Rect taken = words ? words_of(*words) : other->rect();
    if (taken.meets(now) && !taken.meets(before)) return false;
  }
  return true;
}

template <class T, class Fits> void grow_to(T& words, int wanted, const Fits& fits) {
  const int from = words.text_size;
  for (int size = wanted; size > from; size--) {
    words.text_size = size;
    if (fits()) return;
  }
  words.text_size = from;
}

bool has_room(const Button& button) {
  constexpr float EDGES = 20;
  const bool beside = *button.icon && button.icon_side != Button::ABOVE;
  const float icon = beside ? float(button.icon_width) + float(button.icon_gap) : 0;
  return text_width(button.text, button.font(), button.text_size) + icon + EDGES <= button.size.x;
}

bool has_room(const TextField& field) { return field.kind() == "TextArea" || float(2 * field.text_size) <= field.size.y; }

}  // namespace

void grow(Item& page) {
  if (!page.in_tree() || !game_canvas::is_small(page.tree())) return;
  const float points = game_canvas::print(page.tree()) / game_canvas::unit(page.tree());  // in each pixel
  std::map<std::tuple<int, float, float, float>, std::vector<Label*>> alike;  // by size of print, box and place in a row
  page.each([&](Node& node) {
    auto* control = dynamic_cast<Control*>(&node);
    if (!control || !control->shown()) return;
    const int wanted = int(std::ceil(PRINT / (points * control->global().scale().y)));
    if (auto* button = dynamic_cast<Button*>(control)) {
      if (!button->text->empty()) grow_to(*button, wanted, [button] { return has_room(*button); });
    } else if (auto* field = dynamic_cast<TextField*>(control)) {
      grow_to(*field, wanted, [field] { return has_room(*field); });
    } else if (auto* label = dynamic_cast<Label*>(control); label && label->text_size < wanted && !label->text->empty() && is_whole(*label)) {
      alike[{label->text_size, label->size.x, label->size.y, label->position.x}].push_back(label);
      const Rect before = words_of(*label);
      grow_to(*label, wanted, [&] { return has_room(*label, before); });
    }
  });
  for (const auto& [from, labels] : alike) {
    int least = labels.front()->text_size;
    for (const Label* label : labels) least = std::min<int>(least, label->text_size);
    for (Label* label : labels) label->text_size = least;
  }
}

}  // namespace larger_print
