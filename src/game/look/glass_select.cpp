#include "game/look/glass_select.h"
#include "engine/tree/tree.h"
#include "game/look/renewal.h"
#include "game/look/warm_glass.h"

namespace {
constexpr float MARGIN = 6, GAP = 4;
constexpr const char *LIST = "GlassOptions", *ARROW = "assets/ui/imagegen_v0769/chevron_down.png", *CHOSEN = "assets/ui/imagegen_v0769/check.png";
}  // namespace

void GlassSelect::add_item(Text caption) {
  choices_.push_back(std::move(caption));
  if (choices_.size() == 1) select(0);
}

void GlassSelect::clear() {
  close_popup();
  choices_.clear();
  select(-1);
}

void GlassSelect::select(int place) {
  selected_ = choices_.empty() ? -1 : std::clamp(place, 0, int(choices_.size()) - 1);
  text = selected_ < 0 ? Text() : choices_[size_t(selected_)];
}

void GlassSelect::enter() {
  align = Across::LEFT;
  ellipsis = true;
  drawn.connect([this](Canvas& canvas) {  // the arrow keeps the right end, however short the caption
    canvas.picture(pictures::load(ARROW), {size.x - 16 - 14, (size.y - 16) / 2, 16, 16}, WHITE.alpha(disabled ? 0.45 : 1));
  });
  for (Look look : ALL_LOOKS) {
    BoxStyle box = style(look);
    box.margin = {0, 14 + 16 + 8, 0, 14};
    set_style(look, box);
  }
  select(selected_);
  pressed.connect([this] { toggle_popup(); });
  tree().watch_input(*this, [this](const InputEvent& event) {
    if (!popup_) return false;
    if (event.kind == InputEvent::KEY_DOWN && event.key == Key::ESCAPE) {
      close_popup();
      take_focus();
      return true;
    }
    // A press elsewhere closes the list, and still reaches what it was meant for.
    if (event.kind == InputEvent::PRESS && !on_screen().has(event.at) && !popup_->on_screen().has(event.at)) close_popup();
    return false;
  });
}

void GlassSelect::toggle_popup() {
  if (choices_.empty()) return;
  if (popup_) return close_popup();
  float height = float(choices_.size()) * row_height + 2 * MARGIN;
  Panel& list = named(LIST, game_.panel(*this, {0, open_upward ? -height - GAP : size.y + GAP, size.x, height}));
  renewal::keep(list);
  BoxStyle paper = warm_glass::surface(WHITE);
  paper.shadow = rgb(0x1c2b3a, 0.34);
  paper.shadow_size = 12;
  paper.shadow_offset = {0, 5};
  list.style = paper;
  list.z = 20;
  list.pointer = Pointer::STOP;
  popup_ = list;
  for (int i = 0; i < int(choices_.size()); i++) add_option(list, i);
}

void GlassSelect::add_option(Panel& list, int place) {
  const Rect at{MARGIN, MARGIN + float(place) * row_height, size.x - 2 * MARGIN, row_height};
  auto chosen = [self = Handle<GlassSelect>(*this), place] { if (self) self->choose(place); };
  Button& row = named("GlassOption_" + std::to_string(place), game_.button(list, choices_[size_t(place)], at, chosen, row_height == 42 ? 20 : 13));
  row.align = Across::LEFT;
  BoxStyle plain = BoxStyle::flat(CLEAR, 9), hover = warm_glass::button_style(Look::HOVER, 9);
  plain.margin = hover.margin = {0, 10, 0, 10};
  row.set_style(Look::NORMAL, plain);
  row.set_style(Look::HOVER, hover);
  row.icon = Picture();
  if (place != selected_) return;
  row.icon = pictures::load(CHOSEN);
  row.icon_width = 18;
  row.icon_gap = 8;
  row.take_focus();
}

void GlassSelect::choose(int place) {
  select(place);
  close_popup();
  item_selected.emit(selected_);
}

void GlassSelect::close_popup() {
  if (popup_) popup_->remove();
}
