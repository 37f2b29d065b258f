/*
 * Dresses a panel as a gate by night and makes the parts that stand on it. add_ground() lays a
 * picture, a shaded darkness and added light behind what the panel already holds; it reads the
 * panel's size, so that must be set first. slab(), words(), track() and call() make or style
 * single controls for the content and keep no state between calls.
 */
#include "game/social/gate_night.h"
#include "game/look/icon_visual.h"
#include "game/look/light.h"
#include "game/look/painted_window.h"
#include "game/look/thai_wrap.h"
#include "game/look/ui_fonts.h"
#include "game/look/warm_glass.h"

namespace gate_night {
namespace {

constexpr const char *BANNER = "assets/ui/worldboss/gatequeen_banner.jpg", *SWORDS = "assets/ui/imagegen_v0769/base/missions.png";
constexpr Color DUSK = rgb(0x170a35), RIM = rgb(0xb79cf5, 0.5);
constexpr float EDGE = 3;

void light_title(Panel& body) {
  for (const auto& child : body.children()) {
    Item* item = child->as_item();
    // What the panel holds already is lifted above the ground, except "SocialPage". This runs
    // before add_ground() adds its own layer, which would otherwise be lifted as well.
    if (!item || item->gone() || item->name == "SocialPage") continue;
    item->z = 1;
    Label* title = dynamic_cast<Label*>(item);
    if (!title) continue;
    title->ink = CREAM;
    on_art::ink(*title);
  }
}

Material dusk(Vec2 size, const Ground& ground) {
  // The strongest of three shades wins; they are not added up. The left one falls from 0.86 to
  // 0.70 at dark and to nothing at clear: with 0.36 and 0.64 it is 0.35 in the middle. A right of
  // 2 gives no shade, as uv.x ends at 1. The last factor rounds the corners by 19, like the
  // picture's.
  return Material::of("gate_dusk", "vec2 rect_size = vec2(100.0); float dark = 0.36; float clear = 0.64; float right = 2.0", R"(
    float from_left = uv.x < dark ? mix(0.86, 0.70, uv.x / dark) : 0.70 * (1.0 - smoothstep(dark, clear, uv.x));
    float from_right = 0.94 * smoothstep(right, right + 0.14, uv.x);
    float foot = 0.78 * smoothstep(0.70, 1.0, uv.y);
    vec2 q = abs(uv - 0.5) * rect_size - rect_size * 0.5 + 19.0;
    float d = length(max(q, 0.0)) - 19.0;
    return vec4(color.rgb, max(max(from_left, from_right), foot) * clamp(0.5 - d, 0.0, 1.0));)")
    .set("rect_size", size).set("dark", ground.dark).set("clear", ground.clear).set("right", ground.right);
}

}  // namespace

void add_ground(Panel& body, const Ground& ground) {
  light_title(body);
  BoxStyle style = body.style;
  style.fill = NIGHT;
  style.border = rgb(0xd6c3ff);
  style.border_width = EDGE;
  style.glass = false;
  style.sheen = 0;
  body.style = style;
  const Vec2 size = body.size;
  const Rect inside{EDGE, EDGE, size.x - 2 * EDGE, size.y - 2 * EDGE};
  Control& night = body.add<Control>();
  night.place({Vec2(), size});
  // Added after the title, the layer is moved to the first place among the children, behind the
  // others.
  night.put_at(0);
  painted_window(night, {inside.x, inside.y, inside.width * ground.window, inside.height}, BANNER, ground.focus, {.radius = 19, .rim = 0, .zoom = ground.zoom, .colour = 1.16f, .light = 0.92f});
  ColorArea& darkness = night.add<ColorArea>(DUSK);
  darkness.place(inside);
  darkness.material = dusk(inside.size(), ground);
  // The glow sits a little left of the middle of the clear stretch: with clear 0.64 and right 2 it
  // is at 1.64 * 0.475 = 0.779 of the width. Without the cap at 1 it would leave the panel.
  const Vec2 gate = size * Vec2((ground.clear + std::min(1.0f, ground.right)) * 0.475f, 0.385f);
  night.add<Drawing>([gate, size](Canvas& canvas) {    // her gate throws light, and sparks rise before it
    soft_spot(canvas, gate, {300, 300}, rgb(0x9a5cff, 0.1));
    for (int k = 0; k < 34; k++) {
      // The remainders scatter the sparks by a fixed rule, so they keep their places when drawn
      // again: the second lies at gate.x - 3 and 201.
      const Vec2 at(std::min(size.x - 30, gate.x - 200 + (197 * k) % 410), 70 + (131 * k) % 470);
      const float radius = 1.1f + 0.35f * float(k % 4);
      soft_spot(canvas, at, Vec2(4, 4) * radius, rgb(0xc9a4ff, 0.5));
      canvas.disc(at, radius, rgb(0xf6eaff, 0.9));
    }
  }).blend = Blend::ADD;
}

Panel& slab(Node& parent, Rect at) {
  BoxStyle style = BoxStyle::flat(NIGHT.alpha(0.74), 18);
  style.border = RIM;
  style.border_width = {2, 1, 1, 1};
  style.shadow = rgb(0x0c0424, 0.5);
  style.shadow_size = 10;
  style.shadow_offset = {0, 4};
  Panel& panel = parent.add<Panel>(style);
  panel.place(at);
  return panel;
}

Label& words(Pages& game, Node& parent, Text text, Rect at, int size, Color ink, Across across) {
  Label& label = game.label(parent, std::move(text), at, size, ink).aligned(across);
  label.set_font(ui_fonts::bold());
  thai_wrap::fit(label, size, 10, 1);
  return label;
}

void track(Node& parent, Rect at, double share) {
  Panel& track = parent.add<Panel>(BoxStyle::flat(WHITE.alpha(0.18), at.height / 2));
  track.place(at);
  BoxStyle style = BoxStyle::flat(VIOLET, at.height / 2);
  style.sheen = 0.55f;
  style.shadow = VIOLET.alpha(0.8);
  style.shadow_size = 7;
  Panel& done = track.add<Panel>(style);
  done.place({0, 0, at.width * share, at.height});
  // share is expected from 0 to 1 and is not clamped. At 0 the bar is hidden, as its shadow could
  // still show.
  done.visible = share > 0;
}

void call(Button& button) {
  button.shrinks = true;
  warm_glass::gold_button(button);
  button.icon = pictures::load(SWORDS);
  button.icon_width = 40;
  button.icon_gap = 12;
  button.icon_shadow = icon_visual::SHADOW;
  // Both styles are read back after gold_button() has run, so what is not changed here stays as it
  // was set there.
  BoxStyle style = button.style(Look::NORMAL);
  style.shadow = warm_glass::AMBER.alpha(0.75);
  style.shadow_size = 24;
  style.shadow_offset = {0, 2};
  button.set_style(Look::NORMAL, style);
  BoxStyle closed = button.style(Look::DISABLED);  // it says when the gate opens, before a bright gown
  closed.fill = rgb(0x1c0d3e, 0.84);
  closed.border = WHITE.alpha(0.35);
  closed.glass = false;
  button.set_style(Look::DISABLED, closed);
  button.set_ink(Look::DISABLED, CREAM);
}

}  // namespace gate_night
