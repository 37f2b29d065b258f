#include "game/look/notification_dot.h"
#include "engine/controls/panel.h"
#include "game/look/warm_glass.h"

Control& notification_dot(Node& parent, Vec2 at, std::function<bool()> waits) {
  constexpr float SIDE = 12;
  constexpr double BETWEEN_LOOKS = 0.25;
  Panel& dot = named(NOTIFICATION_DOT, parent.add<Panel>(warm_glass::surface(rgb(0xe84b4b), WHITE, SIDE / 2)));
  dot.place({at, Vec2(SIDE, SIDE)});
  dot.visible = waits();
  every(dot, BETWEEN_LOOKS, [&dot, waits = std::move(waits)] { dot.visible = waits(); });
  return dot;
}

Control& notification_dot(Control& parent, std::function<bool()> waits) {
  return notification_dot(parent, {std::max(0.0f, parent.size.x - 14), 2}, std::move(waits));
}
