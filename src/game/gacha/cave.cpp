#include "game/gacha/cave.h"
#include <cmath>
#include "base/maths.h"
#include "engine/canvas/canvas.h"
#include "engine/tree/tween.h"
#include "game/look/light.h"
#include "game/look/motion.h"

namespace {

const std::string FOLDER = "assets/gems/v080/";
constexpr double BACK = -0.8, DOWN = 0.72;        // radians: how far the pickaxe is drawn back, and where it hits
constexpr float ORE = 244, AXE = 150;
constexpr Vec2 HANDLE{0.18, 0.86};                // where the pickaxe is held, in shares of its picture
constexpr Vec2 STANDS{-154, -40}, HITS{-52, -56}; // who swings it, and where it comes down, from the middle of the ore

// Rock as the whole game has it: round, with its light from the upper right.
void draw_stalactite(Canvas& canvas, Vec2 root, float width, float length, Color ink) {
  constexpr int STEPS = 40;
  for (auto [shift, size, tone] : {std::tuple(0.0f, 1.0f, ink), std::tuple(0.2f, 0.72f, ink.lighter(0.08))}) {
    for (int k = 0; k <= STEPS; k++) {
      const float t = float(k) / STEPS, r = width * std::pow(1 - 0.92f * t, 0.75f);
      canvas.disc(root + Vec2(r * shift, length * t * (1 - 0.1f * shift)), r * size, tone);
    }
  }
}

void draw_boulder(Canvas& canvas, Vec2 at, float r, Color ink) {
  canvas.disc(at, r, ink);
  canvas.glow(at + Vec2(0.3, -0.42) * r, r * 0.62f, ink.lighter(0.42).alpha(0.75), ink.lighter(0.3).alpha(0));
}

}  // namespace

void float_loop(Item& thing, float rise, double period, Item* shadow, double delay) {
  constexpr double TILT = 0.05, SMALLEST = 0.78, PALEST = 0.7;
  if (!motion::on()) return;
  after(thing, delay, [&thing, rise, period, shadow] {
    tween(thing).value(0, maths::TURN, period, [&thing, rise, shadow](double angle) {
      const double high = (1 - std::cos(angle)) / 2;
      thing.shift = {0, -rise * high};
      thing.rotation = TILT * std::sin(angle);
      if (!shadow) return;
      shadow->scale = Vec2(1, 1) * (1 - (1 - SMALLEST) * high);
      shadow->tint.a = float(1 - (1 - PALEST) * high);
    }).loop();
  });
}

Cave::Cave(Rect at, Vec2 heart, float times) : heart_(heart), size_(times) {
  place(at);
  clips = true;
  clip_radius = RADIUS;
  add_rock();
  add_crystals();
  add_ore();
  add_stars();
}

void Cave::add_rock() {
  add<Drawing>([this](Canvas& canvas) {
    const float wide = size.x, high = size.y, horizon = high * 0.62f;
    canvas.gradient({0, 0, wide, horizon}, rgb(0x1c2a5c), rgb(0x2a2560), rgb(0x3f6f9a), rgb(0x2f8a94));
    canvas.gradient({0, horizon, wide, high - horizon}, rgb(0x2f8a94), rgb(0x3f6f9a), rgb(0x1f2f62), rgb(0x1f2f62));
    canvas.glow(heart_ - Vec2(0, 24), 330 * size_, rgb(0x7af0e6, 0.7), rgb(0x4ab0d8, 0));
    for (int i = 0; 34 + 88 * i < wide + 40; i++) draw_stalactite(canvas, {34 + 88 * i, -16}, 26, 70 + 66 * maths::sine_hash(i + 4), rgb(0x3a62a6));
    for (int i = 0; 118 * i < wide + 50; i++) draw_stalactite(canvas, {-4 + 118 * i, -24}, 42, 56 + 50 * maths::sine_hash(i + 14), rgb(0x2b3f88));
    for (int i = 0; 92 * i < wide + 90; i++) draw_boulder(canvas, {10 + 92 * i, high + 6 - 16 * maths::sine_hash(i + 24)}, 66 + 16 * maths::sine_hash(i + 7), rgb(0x3470a4));
    for (int i = 0; 108 * i < wide + 110; i++) draw_boulder(canvas, {-24 + 108 * i, high + 40 - 14 * maths::sine_hash(i + 34)}, 74, rgb(0x2c4c90));
  });
  sunlight(*this, {Vec2(), size}, {heart_.x, -60}, rgb(0xbdfff2, 0.45), {26, 760, 0.5f, 0, 0.03f});
}

void Cave::add_crystals() {
  struct Crystal { const char* file; float beside, above_foot, size, turn; Color light; };
  static constexpr Crystal ALL[] = {{"gem_fragment", -122, 128, 74, -0.25f, rgb(0x6af0e0)}, {"gem_fragment", 64, 116, 60, 0.3f, rgb(0xd08aff)}, {"shards", -36, 86, 58, 0, rgb(0xff9ad6)}};
  auto place_of = [this](const Crystal& one) { return Vec2(heart_.x + one.beside, size.y - one.above_foot); };
  add<Drawing>([place_of](Canvas& canvas) {
    for (const Crystal& one : ALL) canvas.glow(place_of(one) + Vec2(one.size, one.size) / 2, one.size * 1.3f, one.light.alpha(0.6), one.light.alpha(0));
  }).blend = Blend::ADD;
  for (const Crystal& one : ALL) {
    PictureArea& crystal = add<PictureArea>(pictures::load(FOLDER + one.file + ".png"));
    crystal.place({place_of(one), {one.size, one.size}});
    crystal.pivot = Vec2(one.size, one.size) / 2;
    crystal.rotation = one.turn;
  }
}

void Cave::add_ore() {
  const float ore = ORE * size_, axe = AXE * size_;
  shadow_ = &add<Drawing>([times = size_](Canvas& canvas) { soft_spot(canvas, {}, Vec2(120, 18) * times, rgb(0x0d1238, 0.75)); });
  shadow_->position = heart_ + Vec2(0, 138 * size_);
  add<Drawing>([this](Canvas& canvas) { canvas.glow(heart_, 190 * size_, rgb(0xd9fff6, 0.85), rgb(0x7af0e6, 0)); });

  ore_ = &named("GemOre", add<PictureArea>(pictures::load(FOLDER + "ore.png")));
  ore_->place({heart_ - Vec2(ore, ore) / 2, {ore, ore}});
  ore_->pivot = {ore / 2, ore * 0.8f};
  inner_light_ = &ore_->add<Drawing>([ore](Canvas& canvas) {
    canvas.glow({ore * 0.5f, ore * 0.46f}, ore * 0.5f, rgb(0xffe9a0, 0.6), rgb(0xff8ad0, 0));
    for (int i = 0; i < 9; i++) star(canvas, Vec2(ore, ore) * 0.48 + Vec2::at_angle(0.7 * i, ore * (0.16 + 0.2 * maths::sine_hash(i + 5))), ore * 0.06, WHITE);
  });
  inner_light_->blend = Blend::ADD;
  inner_light_->tint.a = 0;

  axe_ = &named("PickAxe", add<PictureArea>(pictures::load(FOLDER + "pick_axe.png")));
  axe_->place({heart_ + Vec2(2, -178) * size_, {axe, axe}});
  axe_->shadow = rgb(0x0d1238, 0.5);
  axe_->pivot = Vec2(axe, axe) / 2;
  axe_->rotation = 0.25;
}

void Cave::add_stars() {
  add<Drawing>([this](Canvas& canvas) {
    for (int i = 0; i < 9; i++) star(canvas, heart_ + Vec2::at_angle(0.75 * i + 0.2, size_ * (96 + 50 * maths::sine_hash(i + 3))), 6 + 10 * maths::sine_hash(i + 9), i % 3 ? WHITE : rgb(0xc9fff4));
    for (int i = 0; i < 34; i++) {
      const Vec2 at = heart_ + Vec2(270 * size_ * (maths::sine_hash(i + 61) - 0.5), 470 * (maths::sine_hash(i + 81) - 0.5));
      canvas.glow(at, 5, rgb(0xbdfff2, 0.7), rgb(0xbdfff2, 0));
      canvas.disc(at, 1.2f, WHITE);
    }
  });
}

void Cave::rest() { float_loop(*ore_, 7, 1.6, shadow_); }

void Cave::take_up() {
  axe_->mirrored = true;
  axe_->pivot = axe_->size * HANDLE;
  axe_->position = heart_ + STANDS * size_ - axe_->pivot;
  draw_back(0);
}

void Cave::draw_back(double share) { axe_->rotation = DOWN + (BACK - DOWN) * share; }
void Cave::come_down(double share) { axe_->rotation = BACK + (DOWN - BACK) * share; }

void Cave::hit(double light) {
  constexpr double EASES = 0.13, GROWS = 0.3, FADES = 0.35;
  const float side = 190 * size_;
  ore_->scale = {1.035, 0.97};
  tween(*ore_).scale(*ore_, {1, 1}, EASES, Ease::QUAD_OUT);
  inner_light_->tint.a = float(light);
  PictureArea& chips = add<PictureArea>(pictures::load(FOLDER + "ore_chips.png"));
  chips.place({heart_ + HITS * size_ - Vec2(side, side) / 2, {side, side}});
  chips.pivot = Vec2(side, side) / 2;
  chips.scale = {0.5, 0.5};
  tween(chips).scale(chips, {1.3, 1.3}, GROWS, Ease::QUAD_OUT).together().fade(chips, 0, FADES).call([&chips] { chips.remove(); });
  Drawing& spark = add<Drawing>([times = size_](Canvas& canvas) {
    canvas.glow({}, 90 * times, rgb(0xfff6d0, 0.95), rgb(0xffd070, 0));
    star(canvas, {}, 64 * times, WHITE);
  });
  spark.position = chips.position + chips.pivot;
  tween(spark).fade(spark, 0, 0.2).call([&spark] { spark.remove(); });
}
