#include "game/gacha/card_pack.h"
#include "base/maths.h"
#include "game/look/light.h"

namespace {

// Along the seam the pack tears in teeth.
constexpr int TEETH = 17;
constexpr double SEAM = 0.195, TOOTH = 0.007;   // shares of its height

}  // namespace

CardPack::CardPack(Rect at, bool rare)
    : picture_(pictures::load("assets/gacha/pack.png")), back_(pictures::load(rare ? "assets/gems/v080/card_back_rare.png" : "assets/gems/v080/card_back.png")) {
  name = "RecruitPack";
  place(at);
  pivot = at.size() / 2;
}

// Three of them rise out of it, as a fan.
void CardPack::draw_cards(Canvas& canvas) const {
  const Vec2 card = Vec2(0.56, 0.56) * size, foot{size.x / 2, size.y * 0.9f};
  for (double turn : {-0.16, 0.16, 0.0}) {
    canvas.push(Transform::of(foot, turn * (0.4 * tear + 0.6 * rise)));
    canvas.picture(back_, {-card.x / 2, -card.y * 1.02 - size.y * (0.1 * tear + 0.17 * rise) - (turn == 0 ? 10 : 0), card.x, card.y});
    canvas.pop();
  }
}

void CardPack::draw(Canvas& canvas) {
  if (!picture_) return;
  std::vector<Vec2> seam;
  for (int i = 0; i < TEETH; i++) seam.push_back(Vec2(double(i) / (TEETH - 1), SEAM + (i % 2 ? TOOTH : -TOOTH)) * size);
  auto piece = [&](float edge, double opacity) {
    std::vector<Vec2> points = seam, uv;
    points.push_back({size.x, edge});
    points.push_back({0, edge});
    for (Vec2 point : points) uv.push_back(point / size);
    canvas.polygon(points, uv, picture_, WHITE.alpha(opacity));
  };
  soft_spot(canvas, {size.x / 2, size.y + 4}, {size.x * 0.5f, 16}, rgb(0x14062c, 0.5 * (1 - tear)));
  if (tear > 0) draw_cards(canvas);
  canvas.push(Transform::of({0, 38 * tear}));
  piece(size.y, 1);
  canvas.pop();
  const Vec2 middle = Vec2(0.5, SEAM / 2) * size;
  canvas.push(Transform::of(middle + Vec2(180, -100) * tear, -0.34 * tear) * Transform::of(-middle));
  piece(0, 1 - maths::smoothstep(0.6, 1, tear));
  canvas.pop();
  if (tear > 0 && tear < 0.65) canvas.lines(seam, 2, WHITE.alpha(0.8 * (1 - tear)));
}

MachineLight::MachineLight(Vec2 room, bool rare) : rare_(rare) {
  name = "GachaMachineLight";
  place({Vec2(), room});
  rays_ = &sunlight(*this, {Vec2(), size}, size / 2, rare ? rgb(0xffd470) : rgb(0x7af0a8), {.count = rare ? 20.0f : 11.0f, .reach = rare ? 420.0f : 300.0f, .width = 0.5f, .turn = 0.4f});
  rays_->tint.a = 0;
}

void MachineLight::update(double seconds) {
  age_ += seconds;
  visible = strength > 0;
  if (!visible) return;
  rays_->tint.a = float(std::min(1.0, 0.75 * strength));
  redraw();
}

void MachineLight::draw(Canvas& canvas) {
  const Color ink = rare_ ? rgb(0xffbc27) : rgb(0x22d96b), spark = ink.lighter(0.55);
  const double beat = strength * (0.86 + 0.14 * std::sin(19 * age_)), reach = rare_ ? 250 : 190;
  const Vec2 heart = size / 2;
  soft_dot(canvas, heart, Vec2(reach, reach), ink.alpha(std::min(1.0, 0.6 * beat)));
  for (int i = 0; i < (rare_ ? 40 : 20); i++) {
    const double way = maths::fract(0.5 * age_ + 0.137 * i);
    star(canvas, heart + Vec2::at_angle(2.39996 * i, 45 + 200 * way), 5 + 6 * maths::sine_hash(i + 1), spark.alpha(std::min(1.0, std::sin(maths::PI * way) * beat)));
  }
}
