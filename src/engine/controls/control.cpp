#include "engine/controls/control.h"
#include <cmath>
#include "engine/canvas/canvas.h"
#include "engine/tree/tree.h"

namespace {
uint32_t measure_version = 1;
uint32_t layout_number = 0, last_layout = 0;  // 0: none is being made
}  // namespace

uint32_t controls::version() { return measure_version; }
controls::Layout::Layout() : before_(std::exchange(layout_number, ++last_layout)) {}
controls::Layout::~Layout() { layout_number = before_; }
void controls::restyle() { measure_version++; }

void shown_changed(Item& item) {
  item.redraw();
  if (Control* control = item.as_control()) control->content_version_ = 0;
}

Control::Control() = default;
Control::~Control() = default;

void Control::end_tasks() {
  Item::end_tasks();
  for (size_t i = 0; i < behaviours_.size(); i++) behaviours_[i]->end_tasks();
}

// ---- place ----

Rect Control::on_screen() const { return global().bounds({Vec2(), size}); }

Vec2 Control::minimum() const {
  // What a control shows changes rarely. What a container holds is asked anew, once for each layout; its children remember.
  bool container = !children().empty(), asked = layout_number && content_layout_ == layout_number;
  if ((container && !asked) || content_version_ != measure_version || content_width_ != size.x) {
    content_layout_ = layout_number;
    content_ = content_size();
    content_version_ = measure_version;
    content_width_ = size.x;
  }
  return {std::max(content_.x, least->x), std::max(content_.y, least->y)};
}

void Control::hold(Hold lines, Sides distance) {
  held_ = {lines, distance, {}, {}, true, false};
  if (auto* parent = this->parent() ? this->parent()->as_control() : nullptr) lay_out(parent->size);
}

void Control::hold_point(Vec2 fraction, Rect rect) {
  held_ = {{fraction.x, fraction.y, 0, 0}, {}, rect.place(), rect.size(), true, true};
  size = rect.size();
  if (auto* parent = this->parent() ? this->parent()->as_control() : nullptr) lay_out(parent->size);
}

// Another theme changes the look and the room of what stands in this branch already, and of nothing else.
void Control::follow_theme() {
  const bool first = laid_size_.x < 0;
  laid_theme_ = theme;
  if (first) return;
  shown_changed(*this);
  each([](Node& node) { if (Control* control = node.as_control()) shown_changed(*control); });
}

void Control::lay_out(Vec2 room) {
  if (theme != laid_theme_) follow_theme();
  if (held_.on && held_.by_point) {
    position = Vec2(held_.lines.left, held_.lines.top) * room + held_.point_offset;
  } else if (held_.on) {
    const Hold& lines = held_.lines;
    position = {room.x * lines.left + held_.distance.left, room.y * lines.top + held_.distance.top};
    size = Vec2(room.x * lines.right - held_.distance.right, room.y * lines.bottom - held_.distance.bottom) - position;
  }
  if (keeps_minimum()) {
    Vec2 least_size = minimum();
    size = {std::max(size.x, least_size.x), std::max(size.y, least_size.y)};
  }
  bool changed = size != laid_size_, first = laid_size_.x < 0;
  if (changed || laid_version_ != measure_version) redraw();
  laid_size_ = size;
  laid_version_ = measure_version;
  if (!children().empty()) lay_out_children();
  if (changed && !first) resized.emit();
}

// ---- pointer, keyboard ----

void Control::take_focus() { if (in_tree()) tree().set_focus(this); }
void Control::give_up_focus() { if (focused()) tree().set_focus(nullptr); }
bool Control::focused() const { return in_tree() && tree().focus() == this; }

bool Control::hovered() const {
  if (!in_tree()) return false;
  const Control* over = tree().hovered();
  return over && (over == this || over->is_below(*this));
}

void Control::on_input(Handler handler) { handlers_.push_back(std::move(handler)); }

bool Control::take(const InputEvent& event) {
  for (size_t i = 0; i < handlers_.size(); i++) if (Handler(handlers_[i])(event)) return true;
  for (size_t i = 0; i < behaviours_.size(); i++) if (behaviours_[i]->input(event)) return true;
  return !gone() && input(event);
}

// ---- what behaviours add ----

void Control::add_behaviour(Own<Behaviour> behaviour) {
  Behaviour& made = *behaviour;
  made.control_ = this;
  behaviours_.push_back(std::move(behaviour));
  made.attached();
  if (in_tree()) made.entered();
  entered.connect(made, [&made] { made.entered(); });
  left.connect(made, [&made] { made.left(); });
  redraw();
}

void Control::step(double seconds) {
  Item::step(seconds);
  for (size_t i = 0; i < behaviours_.size(); i++) behaviours_[i]->update(seconds);
}

void Control::paint(Canvas& canvas) {
  draw(canvas);
  for (auto& behaviour : behaviours_) behaviour->draw(canvas);
  drawn.emit(canvas);
}

std::string Control::tip_text(Vec2 at) const {
  for (auto& behaviour : behaviours_) if (auto text = behaviour->tip_text(at)) return *text;
  return tip.shown();
}

Own<Control> Control::build_tip() {
  for (auto& behaviour : behaviours_) if (auto card = behaviour->build_tip()) return card;
  return nullptr;
}

Control* Control::with_tip(Vec2 point) {
  for (Control* control = this; control; control = control->above<Control>()) {
    if (!control->tip_text(control->to_own(point)).empty()) return control;
    if (control->pointer != Pointer::PASS) return nullptr;
  }
  return nullptr;
}

Value Control::drag_data(Vec2 at) {
  for (auto& behaviour : behaviours_) if (Value data = behaviour->drag_data(at); !data.is_none()) return data;
  return {};
}

Own<Control> Control::drag_preview() {
  for (auto& behaviour : behaviours_) if (auto preview = behaviour->drag_preview()) return preview;
  return nullptr;
}

bool Control::accepts(const Value& data, Vec2 at) {
  for (auto& behaviour : behaviours_) if (behaviour->accepts(data, at)) return true;
  return false;
}

void Control::drop(const Value& data, Vec2 at) {
  for (size_t i = 0; i < behaviours_.size(); i++) if (behaviours_[i]->accepts(data, at)) return behaviours_[i]->drop(data, at);
}

// ---- look ----

namespace {

// Asks the nearest themes first, until one answers.
template <class F> auto from_themes(const Control& control, F ask) -> decltype(ask(*control.theme)) {
  for (const Node* n = &control; n; n = n->parent()) {
    const Control* c = const_cast<Node*>(n)->as_control();
    if (c && c->theme) if (auto found = ask(*c->theme)) return found;
  }
  return nullptr;
}

}  // namespace

const Font& Control::font() const { return font_ ? *font_ : themed_font(kind()); }

const Font& Control::themed_font(std::string_view kind) const {
  const Font* themed = from_themes(*this, [&](const Theme& t) { return t.font(kind); });
  return themed ? *themed : default_font();
}

void Control::set_font(const Font& font) {
  font_ = &font;
  shown_changed(*this);
}

BoxStyle Control::themed_style(std::string_view part) const {
  const BoxStyle* style = from_themes(*this, [&](const Theme& t) { return t.style(kind(), part); });
  return style ? *style : BoxStyle::none();
}
Color Control::themed_color(std::string_view part, Color otherwise) const {
  const Color* color = from_themes(*this, [&](const Theme& t) { return t.color(kind(), part); });
  return color ? *color : otherwise;
}
Picture Control::themed_picture(std::string_view part) const {
  const Picture* picture = from_themes(*this, [&](const Theme& t) { return t.picture(kind(), part); });
  return picture ? *picture : Picture();
}
double Control::themed_number(std::string_view part, double otherwise) const {
  const double* number = from_themes(*this, [&](const Theme& t) { return t.number(kind(), part); });
  return number ? *number : otherwise;
}
