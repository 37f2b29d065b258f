// How much of a frame the drawing takes: our own work, without the time that OpenGL needs.
#include "engine/canvas/canvas.h"
#include <algorithm>
#include "measured_window.h"

namespace {

class Sprite : public Item {
 public:
  Sprite(const Picture& picture, int number) : picture_(picture), at_(float(number % 128) * 10, float(number / 128) * 9), phase_(float(number)) {
    tint = Color::hsv(number * 0.01, 0.5, 1);
  }

 protected:
  void draw(Canvas& canvas) override { canvas.picture(picture_, {-16, -16, 32, 32}); }
  void update(double seconds) override {
    phase_ += float(seconds);
    position = at_ + Vec2(phase_ - std::floor(phase_), 0.5f) * 8;
  }

 private:
  Picture picture_;
  Vec2 at_;
  float phase_;
};

void pictures_10000(benchmark::State& state) {
  MeasuredWindow window(state);
  if (!window.renderer) return;
  Picture picture(Image(32, 32, {1, 0.5, 0.25, 1}));
  for (int i = 0; i < 10000; i++) window.tree.root().add<Sprite>(picture, i);
  window.frame();
  window.measure(state);
}
BENCHMARK(pictures_10000)->Apply(frames<200>);

void page_rest(benchmark::State& state) {
  MeasuredWindow window(state);
  if (!window.renderer) return;
  BoxStyle style = BoxStyle::flat({1, 1, 1, 0.6}, 12);
  style.shadow = {0, 0, 0, 0.3}, style.shadow_size = 6;
  for (int i = 0; i < 500; i++) {
    auto& box = window.tree.root().add<Drawing>([=](Canvas& canvas) { canvas.box(style, {0, 0, 50, 30}); });
    box.position = {i % 25 * 51, i / 25 * 35};
    for (int k = 0; k < 2; k++) box.add<Drawing>([=](Canvas& canvas) { canvas.disc({10 + k * 20, 15}, 8, WHITE); });
  }
  for (int i = 0; i < 3; i++) window.frame();
  uint64_t before = window.tree.redraws();
  window.measure(state);
  state.counters["lists_rebuilt"] = double(window.tree.redraws() - before);
  state.counters["repeated"] = window.renderer->costs().repeated;
}
BENCHMARK(page_rest)->Apply(frames<500>);

// The shapes of a fight: each effect draws itself anew in every frame.
class Effect : public Item {
 public:
  explicit Effect(int number) : phase_(float(number) * 0.37f) { position = {number * 37 % 1280, number * 91 % 720}; }

 protected:
  void draw(Canvas& canvas) override {
    float r = 10 + 8 * (phase_ - std::floor(phase_));
    canvas.glow({}, r * 2, {1, 0.9, 0.6, 0.5}, {1, 0.9, 0.6, 0});
    canvas.ring({}, r, 3, WHITE);
    canvas.arc({}, r, 0, 2, 4, {1, 0.5, 0, 1});
    Vec2 streak[] = {{-r, 0}, {0, r}, {r, 0}};
    canvas.lines(streak, 3, {1, 1, 1, 0.5});
    canvas.push(Transform::of({}, phase_));
    Vec2 star[] = {{0, -r}, {3, -3}, {r, 0}, {3, 3}, {0, r}, {-3, 3}, {-r, 0}, {-3, -3}};
    canvas.polygon(star, WHITE);
    canvas.pop();
  }
  void update(double seconds) override { phase_ += float(seconds), redraw(); }

 private:
  float phase_;
};

void effects_300(benchmark::State& state) {
  MeasuredWindow window(state);
  if (!window.renderer) return;
  for (int i = 0; i < 300; i++) window.tree.root().add<Effect>(i).blend = i % 2 ? Blend::ADD : Blend::NORMAL;
  window.measure(state);
}
BENCHMARK(effects_300)->Apply(frames<200>);

// Numbers that rise over a fight: signs from one sheet, each with its rim beneath all faces, hopping and growing by itself.
class Numbers : public Item {
 public:
  Numbers() {
    const Picture sheet(Image(1200, 576, {1, 0.5, 0.25, 1}));
    for (int i = 0; i < 90; i++) signs_.push_back(sheet.part({i % 15 * 80, i / 15 * 96, 80, 96}));
  }

 protected:
  void draw(Canvas& canvas) override {
    for (int i = 0; i < 300; i++) {
      const float age = phase_ + float(i) * 0.37f, rise = age - std::floor(age);
      const Vec2 at{i * 37 % 1280, i * 91 % 720 - rise * 40};
      for (int layer : {0, 30}) {
        for (int k = 0, digits = 3 + i % 4; k < digits; k++) {
          const double hop = std::max(0.0f, std::sin(rise * 20 - float(k))), grown = 0.3 * (1 + 0.2 * hop);
          canvas.picture(signs_[size_t(layer + (i * 7 + k) % 10)], {at + Vec2(k * 13, -10 * hop), Vec2(80, 96) * grown}, WHITE.alpha(1 - rise));
        }
      }
    }
  }
  void update(double seconds) override { phase_ += float(seconds), redraw(); }

 private:
  std::vector<Picture> signs_;
  float phase_ = 0;
};

void numbers_300(benchmark::State& state) {
  MeasuredWindow window(state);
  if (!window.renderer) return;
  window.tree.root().add<Numbers>();
  window.measure(state);
}
BENCHMARK(numbers_300)->Apply(frames<200>);

}  // namespace
