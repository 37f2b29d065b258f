#include "game/items/hammer.h"
#include <array>
#include <cmath>
#include "base/maths.h"
#include "engine/canvas/canvas.h"
#include "engine/tree/tween.h"
#include "game/hub/game.h"
#include "game/items/forge_room.h"
#include "game/look/dusk.h"
#include "game/look/light.h"
#include "game/look/motion.h"
#include "game/look/shout.h"
#include "game/sound/game_audio.h"

namespace hammer {
namespace {

// The sheet of the hammer: it swings twice. What lies beneath the blow is cut off, since the piece lies there.
constexpr int FRAMES = 6;
constexpr float SIDE = 256, CUT_AT = 168;
constexpr Vec2 HITS{84, 166}, BESIDE_HEART{-6, 2};  // where in its picture the hammer comes down, and where on the piece
constexpr double FRAME = 0.08, STROKE = FRAMES * FRAME, HIT_AT = 3 * FRAME;
constexpr std::array<double, 2> KNOCKS = {0.18, 0.66};
constexpr double LIGHT_AGAIN = 1.6, FADES = 2.05, ENDS = 2.35;
constexpr int OVER_SPARKS = 60;

struct Ribbon { Color deep, dark, light, rim; };
constexpr Ribbon GREEN{rgb(0x14603f), rgb(0x1e8254), rgb(0x46c07e), rgb(0xffe9a0)}, GREY{rgb(0x4a4652), rgb(0x6b6674), rgb(0x948f9d), rgb(0xe2dee8)};

void draw_ribbon(Canvas& canvas, const Ribbon& ink) {
  constexpr float WIDE = 316, HIGH = 58;
  for (float side : {-1.0f, 1.0f}) {
    const float x = side * WIDE * 0.43f;
    const Vec2 tail[] = {{x, -HIGH * 0.28f}, {x + side * WIDE * 0.19f, -HIGH * 0.28f}, {x + side * WIDE * 0.145f, HIGH * 0.2f}, {x + side * WIDE * 0.19f, HIGH * 0.68f}, {x, HIGH * 0.68f}};
    canvas.polygon(tail, ink.dark);
    const Vec2 fold[] = {{x, HIGH * 0.5f}, {x + side * WIDE * 0.07f, HIGH * 0.5f}, {x, HIGH * 0.68f}};
    canvas.polygon(fold, ink.deep);
  }
  BoxStyle band = BoxStyle::flat(ink.light, 10);
  band.border = ink.rim;
  band.border_width = {2.5f, 0, 2.5f, 0};
  band.sheen = 0.35f;
  band.shadow = rgb(0x3a1236, 0.5);
  band.shadow_size = 14;
  band.shadow_offset = {0, 7};
  canvas.box(band, {-WIDE / 2, -HIGH / 2, WIDE, HIGH});
}

class Feedback : public Control {
 public:
  Feedback(Game& game, ForgeRoom& room, const Blow& blow, std::function<void()> told)
      : game_(game), room_(room), blow_(blow), told_(std::move(told)), dusk_(blow.dusk) {
    name = NAME;
    z = OVER_SPARKS;
    place(room.rect());
    swing_ = &add<Control>();
    swing_->position = room.heart() + BESIDE_HEART;
    const Picture sheet = pictures::load("assets/ui/forge/hammer.png");
    for (int i = 0; i < FRAMES; i++) frames_[size_t(i)] = sheet.part({SIDE * float(i), 0, SIDE, CUT_AT});
    hammer_ = &swing_->add<PictureArea>();
    hammer_->place({Vec2() - HITS, Vec2(SIDE, CUT_AT)});
    hammer_->shadow = rgb(0x1a0a20, 0.4);
    sparks_ = &swing_->add<Drawing>([this](Canvas& canvas) { draw_knock(canvas); });
    if (!motion::on()) age_ = TOLD;
  }
  double dusk() const { return dusk_; }

 protected:
  void enter() override { darken(0); }

  void update(double seconds) override {
    const double before = std::exchange(age_, age_ + seconds);
    for (double at : KNOCKS) if (before < at && age_ >= at && game_.sfx) game_.sfx->play("forge_hammer");
    if (age_ < TOLD) swing();
    else if (told_) tell();
    darken(seconds);
    if (age_ >= ENDS) remove();
  }

 private:
  double since_hit() const { return std::fmod(age_, STROKE) - HIT_AT; }

  void swing() {
    hammer_->picture = frames_[size_t(std::min(FRAMES - 1, int(std::fmod(age_, STROKE) / FRAME)))];
    sparks_->redraw();
    const double squashed = since_hit() < 0 ? 0 : 0.09 * std::exp(-13 * since_hit());
    if (Control* prize = room_.prize()) prize->scale = {1 + squashed, 1 - squashed};
  }

  void draw_knock(Canvas& canvas) const {
    constexpr double LASTS = 0.22;
    const double time = since_hit() / LASTS;
    if (age_ >= TOLD || time < 0 || time >= 1) return;
    soft_dot(canvas, {}, Vec2(110, 80), rgb(0xffd070, 0.9 * (1 - time)));
    star(canvas, {}, 60 * (1 - time), rgb(0xfffbe6));
    for (int i = 0; i < 18; i++) {
      const Vec2 way = Vec2::at_angle(maths::PI * (0.95 + 1.1 * i / 17), 1);
      const double far = 34 + 130 * maths::sine_hash(i + 3) * std::sqrt(time);
      canvas.line(way * far, way * (far + 24 * (1 - time)), 3, rgb(0xfff0b0, 1 - time));
    }
  }

  void tell() {
    swing_->visible = false;
    if (Control* prize = room_.prize()) prize->scale = {1, 1};
    if (game_.sfx) game_.sfx->play(blow_.success ? "forge_success" : "forge_failed");
    std::exchange(told_, nullptr)();
    if (blow_.success) room_.rejoice(fill(exact("+%d"), blow_.level));
    else shake();
    add_ribbon();
  }

  void shake() {
    constexpr float FAR = 4;
    Control* prize = room_.prize();
    if (!prize || !motion::on()) return;
    tween(*prize).value(1, 0, 0.35, [prize](double left) { prize->shift = {FAR * left * std::sin(left * 8 * maths::PI), 0}; });
  }

  void add_ribbon() {
    constexpr double SMALLER = 0.55, GROWS = 0.2;
    Control& banner = add<Control>();
    banner.position = {room_.heart().x, size.y - 36};
    banner.add<Drawing>([ink = blow_.success ? GREEN : GREY](Canvas& canvas) { draw_ribbon(canvas, ink); });
    if (blow_.success) shout(banner, "SUCCESS", {22, -1}, 42, {rgb(0x0f4a30), {WHITE, rgb(0xfff6d0), rgb(0xffe9a0)}});
    else shout(banner, both("NOT YET", "ยังไม่สำเร็จ"), {22, -1}, 36, {rgb(0x3a3644), {WHITE, rgb(0xf6f3fa), rgb(0xd9d4e2)}});
    PictureArea& seal = game_.picture(banner, blow_.success ? "assets/ui/forge/success.png" : "assets/ui/forge/failed.png", {-190, -52, 100, 100});
    seal.pivot = {50, 50};
    seal.rotation = -0.14;
    seal.shadow = rgb(0x3a1236, 0.45);
    if (motion::on()) {
      banner.scale = Vec2(SMALLER, SMALLER);
      tween(banner).scale(banner, {1, 1}, GROWS, Ease::BACK_OUT);
    }
    tween(banner).wait(FADES - TOLD).fade(banner, 0, ENDS - FADES);
  }

  // Multiplied, so that the page stays warm. Its light comes back before the moment is over.
  void darken(double seconds) {
    constexpr double FALLS = 0.15, RISES = 0.3;
    const bool dark = motion::on() && age_ < (blow_.success ? LIGHT_AGAIN : TOLD);
    dusk_ = maths::toward(dusk_, dark, seconds / (dark ? FALLS : RISES));
    Item* sheet = room_.parent()->as_item();
    Item* page = sheet->parent()->as_item();
    const Color shade = WHITE.mix(EVENING, dusk_);
    page->own_tint = shade;
    for (const auto& child : page->children()) {
      Item* item = child->as_item();
      if (item && item != sheet) item->tint = shade.alpha(item->tint.a);
    }
  }

  Game& game_;
  ForgeRoom& room_;
  const Blow blow_;
  std::function<void()> told_;
  std::array<Picture, FRAMES> frames_;
  Control* swing_ = nullptr;
  PictureArea* hammer_ = nullptr;
  Drawing* sparks_ = nullptr;
  double age_ = 0, dusk_ = 0;
};

}  // namespace

void strike(Game& game, ForgeRoom& room, const Blow& blow, std::function<void()> told) {
  room.parent()->add<Feedback>(game, room, blow, std::move(told));
}

double dusk(const Game& game) {
  const Feedback* now = game.modal ? game.modal->find_kind<Feedback>() : nullptr;
  return now ? now->dusk() : 0;
}

}  // namespace hammer
