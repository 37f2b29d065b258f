#include "game/look/ornaments.h"
#include "base/maths.h"
#include "engine/canvas/canvas.h"
#include "engine/tree/tween.h"
#include "game/look/warm_glass.h"

namespace {

using maths::TURN;
constexpr double TOP = -TURN / 4;  // where every ring begins

float half_of(const Control& control) { return std::min(control.size.x, control.size.y) / 2; }
Color theme_ground() { return warm_glass::DARK ? warm_glass::PAPER.darker(0.3) : WHITE; }

// An arc that is as long as its angle says: round ends reach half a width beyond it.
void stroke(Canvas& canvas, Vec2 centre, float radius, double from, double angle, float width, Color color) {
  double ends = std::min(width / 2.0 / std::max(radius, 1.0f), angle / 2);
  canvas.arc(centre, radius, from + ends, from + angle - ends, width, color);
}

void diamond(Canvas& canvas, Vec2 at, float half, Color color) {
  const Vec2 corners[] = {at + Vec2(0, -half), at + Vec2(half, 0), at + Vec2(0, half), at + Vec2(-half, 0)};
  canvas.polygon(corners, color);
}

Drawing& tick_on(Color disc, Node& parent, Vec2 middle, float radius) {
  Drawing& mark = parent.add<Drawing>([disc, radius](Canvas& canvas) {
    const Vec2 line[] = {Vec2(-0.45, 0.02) * radius, Vec2(-0.1, 0.38) * radius, Vec2(0.48, -0.32) * radius};
    canvas.disc({}, radius + 2, WHITE);
    canvas.disc({}, radius, disc);
    canvas.lines(line, radius * 0.27f, WHITE);
  });
  mark.position = middle;
  return mark;
}

}  // namespace

Drawing& tick(Node& parent, Vec2 middle, float radius) { return tick_on(warm_glass::LEAF, parent, middle, radius); }
Drawing& chosen_tick(Node& parent, Vec2 middle) { return tick_on(warm_glass::GOLD, parent, middle, 12); }

// ---- the shadow under an item ----

ItemShadow& ItemShadow::attach(Node& parent, Rect at) {
  ItemShadow& shadow = parent.add<ItemShadow>();
  shadow.place(at);
  return shadow;
}

void ItemShadow::draw(Canvas& canvas) {
  constexpr Color SHADE{0.12, 0.15, 0.17, 0.026};
  canvas.push(Transform::of(size / 2, 0, {1, 0.25}));
  for (int k = 5; k >= 1; k--) canvas.disc({}, size.x * (0.25f + 0.04f * float(k)), SHADE);
  canvas.pop();
}

// ---- the level ----

LevelRing::LevelRing() { ground = theme_ground(); }

void LevelRing::draw(Canvas& canvas) {
  constexpr Color GROOVE = rgb(0xcdd5d9), TIP = rgb(0x8d9797);
  constexpr float WIDTH = 5;
  Vec2 centre = size / 2;
  float radius = std::max(0.0f, half_of(*this) - (show_tip ? 7 : 4));
  double share = maths::clamp(*progress, 0.0, 1.0);
  canvas.disc(centre, radius + 2, ground->alpha(0.92));
  canvas.ring(centre, radius, WIDTH, ground->light() < 0.5f ? ground->lighter(0.22) : GROOVE);
  if (share >= 1) canvas.ring(centre, radius, WIDTH, progress_color);
  else if (share > 0) canvas.arc(centre, radius, TOP, TOP + TURN * share, WIDTH, progress_color);
  if (!show_tip) return;
  Vec2 tip = centre + Vec2::at_angle(TOP + TURN * share, radius);
  canvas.disc(tip, 6, TIP);
  canvas.disc(tip, 4.5, WHITE);
}

// ---- waiting ----

LoadSpinner& LoadSpinner::add(Control& parent, float radius, Color tint) {
  LoadSpinner& spinner = named(NAME, parent.Node::add<LoadSpinner>());
  spinner.radius_ = radius;
  spinner.tint_ = tint;
  spinner.hold_point({0.5, 0.5}, {});
  return spinner;
}

void LoadSpinner::enter() {
  tween(*this).value(0, TURN, 0.9, [this](double angle) { rotation = angle; }).loop();
}

void LoadSpinner::draw(Canvas& canvas) {
  constexpr float WIDTH = 6;
  canvas.ring({}, radius_, WIDTH, tint_.faded(0.18));
  canvas.arc({}, radius_, 0, TURN * 0.3, WIDTH, tint_);
}

// ---- the wave ----

namespace {

constexpr Color STONE = rgb(0x6f6a76), STONE_EDGE = rgb(0x4a4552), CORE_OUT = rgb(0x241a3d), CORE_IN = rgb(0x5a3f9a);
constexpr Color GLOW = rgb(0xb58cff), GLOW_CORE = rgb(0xe6d8ff), GEM_OFF = rgb(0x4a3f66), GEM_BOSS = rgb(0xff6b6b);
constexpr Color GEM_RIM = rgb(0x8a74c8), BOSS_RIM = rgb(0xffd0d0);

void draw_stones(Canvas& canvas, Vec2 centre, float outer) {
  constexpr int JOINTS = 20, INLAYS = 8;
  canvas.disc(centre, outer, STONE);
  for (int i = 0; i < JOINTS; i++) stroke(canvas, centre, outer - 1.5f, TOP + TURN * i / JOINTS, TURN / JOINTS * 0.78, 3, STONE_EDGE);
  for (int i = 0; i < INLAYS; i++) diamond(canvas, centre + Vec2::at_angle(TOP + TURN * i / INLAYS, outer - 6.5f), 3.2f, PortalRing::LAVENDER);
}

void draw_gems(Canvas& canvas, Vec2 centre, int count, int lit) {
  float gap = count <= 6 ? 10.0f : 60.0f / float(count);
  Vec2 at = centre + Vec2(-gap * float(count - 1) / 2, 24);
  for (int i = 0; i < count; i++, at.x += gap) {
    bool boss = i == count - 1, on = i < lit;
    if (on) canvas.disc(at, boss ? 6.5f : 5.5f, boss ? GEM_BOSS.alpha(0.6) : GLOW.alpha(0.45));
    const Color plain = on ? GLOW_CORE : GEM_OFF, last = on ? GEM_BOSS : GEM_BOSS.darker(0.45);
    diamond(canvas, at, 4.6f, boss ? BOSS_RIM.darker(on ? 0 : 0.45) : GEM_RIM);
    diamond(canvas, at, 3.6f, boss ? last : plain);
  }
}

}  // namespace

void PortalRing::draw(Canvas& canvas) {
  constexpr int STEPS = 5;
  Vec2 centre = size / 2;
  float outer = half_of(*this) - 1, core = outer - 13;
  double share = maths::clamp(*progress, 0.0, 1.0);
  draw_stones(canvas, centre, outer);
  for (int step = 0; step <= STEPS; step++) {
    float t = float(step) / STEPS;
    canvas.disc(centre, core * (1 - 0.55f * t), CORE_OUT.mix(CORE_IN, t));
  }
  float radius = core - 2;
  if (share > 0) {
    canvas.arc(centre, radius, TOP, TOP + TURN * share, 9, GLOW.alpha(0.35));
    canvas.arc(centre, radius, TOP, TOP + TURN * share, 5, GLOW);
    canvas.arc(centre, radius, TOP, TOP + TURN * share, 2.2f, GLOW_CORE);
  }
  Vec2 knob = centre + Vec2::at_angle(TOP + TURN * share, radius);
  canvas.disc(knob, 6, GLOW);
  canvas.disc(knob, 4.4f, WHITE);
  if (gem_count > 0) draw_gems(canvas, centre, gem_count, gem_lit);
}

// ---- the shop's next goods ----

ShopRing::ShopRing() { ground = theme_ground(); }

void ShopRing::set_progress(double progress) {
  constexpr double SEEN = 0.002;
  progress = maths::clamp(progress, 0.0, 1.0);
  if (std::abs(progress - progress_) < SEEN) return;
  progress_ = progress;
  redraw();
}

void ShopRing::draw(Canvas& canvas) {
  Vec2 centre = size / 2;
  float radius = half_of(*this);
  canvas.disc(centre + Vec2(0, 1.5), radius, BLACK.alpha(0.08));
  canvas.disc(centre, radius, ground->alpha(0.92));
  canvas.ring(centre, radius - 0.5f, 1, BLACK.alpha(0.07));
  if (progress_ >= 1) canvas.ring(centre, radius - 3, 4, warm_glass::GOOD_INK);
  else if (progress_ > 0) canvas.arc(centre, radius - 3, TOP, TOP + TURN * progress_, 4, warm_glass::GOOD_INK);
}

// ---- what pulses while it is on ----

UpgradePulse::UpgradePulse() {
  visible = updating = false;
  cover_parent();
}

void UpgradePulse::set_enabled(bool enabled) { visible = updating = enabled; }

void UpgradePulse::update(double seconds) {
  clock_ += seconds;
  redraw();
}

void UpgradePulse::draw(Canvas& canvas) {
  double strength = 0.5 + 0.5 * std::sin(4 * clock_);
  BoxStyle box = BoxStyle::flat(Color(0.1, 0.9, 0.3, 0.05 + 0.13 * strength), 14);
  box.border = Color(0.13, 0.78, 0.29, 0.3 + 0.7 * strength);
  box.border_width = 2;
  canvas.box(box, {Vec2(), size});
}

AutoSkillBorder::AutoSkillBorder() {
  visible = updating = false;
  cover_parent();
}

void AutoSkillBorder::set_active(bool active) { visible = updating = active; }

void AutoSkillBorder::update(double seconds) {
  constexpr double TURNS_A_SECOND = 0.38;
  clock_ = std::fmod(clock_ + seconds * TURNS_A_SECOND, 1.0);
  redraw();
}

void AutoSkillBorder::draw(Canvas& canvas) {
  Vec2 centre = size / 2;
  float radius = half_of(*this) - 2;
  double pulse = 0.75 + 0.25 * std::sin(TURN * clock_), from = TOP + TURN * clock_;
  for (float width : {14.0f, 10.0f, 6.0f}) canvas.ring(centre, radius, width, Color(1, 0.72, 0.12, 0.1 * pulse));
  canvas.ring(centre, radius, 2, Color(1, 0.86, 0.4, 0.85));
  canvas.arc(centre, radius, from, from + TURN * 0.65, 3, rgb(0xffe05b));
}
