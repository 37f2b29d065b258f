#include "engine/controls/field.h"
#include <algorithm>
#include <cmath>
#include "base/text.h"
#include "engine/canvas/canvas.h"
#include "engine/controls/button.h"
#include "engine/system/machine.h"
#include "engine/system/window.h"
#include "engine/text/breaks.h"
#include "engine/tree/tree.h"

namespace {
constexpr double BLINK = 1.0;   // seconds from one flash of the caret to the next
constexpr float CARET_WIDTH = 2;
constexpr const char* DOT = "•";
}  // namespace

TextField::TextField(Text placeholder, int most) : most(most) {
  this->placeholder = std::move(placeholder);
  pointer = Pointer::STOP;
  cursor = Cursor::TEXT;
  focusable = true;
  clips = true;
  focus_changed.connect([this](bool focused) {
    blink_ = 0;
    just_entered_ = focused && replaces;
    if (just_entered_) select_all();
    if (!focused) composing_.clear(), anchor_ = caret_;
    // Between two fields the system goes on listening: it forgets what has been typed already when it stops.
    const auto* next = dynamic_cast<TextField*>(tree().focus());
    if (editable && (focused || !next || !next->editable)) Window::current().set_text_input(focused, on_screen());
  });
}

void TextField::set_text(std::string text) {
  text_ = most > 0 ? text::left(text, size_t(most)) : std::move(text);
  caret_ = anchor_ = std::min(caret_, text::length(text_));
  if (text_.empty()) written_ = false;
  redraw();
}

void TextField::set_caret(size_t character) {
  caret_ = anchor_ = std::min(character, text::length(text_));
  blink_ = 0;
  redraw();
}

void TextField::select_all() {
  anchor_ = 0;
  caret_ = text::length(text_);
  redraw();
}

void TextField::write(std::string_view text) {
  select_all();
  replace_selection(text);
}

void TextField::replace_selection(std::string_view typed) {
  if (!editable || disabled) return;
  size_t from = std::min(caret_, anchor_), to = std::max(caret_, anchor_);
  std::string clean = text::valid(typed);
  std::erase_if(clean, [&](char c) { return static_cast<unsigned char>(c) < 32 && !(c == '\n' && many_lines()); });
  if (most > 0) clean = text::left(clean, size_t(std::max<int64_t>(0, most - int64_t(text::length(text_) - (to - from)))));
  std::string now = text::left(text_, from) + clean + text::from(text_, to);
  const bool changed = now != text_;
  text_ = std::move(now);
  caret_ = anchor_ = from + text::length(clean);  // also where a marked 1 was replaced by a 1: the next digit comes behind it
  blink_ = 0;
  redraw();
  if (!changed) return;
  written_ = true;
  edited.emit(text_);
}

// ---- look ----

// An amount that is cut reads like another one, so it is written smaller when it needs more room.
int TextField::written_size() const {
  constexpr float SMALLEST = 0.5;
  if (!numbers) return text_size;
  const float room = inside().width - CARET_WIDTH, wide = text_width(exact(text_), font(), text_size);
  return wide <= room ? int(text_size) : int(float(text_size) * std::max(SMALLEST, room / wide));
}

// What stands on the screen: dots for a secret, and what the input method has not finished yet.
TextBlockPtr TextField::block() const {
  std::string shown = text_;
  if (secret) {
    shown.clear();
    for (size_t i = text::length(text_); i--;) shown += DOT;
  }
  if (!composing_.empty()) shown = text::left(shown, caret_) + composing_ + text::from(shown, caret_);
  TextSetting setting;
  if (many_lines()) setting.wrap = true, setting.width = inside().width;
  return ::set_text(shown, font(), written_size(), setting);
}

Rect TextField::inside() const {
  Sides room = themed_style("normal").room();
  return {room.left, room.top, size.x - room.left - room.right, size.y - room.top - room.bottom};
}

// Where the text begins, once it is aligned and moved so that the caret can be seen.
Vec2 TextField::text_origin(const TextBlock& block) {
  keep_caret_in_view(block);
  Rect at = inside();
  float free = at.width - block.extent.x, x = many_lines() || free < 0 || align == Across::LEFT ? 0 : align == Across::CENTRE ? free / 2 : free;
  float y = many_lines() ? 0 : (at.height - block.extent.y) / 2;
  return at.place() + Vec2(x, y) - scrolled_;
}

void TextField::keep_caret_in_view(const TextBlock& block) {
  // No further than the text goes, and so that all of the caret is within.
  auto hold = [](float scrolled, float caret, float caret_size, float text, float room) {
    const float furthest = std::max(0.0f, text + caret_size - room), least = std::max(0.0f, caret + caret_size - room);
    return std::clamp(std::min(scrolled, furthest), least, std::max(least, caret));
  };
  const Vec2 caret = block.caret(caret_ + text::length(composing_));
  const Rect at = inside();
  scrolled_.x = many_lines() ? 0 : hold(scrolled_.x, caret.x, CARET_WIDTH, block.extent.x, at.width);
  scrolled_.y = many_lines() ? hold(scrolled_.y, caret.y, font().line_height(text_size), block.extent.y, at.height) : 0;
}

void TextField::draw(Canvas& canvas) {
  canvas.box(themed_style(!editable || disabled ? "disabled" : "normal"), {Vec2(), size});
  if (focused()) canvas.box(themed_style("focus"), {Vec2(), size});
  TextBlockPtr words = block();
  Vec2 origin = text_origin(*words);
  canvas.push_clip(inside().grown(2));
  if (text_.empty() && composing_.empty()) {
    TextSetting setting;
    setting.width = inside().width, setting.wrap = many_lines(), setting.ellipsis = !many_lines(), setting.align = align;
    TextBlockPtr hint = ::set_text(placeholder->shown(), font(), text_size, setting);
    TextLook look;
    look.ink = themed_color("placeholder", themed_color("ink", WHITE).faded(0.5));
    const float beside = align == Across::LEFT ? CARET_WIDTH + 1 : 0;  // the caret stands before its first letter
    canvas.text(*hint, {inside().x + beside, origin.y}, look);
  }
  if (focused() && caret_ != anchor_) draw_selection(canvas, *words, origin);
  TextLook look;
  look.ink = themed_color(disabled ? "ink_disabled" : "ink", WHITE);
  canvas.text(*words, origin, look);
  if (focused() && editable && blink_ < BLINK / 2) {
    Vec2 at = origin + words->caret(caret_ + text::length(composing_));
    canvas.rect({at.x, at.y, CARET_WIDTH, font().line_height(written_size())}, themed_color("caret", WHITE));
  }
  canvas.pop_clip();
}

void TextField::draw_selection(Canvas& canvas, const TextBlock& block, Vec2 origin) {
  size_t from = std::min(caret_, anchor_), to = std::max(caret_, anchor_);
  Color color = themed_color("selection", Color(0.3, 0.5, 0.9, 0.4));
  Vec2 begin = block.caret(from), end = block.caret(to);
  const int size_now = written_size();
  float line = font().line_height(size_now);
  for (const auto& one : block.lines) {
    float top = one.baseline - font().ascent(size_now);
    if (top + 0.5f < begin.y || top > end.y + 0.5f) continue;
    float left = std::abs(top - begin.y) < 1 ? begin.x : one.x, right = std::abs(top - end.y) < 1 ? end.x : one.x + one.width;
    canvas.rect({origin.x + left, origin.y + top, std::max(right - left, 3.0f), line}, color);
  }
}

void TextField::update(double seconds) {
  just_entered_ = false;
  if (!focused()) return;
  bool shown = blink_ < BLINK / 2;
  blink_ = std::fmod(blink_ + seconds, BLINK);
  if (shown != blink_ < BLINK / 2) redraw();
}

Vec2 TextField::content_size() const {
  Sides room = themed_style("normal").room();
  return {0, font().line_height(text_size) + room.top + room.bottom};
}

// ---- writing ----

bool TextField::input(const InputEvent& event) {
  using E = InputEvent;
  if (disabled) return false;
  switch (event.kind) {
    case E::TYPED:
      composing_.clear();
      replace_selection(event.text);
      return true;
    case E::COMPOSING:
      composing_ = event.text;
      redraw();
      return true;
    case E::KEY_DOWN: return key(event);
    case E::PRESS:
    case E::MOVE: return point(event);
    case E::RELEASE: return std::exchange(selecting_, false);
    case E::WHEEL: return false;
    default: return false;
  }
}

bool TextField::point(const InputEvent& event) {
  if (event.kind == InputEvent::PRESS && event.button != PointerButton::LEFT) return false;
  if (event.kind == InputEvent::MOVE && !selecting_) return false;
  if (just_entered_ && event.kind == InputEvent::PRESS) return true;  // all that it has just marked stays marked
  TextBlockPtr words = block();
  size_t place = std::min(words->character_at(to_own(event.at) - text_origin(*words)), text::length(text_));
  if (event.kind == InputEvent::PRESS && event.twice) {
    select_word(place);
    return true;
  }
  caret_ = place;
  if (event.kind == InputEvent::PRESS && !event.shift) anchor_ = caret_;
  selecting_ = true;
  blink_ = 0;
  redraw();
  return true;
}

void TextField::select_word(size_t place) {
  anchor_ = 0;
  caret_ = text::length(text_);
  place = std::min(place, caret_ ? caret_ - 1 : 0);  // behind the last word is in it
  for (size_t end : word_breaks(text_)) {
    if (end > place) { caret_ = end; break; }
    anchor_ = end;
  }
  redraw();
}

bool TextField::key(const InputEvent& event) {
  size_t end = text::length(text_);
  auto go = [&](size_t to) {
    caret_ = std::min(to, end);
    if (!event.shift) anchor_ = caret_;
    blink_ = 0;
    redraw();
    return true;
  };
  auto erase = [&](size_t from, size_t to) {
    if (caret_ == anchor_) anchor_ = from, caret_ = to;
    if (caret_ != anchor_) replace_selection("");
    return true;
  };
  auto line = [&](float by) {
    TextBlockPtr words = block();
    float height = font().line_height(text_size);
    return go(words->character_at(words->caret(caret_) + Vec2(0, height / 2 + by * height)));
  };
  // The next place to either side: by letters with their marks, or by words.
  auto before = [&] {
    size_t to = 0;
    for (size_t place : event.ctrl ? word_breaks(text_) : letter_ends(text_)) if (place < caret_) to = place;
    return to;
  };
  auto behind = [&] {
    for (size_t place : event.ctrl ? word_breaks(text_) : letter_ends(text_)) if (place > caret_) return place;
    return end;
  };
  switch (event.key) {
    case Key::LEFT: return go(before());
    case Key::RIGHT: return go(behind());
    case Key::HOME: return go(0);
    case Key::END: return go(end);
    case Key::UP: return many_lines() && line(-1);
    case Key::DOWN: return many_lines() && line(1);
    case Key::BACKSPACE: return erase(event.ctrl ? before() : caret_ ? caret_ - 1 : 0, caret_);  // the last mark alone, as Thai is corrected
    case Key::DELETE: return erase(caret_, behind());
    case Key::ENTER:
      if (many_lines()) return replace_selection("\n"), true;
      submitted.emit(text_);
      return true;
    case Key::A:
      if (event.ctrl) select_all();
      return true;
    case Key::C:
    case Key::X:
      if (!event.ctrl) return true;
      if (!secret && caret_ != anchor_) machine::set_clipboard(selected());
      if (event.key == Key::X && !secret && caret_ != anchor_) replace_selection("");
      return true;
    case Key::V:
      if (event.ctrl) replace_selection(machine::clipboard());
      return true;
    case Key::TAB: return next_field(event.shift);
    case Key::ESCAPE:
      give_up_focus();  // the page stays: only the next one is for it
      return true;
    case Key::OTHER: return false;
    default: return event.key < Key::F1 || event.key > Key::F12;  // letters come as TYPED; the game must not see them as its keys
  }
}

// To the next field of the same form: the smallest part of the page that holds more than this one.
bool TextField::next_field(bool back) {
  std::vector<TextField*> fields;
  for (Node* form = parent(); form && fields.size() < 2; form = form->parent()) {
    fields.clear();
    form->each([&](Node& node) {
      auto* field = dynamic_cast<TextField*>(&node);
      if (field && field->shown() && field->editable && !field->disabled) fields.push_back(field);
    });
  }
  size_t count = fields.size(), place = size_t(std::find(fields.begin(), fields.end(), this) - fields.begin());
  if (count < 2) return false;
  TextField& next = *fields[(place + (back ? count - 1 : 1)) % count];
  next.take_focus();
  next.select_all();
  return true;
}

std::string TextField::selected() const {
  size_t from = std::min(caret_, anchor_);
  return text::left(text::from(text_, from), std::max(caret_, anchor_) - from);
}
