#include "game/look/quantity_input.h"
#include <algorithm>
#include "base/text.h"
#include "engine/tree/tree.h"
#include "game/look/warm_glass.h"

QuantityInput::QuantityInput(Pages& game, Rect at, std::function<int64_t()> limit, int digits) : limit_(std::move(limit)) {
  constexpr float STEP = 46, GAP = 8;
  place(at);
  const float step = std::min(STEP, at.width / 4);
  field = &named("QuantityInput", add<TextField>(Text(), digits));
  field->place({step + GAP, 0, at.width - 2 * (step + GAP), at.height});
  field->text_size = int(at.height / 2) + 1;
  field->align = Across::CENTRE;
  field->numbers = field->replaces = true;
  warm_glass::bright_field(*field, 12);
  field->set_text("1");
  field->edited.connect([this](const std::string&) { read(); });
  field->submitted.connect([this](const std::string&) {
    if (corrects) set(wanted_);
    if (next) next->take_focus();
  });
  field->focus_changed.connect([this](bool writes) { if (corrects && !writes && shown()) set(wanted_); });

  // These change nothing that a server knows, so they are no actions.
  less_ = &named("QuantityLess", game.button(*this, "−", {0, 0, step, at.height}, {}, 23));
  more_ = &named("QuantityMore", game.button(*this, "+", {at.width - step, 0, step, at.height}, {}, 23));
  for (const auto& [button, by] : {std::pair(less_, -1), std::pair(more_, 1)}) {
    button->repeats = true;
    button->focusable = false;                      // the keyboard stays with the page's golden button
    button->pressed.connect([this, by = by] { move_by(by); });
  }
}

int64_t QuantityInput::count() const {
  const int64_t written = text::to_whole(field->text());
  return written >= 1 && written <= limit_() ? written : 0;
}

void QuantityInput::set(int64_t count) {
  field->set_text(std::to_string(std::clamp<int64_t>(count, 1, std::max<int64_t>(1, limit_()))));
  field->set_caret(field->text().size());
  read();
}

std::function<int64_t()> QuantityInput::asked_for() {
  return [how = Handle<QuantityInput>(*this), last = std::make_shared<int64_t>(0)] {
    if (how) *last = how->count();
    return *last;
  };
}

void QuantityInput::move_by(int64_t by) {
  const int64_t size = !leaps ? 1 : tree().holds(HeldKey::SHIFT) ? 100 : tree().holds(HeldKey::CTRL) ? 10 : 1;
  set(text::typed_whole(field->text()) + by * size);
}

void QuantityInput::read() {
  const int64_t limit = limit_();
  if (holds) {
    std::string digits = field->text();
    std::erase_if(digits, [](char c) { return c < '0' || c > '9'; });
    if (!digits.empty()) digits = std::to_string(std::min(text::to_whole(digits), limit));  // "007" is 7
    if (digits != field->text()) field->set_text(digits);
  }
  const int64_t written = text::to_whole(field->text());
  if (written > 0 || holds || (corrects && text::is_whole(field->text()))) wanted_ = written;
  less_->disabled = written <= 1;
  more_->disabled = written >= limit;
  changed.emit();
}

QuantityInput& quantity_input::build(Pages& game, Node& parent, Vec2 at, int64_t limit, std::function<void(int64_t)> changed) {
  QuantityInput& how = parent.add<QuantityInput>(game, Rect{at, {314, 42}}, [limit] { return limit; }, 10);
  // The table would take it for the hero of that name.
  Button& most = named("QuantityMax", game.button(parent, both("Max", "สูงสุด"), {at + Vec2(324, 0), {106, 42}}, {}, 18));
  most.focusable = false;
  most.pressed.connect([&how, limit] { how.set(limit); });
  how.changed.connect([&how, changed = std::move(changed)] { changed(how.count()); });
  how.set(1);
  return how;
}
