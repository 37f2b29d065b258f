#include "game/farm/stove.h"
#include <cmath>
#include "base/maths.h"
#include "game/look/icon_visual.h"
#include "game/look/light.h"

Stove::Stove(Pages& game, Vec2 at, const std::string& dish) {
  name = "Stove";
  place({at, SIZE});
  clips = true;
  clip_radius = 14;
  game.picture(*this, "assets/farm/v088/kitchen_wall.png", {Vec2(), SIZE});
  icon_visual::shadow(game.picture(*this, "assets/heroes/rose/portrait.png", {-22, -6, 182, 182}));
  game.picture(*this, "assets/farm/v088/kitchen_oven.png", {Vec2(), SIZE});
  float x = 112;
  for (const char* fire : {"fire_0", "fire_2", "fire_1"}) {
    PictureArea& flame = game.picture(*this, "assets/vfx/heroes736/" + std::string(fire) + ".png", {x, 158, 54, 62});
    flame.pivot = {27, 58};
    flames_.push_back(&flame);
    x += 39;
  }
  Drawing& glow = add<Drawing>([](Canvas& canvas) { soft_spot(canvas, {178, 168}, {120, 70}, rgb(0xff9a3a, 0.5)); });
  glow.blend = Blend::ADD;
  glow_ = &glow;
  add<Drawing>([](Canvas& canvas) { soft_spot(canvas, {178, 144}, {60, 6}, rgb(0x1d0f20, 0.8)); });
  game.picture(*this, dish, {118, 31, 120, 120});
  add<Living>([this](Canvas& canvas, double clock) { draw_steam(canvas, clock); });
  update(0);
}

void Stove::update(double seconds) {
  constexpr double RISES = 0.2, EMBERS = 0.62;
  if (motion::on()) clock_ += seconds;
  heat_ = maths::toward(heat_, wanted_, seconds / RISES);
  if (!beat_.due()) return;
  const double high = maths::mix(EMBERS, 1.12, heat_);
  for (size_t i = 0; i < flames_.size(); i++) flames_[i]->scale = Vec2(0.8 + 0.2 * high, high * (1 + 0.07 * std::sin((9 + double(i)) * clock_ + 2 * double(i))));
  glow_->tint.a = float(0.55 + 0.45 * heat_);
}

// One thread while it waits, four while it cooks, and sparks.
void Stove::draw_steam(Canvas& canvas, double clock) const {
  constexpr int POINTS = 14, THREADS = 4;
  for (int thread = 0; thread < THREADS; thread++) {
    const double strong = thread == 1 ? 0.62 : 0.62 * heat_;
    if (strong <= 0) continue;
    Vec2 line[POINTS];
    Color wide[POINTS], thin[POINTS];
    for (int i = 0; i < POINTS; i++) {
      const double way = i / (POINTS - 1.0);
      line[i] = {150 + 20 * thread + 9 * std::sin(5.4 * way + 1.9 * thread - 1.6 * clock) * (0.4 + way), 56 - (50 + 9 * (thread % 2)) * way};
      thin[i] = WHITE.alpha(strong * std::sin(maths::PI * std::pow(way, 0.7)));
      wide[i] = thin[i].faded(0.4);
    }
    canvas.lines(line, 13, wide);
    canvas.lines(line, 5, thin);
  }
  for (int k = 0; k < 9 && heat_ > 0; k++) {
    const double way = maths::fract(0.9 * clock + 0.37 * k);
    canvas.disc({112 + (47 * k) % 132, 150 - 110 * way}, 1.3f, rgb(0xffc04a, 0.8 * heat_ * (1 - way)));
  }
}
