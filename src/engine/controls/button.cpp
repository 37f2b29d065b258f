#include "engine/controls/button.h"
#include <algorithm>
#include <utility>
#include "engine/controls/panel.h"
#include "engine/controls/scroll.h"
#include "engine/tree/tree.h"

namespace {

constexpr const char* PARTS[LOOKS] = {"normal", "hover", "pressed", "hover_pressed", "disabled", "focus"};
constexpr const char* INKS[LOOKS] = {"ink", "ink_hover", "ink_pressed", "ink_hover_pressed", "ink_disabled", "ink_focus"};
constexpr const char* TINTS[LOOKS] = {"icon", "icon_hover", "icon_pressed", "icon_hover_pressed", "icon_disabled", "icon_focus"};

}  // namespace

struct Button::Dress {
  std::array<std::optional<BoxStyle>, LOOKS> styles;
  std::array<std::optional<Color>, LOOKS> inks, icon_tints;
};

Button* button_of(Control* part) {
  auto* button = dynamic_cast<Button*>(part);
  return button || !part ? button : part->above<Button>();
}

Button::Button(Text text, int size) {
  this->text = std::move(text);
  text_size = size;
  pointer = Pointer::STOP;
  focusable = true;
}
Button::~Button() = default;

// ---- look ----

Look Button::look() const {
  if (disabled) return Look::DISABLED;
  bool over = hovered(), down = held_ || on_ || touched;
  return down ? (over ? Look::HOVER_PRESSED : Look::PRESSED) : over ? Look::HOVER : Look::NORMAL;
}

Button::Dress& Button::dress() {
  if (!dress_) dress_ = std::make_unique<Dress>();
  return *dress_;
}

void Button::set_style(Look look, BoxStyle style) {
  dress().styles[size_t(look)] = style;
  shown_changed(*this);
}
BoxStyle Button::style(Look look) const {
  if (dress_ && dress_->styles[size_t(look)]) return *dress_->styles[size_t(look)];
  return themed_style(PARTS[size_t(look)]);
}
void Button::set_ink(Look look, Color ink) {
  dress().inks[size_t(look)] = ink;
  redraw();
}
Color Button::ink(Look look) const {
  if (dress_ && dress_->inks[size_t(look)]) return *dress_->inks[size_t(look)];
  return themed_color(INKS[size_t(look)], look == Look::DISABLED ? WHITE.alpha(0.5) : WHITE);
}
void Button::set_icon_tint(Look look, Color tint) {
  dress().icon_tints[size_t(look)] = tint;
  redraw();
}
Color Button::icon_tint(Look look) const {
  if (dress_ && dress_->icon_tints[size_t(look)]) return *dress_->icon_tints[size_t(look)];
  return themed_color(TINTS[size_t(look)], look == Look::DISABLED ? WHITE.alpha(0.45) : WHITE);
}

// ---- caption and icon ----

Vec2 Button::icon_size() const {
  if (!*icon) return {};
  Vec2 own = icon->size();
  float width = icon_width > 0 ? std::min<float>(icon_width, own.x) : own.x;
  return own.x > 0 ? own * (width / own.x) : Vec2();
}

Vec2 Button::content_size() const {
  if (!asks_for_room || shrinks) return {};
  Vec2 words = text->empty() ? Vec2() : set_text(text->shown(), font(), text_size)->extent, picture = icon_size();
  if (ellipsis) words.x = 0;
  float gap = *icon && !text->empty() ? float(icon_gap) : 0;
  Vec2 inside = icon_side == ABOVE ? Vec2(std::max(words.x, picture.x), words.y + gap + picture.y) : Vec2(words.x + gap + picture.x, std::max(words.y, picture.y));
  Sides room = style(Look::NORMAL).room();
  return inside + Vec2(room.left + room.right, room.top + room.bottom);
}

void Button::draw(Canvas& canvas) {
  Look now = look();
  BoxStyle box = style(now);
  canvas.box(box, {Vec2(), size});
  if (focused() && !disabled) canvas.box(style(Look::FOCUS), {Vec2(), size});
  Sides room = box.room();
  draw_caption(canvas, {room.left, room.top, size.x - room.left - room.right, size.y - room.top - room.bottom}, now);
}

TextBlockPtr Button::caption(Vec2 room) const {
  if (shrinks) return fitted_caption(room);
  TextSetting setting;
  if (ellipsis) setting.ellipsis = true, setting.width = std::max(room.x, 1.0f);
  return set_text(text->shown(), font(), text_size, setting);
}

// The largest size that has room. Two lines are better than a single one that is much smaller.
TextBlockPtr Button::fitted_caption(Vec2 room) const {
  const std::string& words = text->shown();
  constexpr double ONE_LINE = 0.85, SMALLEST = 0.6;
  int size = text_size, least = std::max(int(size * SMALLEST), 1);
  TextSetting setting;
  setting.width = std::max(room.x, 1.0f);
  for (; size > least; size--) {
    TextBlockPtr block = set_text(words, font(), size);
    if (block->extent.x <= room.x) {
      if (words.find('\n') == words.npos) return block;
      setting.width = block->extent.x + 1, setting.align = align;  // lines that its caption asks for
      return set_text(words, font(), size, setting);
    }
    if (size > text_size * ONE_LINE || words.find('\n') != words.npos) continue;
    setting.wrap = true;
    block = set_text(words, font(), size, setting);
    if (block->lines.size() > 2 || block->extent.y > room.y + 4 || cuts_words(*block)) continue;
    setting.width = block->extent.x + 1;  // as wide as its words, so that it stands close to its icon
    setting.align = align;
    return set_text(words, font(), size, setting);
  }
  setting.wrap = false, setting.ellipsis = true;
  return set_text(words, font(), size, setting);
}

void Button::draw_caption(Canvas& canvas, Rect inside, Look now) {
  Vec2 picture = icon_size();
  float gap = *icon && !text->empty() ? float(icon_gap) : 0;
  bool above = icon_side == ABOVE;
  TextBlockPtr words = caption({above ? inside.width : inside.width - picture.x - gap, inside.height});
  Vec2 extent = text->empty() ? Vec2() : words->extent;

  // Icon and caption stand together as one thing; aligning moves both.
  Vec2 all = above ? Vec2(std::max(extent.x, picture.x), picture.y + gap + extent.y) : Vec2(picture.x + gap + extent.x, std::max(picture.y, extent.y));
  float x = align == Across::LEFT ? inside.x : align == Across::RIGHT ? inside.right() - all.x : inside.x + (inside.width - all.x) / 2;
  float y = inside.y + (inside.height - all.y) / 2;
  Vec2 picture_at, words_at;
  if (above) {
    picture_at = {x + (all.x - picture.x) / 2, y};
    words_at = {x + (all.x - extent.x) / 2, y + picture.y + gap};
  } else {
    bool right = icon_side == RIGHT;
    picture_at = {right ? x + extent.x + gap : x, inside.y + (inside.height - picture.y) / 2};
    words_at = {right ? x : x + picture.x + gap, inside.y + (inside.height - extent.y) / 2};
  }
  if (*icon) {
    Color tint = icon_tint(now);
    if (icon_shadow->a > 0) canvas.picture(icon, {picture_at + PICTURE_SHADOW, picture}, icon_shadow->faded(tint.a));
    canvas.picture(icon, {picture_at, picture}, tint);
  }
  if (text->empty()) return;
  TextLook look;
  look.ink = ink(now);
  look.outline = outline, look.outline_width = outline_width;
  canvas.text(*words, words_at, look);
}

// ---- pressing ----

void Button::press() {
  if (disabled) return;
  Handle<Button> self(*this);
  went_down.emit();
  if (self) act();
}

void Button::act() {
  Handle<Button> self(*this);
  if (in_tree()) tree().button_pressed.emit(*this);
  if (switches) {
    on_ = !on_;
    redraw();
    toggled.emit(on_);
  }
  if (self) pressed.emit();
}

void Button::set_on(bool on) {
  if (on_ == on) return;
  on_ = on;
  redraw();
}

// What is grey when a press begins does nothing, also if the press itself makes it ready.
void Button::press_begins() { tried_ = disabled; }

void Button::press_cancelled() {
  held_ = tried_ = false;
  redraw();
}

bool Button::input(const InputEvent& event) {
  using E = InputEvent;
  if (event.kind == E::KEY_DOWN && (event.key == Key::ENTER || event.key == Key::SPACE) && !event.repeated) {
    press();
    return true;
  }
  if (event.button != PointerButton::LEFT) return false;
  if (event.kind == E::PRESS) {
    if (disabled || tried_) return true;
    held_ = true;
    redraw();
    went_down.emit();
    return true;
  }
  if (event.kind == E::RELEASE && std::exchange(tried_, false)) {
    if (disabled && bounds().has(to_own(event.at))) tree().button_pressed.emit(*this);
    return true;
  }
  if (event.kind == E::RELEASE && held_) {
    held_ = false;
    redraw();
    if (!disabled && bounds().has(to_own(event.at))) act();
    return true;
  }
  return false;
}

// ---- tick box ----

CheckBox::CheckBox(Text text, bool on) : Button(std::move(text)) {
  switches = true;
  align = Across::LEFT;
  icon_gap = 8;
  set_on(on);
}

Picture CheckBox::mark() const {
  Picture mark = themed_picture(on_ ? (disabled ? "on_disabled" : "on") : (disabled ? "off_disabled" : "off"));
  return mark ? mark : themed_picture(on_ ? "on" : "off");
}

Vec2 CheckBox::mark_size() const {
  Vec2 own = mark().size();
  return own.x > 0 ? own * (themed_number("mark", double(own.x)) / own.x) : Vec2();
}

Vec2 CheckBox::content_size() const {
  Vec2 words = Button::content_size(), tick = mark_size();
  if (shrinks) return {};
  return {words.x + tick.x + (text->empty() ? 0 : float(icon_gap)), std::max(words.y, tick.y)};
}

void CheckBox::draw(Canvas& canvas) {
  Look now = look();
  BoxStyle box = style(now);
  canvas.box(box, {Vec2(), size});
  if (focused() && !disabled) canvas.box(style(Look::FOCUS), {Vec2(), size});
  Sides room = box.room();
  Rect inside{room.left, room.top, size.x - room.left - room.right, size.y - room.top - room.bottom};
  Vec2 tick = mark_size();
  float taken = tick.x + float(icon_gap);
  if (Picture picture = mark()) canvas.picture(picture, {mark_behind() ? inside.right() - tick.x : inside.x, (size.y - tick.y) / 2, tick.x, tick.y});
  draw_caption(canvas, {mark_behind() ? inside.x : inside.x + taken, inside.y, inside.width - taken, inside.height}, now);
}

// ---- list that opens ----

namespace {
constexpr float ROW_HEIGHT = 34, ARROW_MARGIN = 16, MOST_ROWS = 10;
}  // namespace

DropDown::DropDown(std::vector<Entry> entries, int chosen) : entries_(std::move(entries)) {
  align = Across::LEFT;
  ellipsis = true;
  choose(chosen);
  pressed.connect([this] { open_list(); });
}

const Value& DropDown::value() const {
  static const Value none;
  return size_t(chosen_) < entries_.size() ? entries_[size_t(chosen_)].value : none;
}

void DropDown::choose(int place) {
  if (place < 0 || size_t(place) >= entries_.size()) return;
  chosen_ = place;
  text = entries_[size_t(place)].caption;
}

void DropDown::draw(Canvas& canvas) {
  Button::draw(canvas);
  if (Picture arrow = themed_picture("arrow")) {
    Vec2 side = arrow.size() * (16 / std::max(arrow.size().x, 1.0f));
    canvas.picture(arrow, {size.x - side.x - ARROW_MARGIN, (size.y - side.y) / 2, side.x, side.y}, icon_tint(look()));
  }
}

bool DropDown::input(const InputEvent& event) {
  if (event.kind == InputEvent::KEY_DOWN && event.key == Key::ESCAPE && list_) return list_->parent()->remove(), true;
  return Button::input(event);
}

void DropDown::open_list() {
  if (list_) return list_->parent()->remove();
  // Above everything, in the button's own scale; a press anywhere else closes it.
  Layer& layer = tree().root().add<Layer>(101);
  Control& cover = layer.add<Control>();
  list_ = cover;
  cover.name = "DropDownList";
  cover.size = tree().size();
  cover.pointer = Pointer::STOP;
  cover.on_input([&cover](const InputEvent& e) {
    if (e.kind == InputEvent::PRESS) cover.parent()->remove();
    return true;
  });
  Transform place = global();
  float rows = std::min(float(entries_.size()), MOST_ROWS), height = rows * ROW_HEIGHT + 8;
  Panel& paper = cover.add<Panel>(themed_style("list"));
  Scroll& list = cover.add<Scroll>();
  list.scale = place.scale();
  Vec2 below = place * Vec2(0, size.y + 4), above = place * Vec2(0, -4 - height);
  list.position = below.y + height * list.scale.y <= tree().size().y ? below : above;
  list.size = {size.x, height};
  for (Control* c = this; c && !list.theme; c = c->above<Control>()) list.theme = c->theme;  // it hangs elsewhere, and looks the same
  list.content().size = {size.x, float(entries_.size()) * ROW_HEIGHT + 8};
  paper.place({list.position, list.size}), paper.scale = list.scale;
  for (size_t i = 0; i < entries_.size(); i++) {
    Button& row = list.content().add<Button>(entries_[i].caption, list_text_size);
    row.place({4, 4 + ROW_HEIGHT * float(i), size.x - 8, ROW_HEIGHT});
    row.align = Across::LEFT;
    row.ellipsis = true;
    for (Look look : ALL_LOOKS) row.set_style(look, themed_style(look == Look::HOVER || look == Look::HOVER_PRESSED || int(i) == chosen_ ? "list_hover" : "list_row"));
    for (Look look : ALL_LOOKS) row.set_ink(look, themed_color("list_ink", ink(Look::NORMAL)));
    row.pressed.connect([self = Handle<DropDown>(*this), cover = Handle<Control>(cover), i] {
      if (cover) cover->parent()->remove();
      if (!self || self->chosen_ == int(i)) return;
      self->choose(int(i));
      self->changed.emit(int(i));
    });
  }
  after(list, 0, [list = &list, i = float(chosen_)] { list->set_offset({0, (i - MOST_ROWS / 2) * ROW_HEIGHT}); });
}
