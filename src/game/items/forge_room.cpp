/*
 * Draws a dark forge room and plays the celebration when the thing in it gets better. The walls
 * and the light belong to a clipped layer behind the prize, while sparks and words are children of
 * the room itself and may pass its rim. A prize must be given to show first: spring and rejoice do
 * nothing without one, or when motion is turned off. Light, sparks and words share the same timing
 * constants, so they end together, and each part removes itself.
 */
#include "game/items/forge_room.h"
#include "base/maths.h"
#include "engine/canvas/canvas.h"
#include "engine/tree/tween.h"
#include "game/look/light.h"
#include "game/look/motion.h"
#include "game/look/shout.h"

namespace {

// The light rises for 0.1, stays for 0.99 and fades for 0.3, which makes 1.39 in all.
constexpr double LIGHT_RISES = 0.1, LIGHT_LASTS = 1.39, LIGHT_FADES = 0.3;  // seconds; the last are part of those before
constexpr int OVER_PAGE = 50;                    // sparks fly over all that lies around the room

// Painted from back to front: wall, floor, the pool of light on the floor, the glow around the
// heart, then a lamp at each side. In a room 266 high the floor begins at about 191.
void draw_walls(Canvas& canvas, Vec2 size, Vec2 heart) {
  constexpr float FLOOR = 0.72f;                 // where it begins, as a share of the room's height
  const float floor = size.y * FLOOR;
  canvas.gradient({0, 0, size.x, floor}, rgb(0x2a1740), rgb(0x2a1740), rgb(0x7a2f4a), rgb(0x7a2f4a));
  canvas.gradient({0, floor, size.x, size.y - floor}, rgb(0x5a2038), rgb(0x5a2038), rgb(0x32122c), rgb(0x32122c));
  soft_spot(canvas, {heart.x, size.y * 0.86f}, {size.x / 2, 46}, rgb(0xffa23a, 0.85));
  canvas.glow(heart, 210, rgb(0xffb84a, 0.8), rgb(0xff7a2e, 0));
  for (float side : {0.07f, 0.93f}) canvas.glow({size.x * side, size.y * 0.44f}, 70, rgb(0xff9a3a, 0.55), rgb(0xff7a2e, 0));
}

// A flash in the room, its glow around the rim, and sparks that fly up and out and fall. Where each of them is follows from
// its number and the time alone.
class Glory : public Control {
 public:
  explicit Glory(Vec2 heart) : heart_(heart) { z = OVER_PAGE; }

 protected:
  void enter() override { cover_parent(); }

  // Everything drawn depends on the age, so each frame needs a redraw until the time is over.
  void update(double seconds) override {
    age_ += seconds;
    redraw();
    if (age_ >= LIGHT_LASTS) remove();
  }

  void draw(Canvas& canvas) override {
    constexpr double FLASH = 0.25;
    const Rect room{Vec2(), size};
    // Climbs from 0 to 1 in the first 0.1 seconds and falls in the last 0.3: at 0.05 it is 0.5, at
    // 1.0 it is 1, at 1.24 it is 0.5 again. The clamped second term also keeps the growing first
    // one from passing 1.
    const double shines = std::min(age_ / LIGHT_RISES, std::clamp((LIGHT_LASTS - age_) / LIGHT_FADES, 0.0, 1.0));
    BoxStyle spill = BoxStyle::flat(CLEAR, ForgeRoom::RADIUS);
    spill.filled = false;
    spill.shadow = rgb(0xffb02e, 0.8 * shines);
    spill.shadow_size = 44;
    spill.border = rgb(0xffe9a0, shines);
    spill.border_width = 3;
    canvas.box(spill, room);
    if (age_ < FLASH) canvas.box(BoxStyle::flat(rgb(0xfffbe6, 0.8 * (1 - age_ / FLASH)), ForgeRoom::RADIUS), room);
    for (int i = 0; i < 90; i++) draw_spark(canvas, i);
    for (int i = 0; i < 9; i++) {
      // Star i starts 0.05 * i seconds late and lives for 0.7, so the last runs from 0.4 to 1.1
      // and is gone before the light. The sine lets it swell and shrink.
      const double time = std::clamp((age_ - 0.05 * i) / 0.7, 0.0, 1.0), far = 96 + 62 * maths::sine_hash(i + 9);
      if (time > 0 && time < 1) star(canvas, heart_ + Vec2::at_angle(0.7 * i + 0.4, far) * Vec2(1.25, 0.55), (9 + 11 * maths::sine_hash(i + 4)) * std::sin(time * maths::PI), rgb(0xfffbe6));
    }
  }

 private:
  // The way flown is the sum over time of a speed that decays by exp(-2.4 t), so no state is kept
  // between frames. A spark of speed 240 gets at most 56 + 240 / 2.4 = 156 away, before the fall
  // is added.
  void draw_spark(Canvas& canvas, int which) const {
    constexpr double BEGINS = 56, BRAKES = 2.4, FALLS = 120;
    const double life = 0.55 + 0.8 * maths::sine_hash(which + 31), left = 1 - age_ / life;
    if (left <= 0) return;
    const double speed = 240 + 640 * std::pow(maths::sine_hash(which + 77), 1.4), slowed = std::exp(-BRAKES * age_);
    // A hash of 0.5 sends the spark straight up, as y grows downwards; others spread to both sides
    // of that.
    const Vec2 way = Vec2::at_angle(-maths::PI / 2 + 5.2 * (maths::sine_hash(which + 1) - 0.5), 1);
    const Vec2 at = heart_ + way * (BEGINS + speed * (1 - slowed) / BRAKES) + Vec2(0, FALLS * age_ * age_);
    if (at.y > size.y) return;                   // below the room are words
    const float wide = float((1.2 + 3.2 * maths::sine_hash(which + 13)) * (0.4 + 0.6 * left));
    // The velocity that belongs to the position above; the fall of 120 t² gives 240 t. It only
    // sets the direction of the trail, whose length is six times the spark's width. The lower
    // bound of 1 avoids dividing by zero.
    const Vec2 moves = way * speed * slowed + Vec2(0, 2 * FALLS * age_);
    soft_dot(canvas, at, Vec2(wide, wide) * 4.5f, rgb(0xff9a2e, 0.6 * left));
    const Vec2 trail[] = {at - moves * (wide * 6 / std::max(moves.length(), 1.0f)), at};
    const Color inks[] = {rgb(0xffc04a, 0), rgb(0xfff6cc, std::min(1.0, 2 * left))};
    canvas.lines(trail, wide * 1.5f, inks);
  }

  const Vec2 heart_;
  double age_ = 0;
};

}  // namespace

ForgeRoom::ForgeRoom(Rect at, Vec2 heart) : heart_(heart) {
  place(at);
  pointer = Pointer::STOP;
  behind_ = &add<Control>();
  behind_->place({Vec2(), at.size()});
  behind_->clips = true;
  behind_->clip_radius = RADIUS;
  behind_->add<Drawing>([size = at.size(), heart](Canvas& canvas) { draw_walls(canvas, size, heart); });
}

// The prize needs its final size by now: the pivot is set to its centre, so that spring scales it
// about its middle.
void ForgeRoom::show(Control& prize) {
  prize_ = prize;
  prize.pivot = prize.size / 2;
}

void ForgeRoom::spring() {
  constexpr double SMALLER = 0.8, SECONDS = 0.25;
  if (!prize_ || !motion::on()) return;
  Control& prize = *prize_;
  prize.scale = Vec2(SMALLER, SMALLER);
  tween(prize).scale(prize, {1, 1}, SECONDS, Ease::BACK_OUT);
  // Ten stars on two rings, the even ones larger and farther out. They are drawn around the origin
  // and placed at the heart, so they grow from there. The fade, 0.15 late and 0.3 long, ends with
  // the growth at 0.45.
  Drawing& stars = add<Drawing>([](Canvas& canvas) {
    for (int i = 0; i < 10; i++) star(canvas, Vec2::at_angle(maths::TURN * i / 10, i % 2 ? 84 : 104), i % 2 ? 9 : 13, rgb(0xffe9a0));
  });
  stars.position = heart_;
  stars.scale = {0.5, 0.5};
  tween(stars).scale(stars, {1.1, 1.1}, 0.45, Ease::CUBIC_OUT).together().fade(stars, 0, 0.3).delay(0.15).call([&stars] { stars.remove(); });
}

// Added to the clipped layer, so it shines behind the prize and stops at the rim. It begins
// invisible and removes itself after fading.
void ForgeRoom::fill_with_light() {
  Control& light = behind_->add<Control>();
  light.place({Vec2(), size});
  sunlight(light, {Vec2(), size}, heart_, rgb(0xffc04a), {24, 480, 0.6f});
  light.add<Drawing>([heart = heart_](Canvas& canvas) {
    canvas.glow(heart, 300, rgb(0xffa02e, 0.55), rgb(0xff8a1e, 0));
    canvas.ring(heart, 150, 5, rgb(0xfff0b0, 0.4));
    canvas.ring(heart, 163, 2, rgb(0xfff0b0, 0.3));
    canvas.glow(heart, 120, rgb(0xfff6d8, 0.9), rgb(0xffd070, 0));
  }).blend = Blend::ADD;
  light.tint.a = 0;
  tween(light).fade(light, 1, LIGHT_RISES).wait(LIGHT_LASTS - LIGHT_RISES - LIGHT_FADES).fade(light, 0, LIGHT_FADES).call([&light] { light.remove(); });
}

void ForgeRoom::rejoice(Text words) {
  if (!prize_ || !motion::on()) return;
  fill_with_light();
  spring();
  add<Glory>(heart_);
  constexpr double COMES = 0.1, LARGER = 1.4;
  Label& shouted = shout(*this, std::move(words), heart_ + prize_->size * Vec2(0.74, -0.25), 70);
  shouted.z = OVER_PAGE + 1;
  shouted.rotation = -0.1;
  shouted.scale = Vec2(LARGER, LARGER);
  shouted.tint.a = 0;
  // Waiting 0.1, landing 0.15, staying 0.84 and fading 0.3 add up to 1.39, so the words leave with
  // the light.
  tween(shouted).wait(COMES).fade(shouted, 1, 0.05).together().scale(shouted, {1, 1}, 0.15, Ease::CUBIC_OUT)
      .wait(LIGHT_LASTS - COMES - 0.15 - LIGHT_FADES).fade(shouted, 0, LIGHT_FADES).call([&shouted] { shouted.remove(); });
}
