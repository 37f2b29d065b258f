#include "game/hud/hud_look.h"
#include "base/maths.h"
#include "engine/tree/tween.h"
#include "game/hub/game.h"
#include "game/look/motion.h"
#include "game/look/own_keys.h"
#include "game/sound/game_audio.h"

namespace hud_look {
namespace {

constexpr Color NOW = rgb(0x5cc878), NOW_GLOW = rgb(0x7df09a, 0.8), NOW_FADE = rgb(0x5ad07a, 0);
constexpr int MOST_PIPS = 20;

class Cover : public Control {
 public:
  Cover(double seconds, double rest) : left_(seconds), rest_(rest) { pointer = Pointer::STOP; }

 protected:
  void update(double seconds) override {
    age_ += seconds;
    if ((left_ -= seconds) <= 0) remove();
  }
  bool input(const InputEvent& event) override {
    if (event.kind != InputEvent::PRESS) return false;
    if (age_ < STILL_BUSY) left_ = std::max(left_, rest_);  // later it is meant for what has come
    return true;                                       // or a finger would mean what lies beside it
  }

 private:
  static constexpr double STILL_BUSY = 4;              // seconds for which a hand may go on with what stood there before
  double age_ = 0, left_;
  const double rest_;
};

}  // namespace

BoxStyle box(Color fill, Color rim, float rim_width, Corners radius, Cast shadow) {
  BoxStyle style = BoxStyle::flat(fill);
  style.border = rim;
  style.border_width = rim_width;
  style.radius = radius;
  style.shadow = shadow.color;
  style.shadow_size = shadow.size;
  style.shadow_offset = {0, shadow.down};
  return style;
}

Panel& panel(Node& parent, Rect at, const BoxStyle& style) {
  Panel& made = parent.add<Panel>(style);
  made.place(at);
  return made;
}

Panel& block(Node& parent, Rect at, const HudColours& colours) {
  BoxStyle style = box(colours.glass.alpha(0.9), colours.edge.alpha(colours.dark ? 1 : 0.92), 2, 20, {colours.shadow.alpha(0.3), 14, 5});
  style.glass = true;
  return panel(parent, at, style);
}

Panel& sheet(Game& game, Node& parent, Rect at, Text title, const HudColours& colours) {
  if (game.hud.room.small) return panel(parent, at, BoxStyle::none());  // the room is for what lies on it
  Panel& made = panel(parent, at, box(colours.sheet, colours.rim, 1, 14));
  Panel& head = panel(made, {1, 1, at.width - 2, 18}, box(colours.fill, CLEAR, 0, Corners(13, 13, 0, 0)));
  game.heading(head, std::move(title), {10, 0, at.width - 22, 18}, 11, colours.head_ink).align_down = Down::MIDDLE;
  return made;
}

void key_badge(Game& game, Node& parent, Rect at, const std::string& key, const HudColours& colours, bool edged) {
  Panel& badge = panel(parent, at, box(colours.fill, edged ? colours.edge : CLEAR, edged ? 2 : 0, edged ? at.width / 2 : 6));
  badge.name = "Hotkey" + key;
  game.heading(badge, exact(key), {Vec2(), at.size()}, edged ? 12 : 10, colours.head_ink).aligned(Across::CENTRE);
}

void fit(Label& label, int largest, int smallest) {
  int size = largest;
  while (size > smallest && text_width(label.text, label.font(), size) > label.size.x - 2) size--;
  label.text_size = size;
}

void fit_lines(Label& label, int smallest, int lines) {
  label.wrap = true;
  while (label.text_size > smallest && label.lines() > lines) label.text_size = label.text_size - 1;
}

void SkillRing::draw(Canvas& canvas) {
  const Vec2 middle = size / 2;
  const float r = std::min(size.x, size.y) / 2 - 1;    // one less than half: the rims of neighbours would touch
  const bool now = active_ && ready;
  if (now) canvas.glow(middle, r + 14, NOW_GLOW, NOW_FADE);
  for (float grow : {1.0f, 2.5f, 4.0f, 5.5f}) canvas.disc(middle + Vec2(0, 5), r + grow, colours_.shadow.alpha(0.07));
  if (active_) {
    canvas.disc(middle, r + 4.5f, colours_.card);
    canvas.disc(middle, r + 3, now ? NOW : colours_.fill);
  } else {
    canvas.disc(middle, r + 2, colours_.rim);
  }
  canvas.disc(middle, r, colours_.card);
  const Button* button = dynamic_cast<const Button*>(parent());
  Color face = colours_.dark ? colours_.card.lighter(active_ ? 0.12 : 0) : active_ ? WHITE : colours_.pale;
  if (button && !button->disabled) face = button->held() ? colours_.soft : button->hovered() ? colours_.pale : face;
  canvas.disc(middle, r - 3, face);
}

void Pips::show(int rounds, int capacity, double reload) {
  capacity = std::max(1, capacity);
  reload = reload < 0 ? -1 : maths::snap(maths::clamp(reload, 0.0, 1.0), 1 / std::max(1.0f, size.x));
  if (rounds == rounds_ && capacity == capacity_ && reload == reload_) return;
  rounds_ = rounds;
  capacity_ = capacity;
  reload_ = reload;
  redraw();
}

void Pips::draw(Canvas& canvas) {
  constexpr float HIGH = 11;
  const float top = (size.y - HIGH) / 2;
  if (reload_ >= 0 || capacity_ > MOST_PIPS) {
    const double part = reload_ >= 0 ? reload_ : maths::clamp(double(rounds_) / capacity_, 0.0, 1.0);
    canvas.box(box(colours_.pip_empty, CLEAR, 0, 3.5), {0, top + 2, size.x, HIGH - 4});
    BoxStyle full = box(colours_.pip, CLEAR, 0, 3.5);
    full.sheen = 0.35f;
    if (part > 0) canvas.box(full, {0, top + 2, std::max(HIGH - 4, size.x * float(part)), HIGH - 4});
    return;
  }
  const float step = std::min(6.0f, size.x / float(capacity_)), wide = std::max(2.0f, step - 2);
  const float left = (size.x - step * float(capacity_) + 2) / 2;
  for (int i = 0; i < capacity_; i++) canvas.box(box(i < rounds_ ? colours_.pip : colours_.pip_empty, CLEAR, 0, 2), {left + step * float(i), top, wide, HIGH});
}

void draw_clock(Canvas& canvas, Vec2 corner, float side, Color color) {
  canvas.push(Transform::of(corner, 0, Vec2(1, 1) * side / 24));
  canvas.ring({12, 12}, 8.6f, 2.4f, color);
  const Vec2 hands[] = {{12, 7.5}, {12, 12}, {15, 14}};
  canvas.lines(hands, 2.4f, color);
  canvas.pop();
}

Button& button(Game& game, Node& parent, Text words, Rect at, std::function<void()> act, int size) {
  Button& made = game.button(parent, std::move(words), at, {}, size);
  made.pressed.connect(std::move(act));
  made.focusable = false;                              // as by_pointer_only: many of these come later
  return made;
}

// ---- how they answer ----

Control& smaller(Node& parent, Vec2 about, double to) {
  Control& holder = parent.add<Control>();
  holder.scale = Vec2(to, to);
  holder.position = about * (1 - to);
  return holder;
}

void settle(Control& come, Rect at, double seconds, double rest) {
  named("Settles", come.add<Cover>(seconds, rest)).place(at);
  settle_keys(come);
}

void fly_into(Control& thing, const Control& goal, double seconds) {
  if (!motion::on()) return thing.remove();
  const Item& room = *thing.above<Item>();
  const Rect there = goal.on_screen();
  const Vec2 corner = room.to_own(there.place()), size = room.to_own(there.place() + there.size()) - corner;
  const double share = std::min({1.0f, size.x / thing.size.x, size.y / thing.size.y});
  tween(thing).move(thing, corner + (size - thing.size * share) / 2, seconds, Ease::CUBIC_BOTH).together().scale(thing, Vec2(share, share), seconds, Ease::CUBIC_BOTH)
      .call([&thing] { thing.remove(); });
}

void refuse(Game& game, Control& pressed) {
  constexpr double SECONDS = 0.24, FAR = 4;
  if (game.sfx) game.sfx->play("ui_refused");
  if (!motion::on()) return;
  tween(pressed).value(0, 1, SECONDS, [&pressed](double done) { pressed.shift = Vec2(FAR * std::sin(3 * maths::TURN * done) * (1 - done), 0); });
}

void by_pointer_only(const Node& part) {
  part.each([](Node& node) { if (Control* control = node.as_control()) control->focusable = false; });
}

}  // namespace hud_look
