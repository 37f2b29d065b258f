#include "game/look/settings_stepper.h"
#include "base/maths.h"
#include "game/look/thai_wrap.h"

namespace {
constexpr float ARROW_WIDTH = 56, CHEVRON = 16;
}  // namespace

SettingsStepper::SettingsStepper(Pages& game, std::vector<Text> choices, int selected) : game_(game), choices_(std::move(choices)), selected_(selected) {}

void SettingsStepper::enter() {
  game_.panel(*this, {0, 0, size.x, size.y}, Pages::GLASS_CLEAR);
  caption_ = &named("Value", game_.label(*this, Text(), {ARROW_WIDTH + 8, 0, size.x - 2 * ARROW_WIDTH - 16, size.y}).aligned(Across::CENTRE));
  for (int direction : {-1, 1}) {
    Text tip = direction < 0 ? Text("Previous") : Text("Next");
    auto step = [self = Handle<SettingsStepper>(*this), direction] { if (self) self->step_by(direction); };
    Button& arrow = named(tip.words(), game_.button(*this, Text(), {direction < 0 ? 0 : size.x - ARROW_WIDTH, 0, ARROW_WIDTH, size.y}, step));
    arrow.titled(tip);
    PictureArea& chevron = game_.picture(arrow, "assets/ui/imagegen_v0769/chevron_down.png", {(ARROW_WIDTH - CHEVRON) / 2, (size.y - CHEVRON) / 2, CHEVRON, CHEVRON}, true);
    chevron.pivot = {CHEVRON / 2, CHEVRON / 2};
    chevron.rotation = -direction * maths::PI / 2;
    arrow.on_input([this](const InputEvent& event) {
      if (event.kind != InputEvent::KEY_DOWN || (event.key != Key::LEFT && event.key != Key::RIGHT)) return false;
      step_by(event.key == Key::LEFT ? -1 : 1);
      return true;
    });
  }
  select(selected_);
}

void SettingsStepper::select(int place) {
  selected_ = choices_.empty() ? -1 : std::clamp(place, 0, int(choices_.size()) - 1);
  if (!caption_) return;
  caption_->text = selected_ < 0 ? Text() : choices_[size_t(selected_)];
  thai_wrap::fit(*caption_, 20, 13, 1);
}

void SettingsStepper::step_by(int direction) {
  int count = int(choices_.size());
  if (count < 2) return;
  select(((selected_ + direction) % count + count) % count);
  item_selected.emit(selected_);
}
