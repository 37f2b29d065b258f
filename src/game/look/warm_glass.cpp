#include "game/look/warm_glass.h"
#include <map>
#include "base/module_state.h"
#include "engine/controls/field.h"
#include "game/look/motion.h"
#include "game/look/own_keys.h"
#include "game/look/ui_fonts.h"
#include "game/look/warm_glint.h"

namespace warm_glass {
namespace {

constexpr float CLEAREST_GLASS = 0.5f;  // what is clearer is a sunken well: it lies on its panel and shows it

// How near-white fills look as the ground that others lie on.
constexpr Color GROUND = rgb(0xfff8ec);
constexpr double GROUND_OPACITY = 0.72;

bool neutral(Color c) { return c.r > 0.9f && c.g > 0.9f && c.b > 0.9f && std::abs(c.r - c.b) < 0.06f; }

Color rim_color(Color border) {
  bool white = border.r > 0.9f && border.g > 0.9f && border.b > 0.9f;
  return DARK && white ? BORDER.faded(border.a) : border;
}

void set_margin(BoxStyle& style, float left_and_right) { style.margin.left = style.margin.right = left_and_right; }

struct Ticks { std::map<std::string, Picture> made; };
ModuleState<Ticks> ticks;

// How far a point lies from the edge of the box of 28 by 28 units with corners of 7; negative inside.
float from_edge(Vec2 p) {
  Vec2 q{std::abs(p.x - 14) - 7, std::abs(p.y - 14) - 7};
  return Vec2(std::max(q.x, 0.0f), std::max(q.y, 0.0f)).length() + std::min(std::max(q.x, q.y), 0.0f) - 7;
}

}  // namespace

BoxStyle surface(Color fill, Color border, float radius, bool background) {
  BoxStyle style = BoxStyle::flat(fill, radius);
  bool ground = background && fill.a > 0.05f;
  if (neutral(fill) && TINTED) style.fill = ground ? BACKDROP.alpha(fill.a * GROUND_OPACITY) : PAPER.alpha(fill.a);
  else if (neutral(fill) && ground) style.fill = GROUND.alpha(fill.a * GROUND_OPACITY);
  style.border = rim_color(border);
  style.border_width = 1;
  style.glass = style.fill.a >= CLEAREST_GLASS && style.fill.a < 1;
  return style;
}

namespace {

struct Tones { Color fill, rim; };
Tones button_tones(Look state, bool selected) {
  const Color rim = selected ? SELECTED_RIM : RIM;     // also under the pointer: what is only pointed at looks different
  switch (state) {
    case Look::HOVER: return {selected ? SELECTED : HOVER, rim};
    case Look::PRESSED:
    case Look::HOVER_PRESSED: return {PRESSED, rim};
    case Look::DISABLED: return {DISABLED, RIM.faded(0.52)};
    case Look::FOCUS: return {CLEAR, DARK && !selected ? RIM.faded(0.5) : rim};  // what was pressed last is not taken for chosen
    default: return selected ? Tones{SELECTED, SELECTED_RIM} : Tones{NORMAL, BORDER};
  }
}

}  // namespace

BoxStyle button_style(Look state, float radius, bool selected) {
  const Tones tones = button_tones(state, selected);
  BoxStyle style = surface(tones.fill, tones.rim, radius);
  style.fill = tones.fill;
  if (state == Look::FOCUS) {  // drawn over the button's other look
    style.filled = style.glass = false;
    style.border_width = 2;
    return style;
  }
  style.glass = state != Look::DISABLED;     // what rests lies on its row and shows that
  set_margin(style, radius / 2);             // captions keep away from the round ends
  style.margin.top = style.margin.bottom = 2;  // and stand still while the rim changes
  style.border_width = selected && state != Look::DISABLED ? Sides(2) : Sides(2, 1, 1, 1);
  if (state == Look::NORMAL) cast_shadow(style, Height::BUTTON);
  if (state == Look::HOVER) {
    style.shadow = HOVER_SHADOW;
    style.shadow_size = 4;
    style.shadow_offset = {0, 1};
  }
  return style;
}

BoxStyle honey_style(float radius) {
  BoxStyle style = button_style(Look::NORMAL, radius);
  style.fill = SELECTED;
  return style;
}

void cast_shadow(BoxStyle& style, Height height) {
  struct Shadow { float size, down; Color day; double night; };
  constexpr Shadow SHADOWS[] = {
      {6, 2.5, rgb(0x2c3f46, 0.16), 0.34},   // BUTTON
      {9, 4, rgb(0x2c3f46, 0.26), 0.46},     // PANEL
      {16, 6, rgb(0x23404a, 0.34), 0.60},    // DOCK
      {30, 12, rgb(0x10263a, 0.50), 0.60},   // PAGE
      {24, 9, rgb(0x1c2b3a, 0.34), 0.50},    // CARD
  };
  const Shadow& shadow = SHADOWS[int(height)];
  style.shadow = DARK ? rgb(0x05030c, shadow.night) : shadow.day;
  style.shadow_size = shadow.size;
  style.shadow_offset = {0, shadow.down};
}

ScreenCopy& look_through(Node& parent, Behind what) {
  struct Sight { float blur, saturation; Color wash; };
  constexpr Sight PAGE{32, 1.35f, rgb(0xfff2e8, 0.68)}, SCENE{17, 0.9f, rgb(0xffecc6, 0.46)};
  const Sight& sight = what == Behind::PAGE ? PAGE : SCENE;
  ScreenCopy& copy = parent.add<ScreenCopy>();
  copy.blur = sight.blur;
  copy.saturation = DARK ? 1.25f : sight.saturation;
  copy.wash = DARK ? rgb(0x402c16, 0.3) : sight.wash;
  return copy;
}

void apply_button(Button& button, float radius, bool selected) {
  bool has_mark = dynamic_cast<CheckBox*>(&button);
  for (Look state : ALL_LOOKS) {
    BoxStyle style = button_style(state, radius, selected);
    if (has_mark) set_margin(style, 12);
    button.set_style(state, style);
    button.set_ink(state, state == Look::DISABLED ? MUTED : INK);
    button.set_icon_tint(state, state == Look::DISABLED ? WHITE.alpha(0.45) : WHITE);
  }
  button.set_font(ui_fonts::bold());
  if (!button.behaviour<WarmGlint>()) button.attach<WarmGlint>();
}

void select_button(Button& button, float radius) {
  for (Look state : ALL_LOOKS) {
    BoxStyle style = button_style(state, radius, true);
    style.margin = button.style(state).margin;
    button.set_style(state, style);
  }
}

void on_paper(Button& button) {
  for (Look state : ALL_LOOKS) {
    BoxStyle style = button.style(state);
    style.glass = false;
    if (state == Look::NORMAL) style.border = INK.alpha(0.12);  // white on white needs an edge
    button.set_style(state, style);
  }
}

void color_button(Button& button, const BoxStyle& style, double lighter, double darker) {
  constexpr double ON_DARK = 0.18;                     // at most: bright words lie there
  if (style.fill.light() < 0.5f) lighter = std::min(lighter, ON_DARK);
  for (Look state : ALL_LOOKS) {
    if (state == Look::FOCUS) continue;
    BoxStyle own = style;
    if (state == Look::HOVER) own.fill = style.fill.lighter(lighter);
    if (state == Look::PRESSED || state == Look::HOVER_PRESSED) own.fill = style.fill.darker(darker);
    if (state == Look::DISABLED) {
      own.fill = style.fill.faded(0.55);
      own.border = style.border.faded(0.55);
    }
    button.set_style(state, own);
  }
}

namespace {

struct Accent { Color fill, hover, pressed, rim, ink, shadow; float radius; };

BoxStyle accent_style(const Accent& accent, Look state) {
  if (state == Look::DISABLED) return DARK ? surface(WHITE.alpha(0.1), WHITE.alpha(0.2), accent.radius) : surface({0.8, 0.78, 0.84, 0.45}, WHITE.alpha(0.4), accent.radius);
  const bool pressed = state == Look::PRESSED;
  const Color lit = state == Look::NORMAL ? accent.fill : accent.hover;
  BoxStyle style = surface(pressed ? accent.pressed : lit, accent.rim, accent.radius);
  style.sheen = pressed ? 0.1f : 0.55f;
  if (pressed) return style;
  style.shadow = accent.shadow;
  style.shadow_size = 14;
  style.shadow_offset = {0, 5};
  return style;
}

void dress(Button& button, const Accent& accent) {
  for (Look state : ALL_LOOKS) {
    button.set_ink(state, accent.ink);
    if (state == Look::FOCUS) continue;
    BoxStyle style = accent_style(accent, state);
    style.border_width = 2;
    style.margin = button.style(state).margin;
    button.set_style(state, style);
  }
  button.set_ink(Look::DISABLED, DARK ? WHITE.alpha(0.6) : accent.ink.alpha(0.7));
  motion::call(button);
}

}  // namespace

Color ripe(Color c, float more) {
  constexpr float RIPE = 0.62f;  // of all that shall be pressed, in every tone: how far its channels lie apart
  float light = c.light(), apart = std::max({c.r, c.g, c.b}) - std::min({c.r, c.g, c.b});
  more = std::min(more, RIPE / std::max(apart, 0.01f) - 1);
  auto channel = [=](float v) { return std::clamp(light + (v - light) * (1 + more), 0.0f, 1.0f); };
  return {channel(c.r), channel(c.g), channel(c.b), c.a};
}

void gold_button(Button& button) {
  Color fill = ripe(palette.PRIMARY);
  dress(button, {fill, fill.lighter(0.28), fill.darker(0.06), palette.PRIMARY_RIM, palette.PRIMARY_INK, fill.darker(0.32).alpha(0.5), 16});
  leads_by_key(button);
}
void green_button(Button& button) {
  Color fill = ripe(palette.SUCCESS, 0.9f);
  dress(button, {fill, fill.lighter(0.28), fill.darker(0.06), palette.SUCCESS_LIGHT_RIM, palette.SUCCESS_INK, fill.darker(0.4).alpha(0.45), 16});
}

// A single line stands in the middle of its field: room above it would only make fields grow out of their rows.
float field_margin(std::string_view kind) { return kind == "TextArea" ? 8 : 3; }

void bright_field(TextField& field, float radius) {
  BoxStyle rest = surface(WHITE.alpha(0.88), BORDER, radius), writing = surface(WHITE.alpha(0.5), GILT, radius).rimmed(2);
  rest.glass = writing.glass = false;  // it is paper: what lies behind the page would only stain it
  const float above = field_margin(field.kind()), beside = field.numbers ? 6 : 16;  // a number stands in the middle, and all of it is to be read
  rest.margin = {above, beside, above, beside};
  cast_shadow(rest, Height::BUTTON);  // white on cream: its shadow is its edge
  auto look = std::make_shared<Theme>();
  look->set(field.kind(), "normal", rest);
  look->set(field.kind(), "focus", writing);  // drawn over the other
  look->set(field.kind(), "placeholder", MUTED.faded(0.85));
  field.theme = look;
}

BoxStyle paper(float radius) {
  BoxStyle style = surface(DARK ? NORMAL : NORMAL.alpha(0.86), BORDER, radius);
  cast_shadow(style, Height::BUTTON);
  return style;
}

BoxStyle tooltip_style() {
  BoxStyle style = surface(TOOLTIP, WHITE, 12);
  style.fill = TOOLTIP;
  style.border = WHITE.alpha(0.94);
  style.border_width = {2, 1, 1, 1};
  style.margin = 14;
  style.shadow = {0.16, 0.17, 0.19, 0.18};
  style.shadow_size = 7;
  style.glass = true;
  return style;
}

namespace {

// The colour of a check box of 28 by 28 units at a point of it; none outside.
std::optional<Color> tick_color(Vec2 p, bool on) {
  constexpr Color INSIDE = rgb(0xf2d29a), RIM_ON = rgb(0xe2bd7c);
  constexpr Vec2 START{7.5, 14.5}, CORNER{12, 19}, END{20.5, 9.5};
  constexpr float HALF_STROKE = 1.75f, RIM_WIDTH = 2;
  const float edge = from_edge(p);
  if (edge >= 0) return std::nullopt;
  const bool rim = edge > -RIM_WIDTH;
  if (on) {
    const float stroke = std::min(geometry::distance_to_segment(p, START, CORNER), geometry::distance_to_segment(p, CORNER, END));
    if (stroke < HALF_STROKE) return HONEY_INK;
    return rim ? RIM_ON : INSIDE;
  }
  if (DARK) return rim ? rgb(0x7f878e) : rgb(0x2b3238);
  return rim ? rgb(0xb9b09a) : WHITE;
}

// One pixel: the mean of several points, so that edges are smooth.
Color tick_pixel(int x, int y, float units, bool on) {
  constexpr int SAMPLES = 4;  // across and down
  float red = 0, green = 0, blue = 0, inside = 0;
  for (int i = 0; i < SAMPLES * SAMPLES; i++) {
    const Vec2 point = Vec2(x + (i % SAMPLES + 0.5) / SAMPLES, y + (i / SAMPLES + 0.5) / SAMPLES) * units;
    const auto color = tick_color(point, on);
    if (!color) continue;
    red += color->r;
    green += color->g;
    blue += color->b;
    inside++;
  }
  if (inside == 0) return {0, 0, 0, 0};
  return {red / inside, green / inside, blue / inside, inside / (SAMPLES * SAMPLES)};
}

}  // namespace

Picture tick_icon(bool on, bool disabled, int side) {
  std::string key = std::to_string(DARK) + "_" + std::to_string(on) + "_" + std::to_string(disabled) + "_" + std::to_string(side);
  if (Picture& known = ticks->made[key]) return known;
  Image image(side, side);
  for (int y = 0; y < side; y++) {
    for (int x = 0; x < side; x++) image.set(x, y, tick_pixel(x, y, 28.0f / float(side), on).faded(disabled ? 0.5 : 1));
  }
  return ticks->made[key] = Picture(image);
}

}  // namespace warm_glass
