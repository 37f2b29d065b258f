#include "game/look/motion.h"
#include <algorithm>
#include <cmath>
#include "base/module_state.h"
#include "engine/tree/tween.h"

namespace motion {
namespace {

struct State { bool on = true; };
ModuleState<State> state;

}  // namespace

bool on() { return state->on; }
void set_on(bool on) { state->on = on; }

void spring(Control& content) {
  constexpr double SECONDS = 0.18, SMALLER = 0.96;
  if (!on()) return;
  const Vec2 own = content.scale, middle = content.size / 2;
  auto grow = [&content, own, middle](double share) {
    content.scale = own * share;
    content.shift = middle * own * (1 - share);
  };
  grow(SMALLER);
  tween(content).value(SMALLER, 1, SECONDS, grow, Ease::BACK_OUT);
}

void come(Item& cover, Control& card) {
  if (!on()) return;
  cover.tint = WHITE.alpha(0);
  tween(cover).fade(cover, 1, COMES);
  spring(card);
}

// The one who looks for it does not find it, nor does a quick hand or the keyboard: its dusk still catches what is meant for it.
void leave_alone(Node& part) {
  part.name.clear();
  Control* control = part.as_control();
  if (!control || !control->focusable) return;
  control->pointer = Pointer::IGNORE;
  control->give_up_focus();
}

void go(Item& cover) {
  constexpr const char* GOING = "going";
  if (cover.marks.has(GOING)) return;
  if (!on()) return cover.remove();
  cover.marks.set(GOING, true);
  cover.name.clear();
  cover.each(leave_alone);
  tween(cover).fade(cover, 0, GOES).call([&cover] { cover.remove(); });
}

void drop_in(Item& note) {
  constexpr float ABOVE = 18;
  if (!on()) return;
  note.tint = WHITE.alpha(0);
  tween(note).fade(note, 1, COMES);
  arrive(note, {0, -ABOVE});
}

void arrive(Item& item, Vec2 from, double seconds) {
  if (!on()) return;
  item.shift = from;
  tween(item).value(1, 0, seconds, [&item, from](double share) { item.shift = from * share; }, Ease::CUBIC_OUT);
}

// ---- rows and cells ----

void one_by_one(const std::vector<Item*>& items, double within) {
  constexpr double APART = 0.02, EACH = 0.14;
  static constexpr const char* COMING = "coming";
  static constexpr float BELOW = 10, UNSEEN = 0.002f;  // drawn from the beginning, so that its pictures are read before the page is shown
  if (!on() || items.empty()) return;
  struct Coming { Handle<Item> item; float opacity; };
  std::vector<Coming> coming;
  for (Item* item : items) {
    if (item->marks.has(COMING)) continue;  // as pale as it is now it shall not stay
    item->marks.set(COMING, true);
    coming.push_back({*item, item->tint.a});
  }
  if (coming.empty()) return;
  const double apart = std::min(APART, within / double(items.size())), seconds = apart * double(items.size() - 1) + EACH;
  auto show = [coming = std::move(coming), apart](double time) {
    for (size_t i = 0; i < coming.size(); i++) {
      Item* item = coming[i].item.get();
      if (!item) continue;
      const double there = eased(Ease::CUBIC_OUT, std::clamp((time - apart * double(i)) / EACH, 0.0, 1.0));
      item->tint.a = coming[i].opacity * std::max(float(there), UNSEEN);
      item->shift = {0, BELOW * (1 - there)};
      if (there >= 1) item->marks.erase(COMING);
    }
  };
  show(0);
  tween(*items.front()->parent()).value(0, seconds, seconds, show);
}

void rows_one_by_one(const Node& page, double within, const std::string& pressed) {
  constexpr size_t LEAST = 3;
  if (!on()) return;
  auto look = [within, &pressed](auto& self, const Node& parent) -> void {
    std::vector<std::vector<Item*>> alike;
    for (const auto& child : parent.children()) {
      Control* control = child->gone() ? nullptr : child->as_control();
      if (!control || !control->visible || control->children().empty()) continue;  // words and pictures belong to what they stand on
      if (control->name.starts_with("Tab") || control->name.starts_with("FolderTab")) continue;  // these stand still
      auto same = std::find_if(alike.begin(), alike.end(), [control](const auto& group) { return group.front()->as_control()->size == control->size; });
      if (same == alike.end()) alike.push_back({control});
      else same->push_back(control);
    }
    for (const auto& group : alike) {
      const bool stays = !pressed.empty() && std::any_of(group.begin(), group.end(), [&](Item* item) { return item->name == pressed; });
      if (group.size() < LEAST) for (Item* item : group) self(self, *item);
      else if (!stays) one_by_one(group, within);
    }
  };
  look(look, page);
}

// ---- the loud button ----

namespace {

// Sinks while it is held, and lets a streak of light cross it.
class Calling : public Behaviour {
 public:
  void entered() override { if (!std::exchange(begun_, true)) light(control()); }

 protected:
  void update(double seconds) override {
    constexpr float DEEP = 2;
    constexpr double WAY = 0.06;
    const Button& button = static_cast<const Button&>(control());
    const float deep = button.held() || button.touched ? DEEP : 0, now = control().shift.y;
    if (now != deep) control().shift.y = std::clamp(deep, now - DEEP * float(seconds / WAY), now + DEEP * float(seconds / WAY));
  }

 private:
  bool begun_ = false;
  static Task light(Control& button) {
    constexpr double FIRST = 0.9, BETWEEN = 3.5, CROSSING = 0.5;
    constexpr float WIDE = 34, SLANT = 0.4f;
    co_await seconds(FIRST);
    for (;;) {
      if (on() && button.shown() && !static_cast<Button&>(button).disabled) {
        Control& window = button.add<Control>();
        window.cover_parent();
        window.clips = true;
        window.clip_radius = static_cast<Button&>(button).style(Look::NORMAL).radius.top_left;
        const float high = button.size.y, slant = high * SLANT;
        Drawing& streak = window.add<Drawing>([high, slant](Canvas& canvas) {
          for (float side : {-WIDE, WIDE}) {
            const Vec2 corners[] = {{slant, 0}, {slant + side, 0}, {side, high}, {0, high}};
            const Color colors[] = {WHITE.alpha(0.42), WHITE.alpha(0), WHITE.alpha(0), WHITE.alpha(0.42)};
            canvas.polygon(corners, colors);
          }
        });
        streak.position.x = -WIDE - slant;
        tween(window).move(streak, {button.size.x + WIDE, 0}, CROSSING, Ease::SINE_BOTH).call([&window] { window.remove(); });
      }
      co_await seconds(BETWEEN + CROSSING);
    }
  }
};

}  // namespace

void call(Button& button) {
  if (!button.behaviour<Calling>()) button.attach<Calling>();
}

}  // namespace motion
