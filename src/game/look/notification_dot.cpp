#include "game/look/notification_dot.h"
#include "engine/controls/label.h"
#include "engine/controls/panel.h"
#include "game/look/ui_fonts.h"
#include "game/look/warm_glass.h"

namespace {

constexpr double BETWEEN_LOOKS = 0.25;  // seconds
constexpr Color RED = rgb(0xe84b4b);

}  // namespace

Control& notification_dot(Node& parent, Vec2 at, std::function<bool()> waits) {
  constexpr float SIDE = 12;
  Panel& dot = named(NOTIFICATION_DOT, parent.add<Panel>(warm_glass::surface(RED, WHITE, SIDE / 2)));
  dot.place({at, Vec2(SIDE, SIDE)});
  dot.visible = waits();
  every(dot, BETWEEN_LOOKS, [&dot, waits = std::move(waits)] { dot.visible = waits(); });
  return dot;
}

// Held there: many a button gets its place only after its dot.
Control& notification_dot(Control& parent, std::function<bool()> waits) {
  Control& dot = notification_dot(parent, {}, std::move(waits));
  dot.hold_point({1, 0}, {{-14, 2}, dot.size});
  return dot;
}

Control& count_badge(Control& parent, std::function<int64_t()> waiting) {
  static constexpr float HIGH = 25, SIDE = 7;  // room beside two digits and more
  static constexpr int64_t MOST = 99;
  BoxStyle red = BoxStyle::flat(RED, HIGH / 2);
  red.border = WHITE;
  red.border_width = 2;
  Panel& badge = named(NOTIFICATION_DOT, parent.add<Panel>(red));
  Label& number = badge.add<Label>(Text(), 14);
  number.set_font(ui_fonts::bold());
  number.aligned(Across::CENTRE);
  auto look = [&parent, &badge, &number, waiting = std::move(waiting)] {
    const int64_t count = waiting();
    badge.visible = count > 0;
    number.text = count > MOST ? exact(std::to_string(MOST) + "+") : exact(count);
    const float wide = std::max(HIGH, text_width(number.text, number.font(), number.text_size) + 2 * SIDE);
    badge.place({parent.size.x - wide + 8, -9, wide, HIGH});
    number.place({0, 0, wide, HIGH});
  };
  look();
  every(badge, BETWEEN_LOOKS, look);
  return badge;
}
