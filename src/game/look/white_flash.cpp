/*
 * Lays a white panel over a control and, after the wait, fades it out in 0.3 seconds and removes
 * it.
 */
#include "game/look/white_flash.h"
#include "engine/controls/panel.h"
#include "engine/tree/tween.h"
#include "game/look/motion.h"

void white_flash(Control& control, float radius, double wait) {
  if (!motion::on()) return;
  Panel& light = control.add<Panel>(BoxStyle::flat(WHITE, radius));
  light.place({Vec2(), control.size});
  tween(light).wait(wait).fade(light, 0, 0.3, Ease::QUAD_IN).call([&light] { light.remove(); });
}
