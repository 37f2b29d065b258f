#include "game/look/dusk.h"
#include <algorithm>
#include "engine/canvas/surface.h"
#include "engine/tree/tree.h"
#include "game/look/game_canvas.h"
#include "game/look/own_keys.h"
#include "game/look/paper.h"
#include "game/look/renewal.h"
#include "game/look/warm_glass.h"
#include "game/look/whole_window.h"

ColorArea& lay_dusk(Node& over, Rect at, Color shade, float radius) {
  constexpr float SOFTNESS = 4;
  over.add<ScreenCopy>().blur = SOFTNESS;
  ColorArea& area = over.add<ColorArea>(shade);
  area.place(at);
  if (at.size() == Pages::CANVAS) cover_window(area);
  area.material = Material::of("dusk", "vec2 rect_size = vec2(100.0); float radius = 0.0", R"(
    float d = beyond_box((uv - 0.5) * rect_size, rect_size, radius);
    float there = radius > 0.0 ? clamp(0.5 - d / max(pixel.x * rect_size.x, 0.0001), 0.0, 1.0) : 1.0;
    return vec4(screen(vec2(0.0)).rgb * color.rgb, color.a * there);)")
    .set("rect_size", at.size()).set("radius", radius);
  warm_glass::look_through(over, warm_glass::Behind::PAGE);  // for the glass of what stands before it
  return area;
}

Panel& card_before_dusk(Node& over, Rect at, float radius) {
  Panel& card = sheet(over, at, radius);
  BoxStyle style = card.style;
  style.fill = warm_glass::DARK ? warm_glass::PAPER.darker(0.3) : WHITE;
  style.glass = false;
  warm_glass::cast_shadow(style, warm_glass::Height::CARD);
  card.style = style;
  card.pointer = Pointer::STOP;
  return card;
}

void enlarge_on_phone(Control& card, Vec2 room) {
  constexpr double WANTED = 0.72;                      // points for each of its units
  constexpr float EDGE = 12;
  if (!card.in_tree() || !game_canvas::is_small(card.tree())) return;
  const Vec2 fits = (room - Vec2(2 * EDGE, 2 * EDGE)) / card.size;
  const double wanted = std::max(1.0, WANTED * card.tree().point() / card.parent()->as_item()->global().scale().y);
  const double larger = std::min({wanted, double(fits.x), double(fits.y)});
  card.scale = Vec2(larger, larger);
  card.position = (room - card.size * float(larger)) / 2;
}

Control& wait_behind(Panel& page, const char* name, void (*close)(Control& shade)) {
  constexpr int ABOVE = 50;
  Control& shade = named(name, page.add<Control>());
  shade.cover_parent();
  shade.z = ABOVE;
  shade.pointer = Pointer::STOP;
  renewal::keep(shade);
  lay_dusk(shade, {Vec2(), page.size}, EVENING, page.style->radius.top_left);
  if (shade.in_tree()) shade.tree().watch_keys(shade, [&shade, close](const InputEvent& event) {
    if (event.key == Key::ESCAPE) close(shade);
    return event.key == Key::ESCAPE;
  });
  return shade;
}

Control& wait_beneath(Pages& game, const char* name, int above) {
  if (Node* before = game.child(name)) before->remove_now();
  Control& shade = named(name, game.add<Control>());
  shade.place({Vec2(), Pages::CANVAS});
  shade.z = above;
  shade.pointer = Pointer::STOP;
  goes_by_any_press(shade, [&shade] { motion::go(shade); });
  lay_dusk(shade, {Vec2(), Pages::CANVAS});
  return shade;
}
