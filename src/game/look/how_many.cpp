#include "game/look/how_many.h"
#include <algorithm>
#include "base/text.h"
#include "engine/tree/tree.h"
#include "game/look/warm_glass.h"

HowMany::HowMany(Pages& game, Rect at, std::function<int64_t()> limit) : limit_(std::move(limit)) {
  constexpr float GAP = 6;
  constexpr int DIGITS = 4;
  place(at);
  const float side = std::min(at.height, at.width / 4), wide = at.width - 2 * (side + GAP);
  less = &named("CountLess", game.button(*this, "−", {0, 0, side, at.height}, {}, 23));
  more = &named("CountMore", game.button(*this, "+", {at.width - side, 0, side, at.height}, {}, 23));
  for (const auto& [button, by] : {std::pair(less, -1), std::pair(more, 1)}) {
    button->repeats = true;
    button->pressed.connect([this, by = by] { move_by(by); });
  }
  field = &named("Count", add<TextField>(Text(), DIGITS));
  field->place({side + GAP, 0, wide, at.height});
  field->text_size = int(at.height * 0.5f);
  field->align = Across::CENTRE;
  field->numbers = field->replaces = true;
  warm_glass::bright_field(*field, 12);
  field->set_text("1");
  field->edited.connect([this](const std::string&) { read(); });
  field->submitted.connect([this](const std::string&) { if (corrects) set(wanted_); });
  field->focus_changed.connect([this](bool writes) { if (corrects && !writes && shown()) set(wanted_); });
}

void HowMany::set(int64_t count) {
  field->set_text(std::to_string(std::clamp<int64_t>(count, 1, std::max<int64_t>(1, limit_()))));
  read();
}

std::function<int64_t()> HowMany::asked_for() {
  return [how = Handle<HowMany>(*this), last = std::make_shared<int64_t>(0)] {
    if (how) *last = how->count();
    return *last;
  };
}

void HowMany::move_by(int64_t by) {
  const int64_t size = !leaps ? 1 : tree().holds(HeldKey::SHIFT) ? 100 : tree().holds(HeldKey::CTRL) ? 10 : 1;
  set(wanted_ + by * size);
}

void HowMany::read() {
  const int64_t typed = text::to_whole(field->text());
  written_ = typed > 0;
  if (written_) wanted_ = typed;
  less->disabled = !written_ || wanted_ <= 1;
  more->disabled = !written_ || wanted_ >= limit_();
  changed.emit();
}
