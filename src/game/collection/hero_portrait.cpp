/*
 * Puts a hero into a clipped frame in layers, each over the one before: backdrop, shadow, figure,
 * lids, white edge and sparkles. add_portrait() prefers a full portrait and falls back to a
 * cut-out; both ways end in stand(), which adds sway and blinking. Where the figure stands and how
 * it is cropped comes from data/crew_framing.json, how it moves from data/crew_idle.json. With
 * motion off there is no sway and no blink, and the sparkles hold still.
 */
#include "game/collection/hero_portrait.h"
#include <algorithm>
#include <cmath>
#include "base/maths.h"
#include "base/package.h"
#include "base/text.h"
#include "engine/canvas/beat.h"
#include "game/hub/game.h"
#include "game/look/light.h"
#include "game/look/motion.h"
#include "game/look/paper.h"
#include "game/look/rarity_ui.h"
#include "game/look/scene_art.h"
#include "game/look/ui_backdrop.h"

namespace hero_portrait {
namespace {

// ---- the figure ----

// Hair and shoulders move, feet stand. Short hair moves less.
Material swaying(double hair) {
  // The sway is measured in parts of the picture: with hair at 1 it is at most 0.0032 sideways, or
  // 3.2 pixels of 1000. `shown` scales the alpha and is what Blink sets on the lids. The copy
  // gives each figure values of its own.
  return Material::of("hero_sway", "float hair = 1.0; float shown = 1.0", R"(
    float high = smoothstep(0.85, 0.05, uv.y);
    vec2 sway = vec2(0.0032 * hair * high * sin(time * 1.5 + uv.y * 6.0), 0.0030 * high * sin(time * 2.4));
    vec4 here = picture(uv + sway);
    return vec4(here.rgb, here.a * shown);)").copy().set("hair", hair);
}

// Each hero blinks at a steady pace of their own. The closed eyes lie over the open ones and are seen for a moment.
class Blink : public Behaviour {
 public:
  // The pace comes from the hero's id, so it is the same at each visit: the remainder 0 to 179
  // gives 4.2 to 5.99 seconds, and 90 gives 5.1.
  explicit Blink(const std::string& hero) : period_(4.2 + double(text::hash(hero) % 180) / 100) {}

 protected:
  void update(double seconds) override {
    clock_ = std::fmod(clock_ + seconds, period_);
    const double shut = eyes(clock_);
    // Stores the new value and compares the old one, so the material is touched only while the
    // lids move. The control must be a PictureArea whose material knows "shown", as stand() sees
    // to.
    if (shut == std::exchange(shut_, shut)) return;
    auto& closed = static_cast<PictureArea&>(control());
    closed.visible = shut > 0;
    closed.material.set("shown", shut);
  }

 private:
  // How far the eyes are shut, from 0 to 1: they close within 0.085 seconds, stay shut until 0.14
  // and are open again at 0.255. At 0.1 the result is 1, at 0.1975 it is 0.5, and for the rest of
  // the period 0.
  static double eyes(double at) {
    constexpr double SHUT = 0.085, OPENS = 0.14, OPEN = 0.255;
    return at < OPENS ? maths::smoothstep(0, SHUT, at) : 1 - maths::smoothstep(OPENS, OPEN, at);
  }
  const double period_;
  double clock_ = 0.5, shut_ = 0;                        // nobody's eyes are closed when the page opens
};

constexpr float RIM = 3;  // of the frame: they stand on it

// In the middle and as high as the frame; whoever is wider, with hat, bow or fan, is smaller instead of cut.
Rect standing(Vec2 frame, Vec2 picture, const std::string& hero) {
  constexpr float BESIDE = RIM + 4;
  const Value framing = package::document("data/crew_framing.json"), figure = framing["bounds"][hero];
  const float left = float(figure[0].real()), wide = float(figure[2].real(picture.x)), room = frame.x - 2 * BESIDE;
  // The tighter of height and width decides. In a frame of 286 by 498 with a padding of 18, a
  // picture of 600 by 1200 whose figure is 500 wide gets min(480 / 1200, 272 / 500) = 0.4.
  const float scale = std::min((frame.y - float(framing["top_padding"].real())) / picture.y, room / wide);
  const Vec2 size = picture * scale;
  // Centres the whole picture, then shifts it as far as needed to keep the figure itself between
  // the side margins. The limits can't cross, because the scale already makes the figure no wider
  // than `room`.
  const float x = maths::clamp((frame.x - size.x) / 2, BESIDE - left * scale, BESIDE + room - (left + wide) * scale);
  return {x, frame.y - size.y - RIM, size.x, size.y};
}

// The closed eyes are a picture of the same size.
PictureArea& stand(Panel& frame, const Picture& picture, Rect at, const std::string& hero, const std::string& closed) {
  const Value idle = package::document("data/crew_idle.json")[hero];
  frame.add<Drawing>([at](Canvas& canvas) { soft_spot(canvas, {at.middle().x, at.bottom() - 5}, {at.width * 0.24f, 16}, rgb(0x14102c, 0.5)); });
  // Figure and lids get the same place and the same sway; otherwise the lids would slide off the
  // eyes.
  auto put = [&](const Picture& shown) -> PictureArea& {
    PictureArea& figure = frame.add<PictureArea>(shown, Canvas::STRETCH);
    figure.place(at);
    if (motion::on() && !idle.is_none()) figure.material = swaying(idle["hair"].real(1));
    return figure;
  };
  PictureArea& figure = named("CrewPortrait", put(picture));
  if (!motion::on() || !idle["blink"].flag() || !pictures::has(closed)) return figure;
  PictureArea& lids = named("ClosedEyes", put(pictures::load(closed)));
  // Hidden by hand, since Blink changes nothing until its value first differs from 0; without this
  // the eyes would be shut until the first blink.
  lids.visible = false;
  lids.attach<Blink>(hero);
  return figure;
}

PictureArea& stand_cut_out(Panel& frame, const std::string& path, const std::string& hero) {
  const Value framing = package::document("data/crew_framing.json");
  const Picture figure = scene_art::cutout(path, "", framing["bounds"][hero]);
  // The hero's own fraction comes first, then the common one, then the whole height.
  const double seen = framing["fractions"][hero].real(framing["thigh_fraction"].real(1));
  // At least one pixel high, because the width below is divided by it.
  const Vec2 part{figure.size().x, std::max(1.0f, std::round(figure.size().y * float(seen)))};
  // The height fills the frame below the padding and the width follows the proportions: a part of
  // 450 by 600 at a height of 480 becomes 360 wide, and in a frame of 286 starts at -37.
  const float high = frame.size.y - float(framing["top_padding"].real()), wide = high * part.x / part.y;
  const std::string idle = "assets/heroes/idle753/" + hero, open = idle + "_open.png";
  // An open-eyed picture is put into the rectangle worked out from the cut-out part, so it has to
  // show the same crop in the same proportions.
  return stand(frame, pictures::has(open) ? pictures::load(open) : figure.part({Vec2(), part}), {(frame.size.x - wide) / 2, frame.size.y - high, wide, high}, hero, idle + "_closed.png");
}

// ---- sparkles ----

struct Sparkle { std::string_view tier; int count; float size; double strength; Color ink; };
constexpr Sparkle SPARKLES[] = {{"sr", 26, 3.2f, 0.72, rgb(0xe7c5ff)}, {"ssr", 52, 4.6f, 0.92, rgb(0xf6d789)}, {"ur", 88, 6, 0.92, WHITE}};

class Sparkles : public Control {
 public:
  explicit Sparkles(const Sparkle& look) : look_(look) {
    name = "RaritySparkles";
    updating = true;
  }

 protected:
  void update(double seconds) override {
    if (!motion::on()) return;
    clock_ += seconds;
    // The clock runs on with each update, but drawing waits for the beat.
    if (beat_.due()) redraw();
  }

  void draw(Canvas& canvas) override {
    constexpr double EDGE = 12, GOLDEN = 2.39996;
    const double wide = size.x - 2 * EDGE, high = size.y - 2 * EDGE;
    for (int i = 0; i < look_.count; i++) {
      // Everything about a sparkle follows from its number and the clock, so nothing is stored for
      // each. The negative half of the sine is cut to 0, which leaves a sparkle dark about half
      // the time; squaring makes it swell late and fade early.
      const double s = GOLDEN * i, beat = std::max(0.0, std::sin(clock_ * (1.5 + 0.3 * (i % 3)) + s)), pulse = beat * beat;
      if (pulse < 0.02) continue;
      const double rise = 97 * s - clock_ * (9 + 3 * (i % 5));
      // As the clock grows `rise` falls, which moves the sparkle up. Taking off whole heights with
      // floor() wraps negative values too: -30 in a height of 474 becomes 444.
      const Vec2 at{EDGE + std::fmod(107 * s, wide) + 5 * std::sin(0.7 * clock_ + i), EDGE + rise - high * std::floor(rise / high)};
      // Sparkles in the upper middle, where the face is, keep only 0.18 of their strength.
      const bool on_face = at.x > 0.22f * size.x && at.x < 0.78f * size.x && at.y < 0.43f * size.y;
      const Color ink = look_.tier == "ur" ? Color::hsv(0.06 * clock_ + 0.13 * i, 0.42, 1) : look_.ink;
      const double seen = pulse * look_.strength * (on_face ? 0.18 : 1), reach = look_.size * (0.5 + pulse);
      soft_dot(canvas, at, Vec2(2.4, 2.4) * reach, ink.alpha(0.3 * seen));
      const Vec2 corners[] = {{0, -1}, {0.25, -0.25}, {1, 0}, {0.25, 0.25}, {0, 1}, {-0.25, 0.25}, {-1, 0}, {-0.25, -0.25}};
      // The star's corners are in units of 1; the transform scales them to `reach` and must be
      // popped before the disc, which is placed in the control's own coordinates.
      canvas.push(Transform::of(at, 0, Vec2(reach, reach)));
      canvas.polygon(corners, ink.alpha(seen));
      canvas.pop();
      if (look_.tier == "ur") canvas.disc(at, float(1 + pulse), WHITE.alpha(seen));
    }
  }

 private:
  // Points at a row of SPARKLES, which lasts as long as the program.
  const Sparkle& look_;
  Beat beat_{15};
  // With motion off it stays at 3, and that moment is the still picture.
  double clock_ = 3;
};

}  // namespace

// Returns null and adds nothing if neither picture exists, so a caller who uses the result has to
// check it.
PictureArea* add_portrait(Panel& frame, const std::string& path, const std::string& hero) {
  const std::string full = package::document("data/crew_idle.json")[hero]["portrait"].text("assets/heroes/v0842/" + hero + ".png");
  if (pictures::has(full)) {
    const Picture picture = pictures::load(full);
    return &stand(frame, picture, standing(frame.size, picture.size(), hero), hero, text::replace(full, ".png", "_closed.png"));
  }
  return pictures::has(path) ? &stand_cut_out(frame, path, hero) : nullptr;
}

Panel& create(Game& game, Node& parent, const std::string& tier, Rect at) {
  Panel& frame = named("CrewShowcase", game.panel(parent, at));
  frame.clips = true;
  frame.clip_radius = 18;
  const Rect inside = Rect(Vec2(), at.size()).grown(-2);
  // Without a backdrop the frame is filled with a lighter shade of the tier's colour.
  if (!ui_backdrop::add(frame, inside, ui_backdrop::portrait_path(), 16)) slip(frame, inside, rarity_ui::color(tier).lighter(0.6), 16);
  return frame;
}

void add_sparkles(Control& parent, const std::string& tier) {
  // Takes the parent's size as it is now, so the parent must be placed before.
  for (const Sparkle& look : SPARKLES) if (look.tier == tier) parent.add<Sparkles>(look).place({Vec2(), parent.size});
}

Panel& add(Game& game, Node& parent, Rect at, const std::string& hero, const std::string& tier) {
  Panel& frame = create(game, parent, tier, at);
  const Value& pictures = game.content["heroes"][hero]["assets"];
  add_portrait(frame, pictures["showcase_full"].text(pictures["portrait"].text()), hero);
  slip(frame, Rect(Vec2(), at.size()).grown(-2), CLEAR, 16, WHITE.alpha(0.9), 2);
  add_sparkles(frame, tier);
  return frame;
}

}  // namespace hero_portrait
