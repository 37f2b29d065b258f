// One moment of a fight, held still: who stands where in which frame, what flies, what was hit and for how much.
// The game decides these things; here they are set by hand, so that two pictures can be compared.
#pragma once
#include "base/maths.h"
#include "base/package.h"
#include "engine/canvas/animation.h"
#include "game/fight/enemy_frames.h"
#include "game/hub/game.h"
#include "game/look/hero_assets.h"
#include "game/look/light.h"
#include "game/look/scene_art.h"
#include "game/look/ui_fonts.h"
#include "game/rules/monster_sets.h"

namespace battle_moment {

inline Vec2 pair(const Value& list) { return {list[0].real(), list[1].real()}; }

// ---- monsters ----

struct Stand {
  std::string cast;            // stage_01
  int place;                   // 0 to 2: its monsters; 3: its boss
  Vec2 at;                     // where its feet stand
  const char* clip = "walk";
  int frame = 0;
  double health = 1;           // below 1 it shows its bar; a boss always does
  double shield = 0;
  bool at_wall = false;        // set for who has no x of their own: they stand where monsters stop, and strike
};

class Monster : public Item {
 public:
  explicit Monster(const Stand& stand) : stand_(stand) {
    const Value set = monster_sets::sets()[stand.cast];
    const Value look = stand.place < 3 ? set["normal"][size_t(stand.place)] : set["boss"];
    boss_ = stand.place == 3;
    const std::string sheet = look["sheet"].text();
    const Value entry = enemy_frames::info(sheet);
    const Vec2 canvas = pair(entry["canvas"]), body = pair(entry["body"]);
    const double size = look["height"].real() / body.y;
    width_ = float(body.x * size), height_ = look["height"].real();
    position = stand.at;
    auto& figure = add<AnimatedPicture>(enemy_frames::frames(sheet));
    figure.centred = false;
    figure.scale = {size, size};
    figure.position = Vec2(-canvas.x / 2, entry["foot"].real() - canvas.y) * size;
    figure.play(stand.clip);
    figure.pause();
    figure.show_frame(stand.frame);
    if (std::string_view(stand.clip) == "hit") figure.tint = boss_ ? Color(1.14, 1.08, 1.04) : Color(1.35, 1.25, 1.2);  // struck: for 0.06 s nearly white
  }

 protected:
  void draw(Canvas& canvas) override {
    const bool dying = std::string_view(stand_.clip) == "death";
    const Vec2 feet = boss_ ? Vec2(2, 1) : Vec2(-0.06 * width_, 0), flat(width_, 0.26 * width_);
    const Color danger = rgb(0xff4a3d), shade = boss_ ? Color(0.1, 0.08, 0.2, 0.42) : Color(0.16, 0.05, 0.2, 0.36);
    if (stand_.at_wall) soft_spot(canvas, feet, flat * 0.95, danger.alpha(0.8));  // whoever hurts the wall stands in red
    soft_spot(canvas, feet, flat * 0.44, shade);
    if (dying || (!boss_ && stand_.health >= 1 && stand_.shield <= 0)) return;
    const float w = 0.78f * width_, high = boss_ ? 8 : 5, total = float(std::max(1.0, stand_.health + stand_.shield));
    const Rect bar{-w / 2, -height_ - 12 - high, w, high};
    BoxStyle back = BoxStyle::flat(rgb(0x2b1238, 0.86), high / 2 + 2);
    if (boss_) back.border = rgb(0xffe3a0), back.border_width = 1.5f;
    canvas.box(back, bar.grown(boss_ ? 3 : 1.5));
    BoxStyle fill = BoxStyle::flat(boss_ ? rgb(0xff5a4e) : rgb(0x6fdc7a), high / 2);
    fill.sheen = 0.45f;
    canvas.box(fill, {bar.x, bar.y, bar.width * float(stand_.health) / total, high});
    if (stand_.shield > 0) canvas.box(BoxStyle::flat(rgb(0xf4f7ff), high / 2), {bar.x + bar.width * float(stand_.health) / total, bar.y, bar.width * float(stand_.shield) / total, high});
  }

 private:
  Stand stand_;
  bool boss_ = false;
  float width_ = 0;
  double height_ = 0;
};

// ---- the hero on the wall ----

class Hero : public Item {
 public:
  Hero(const std::string& id, const std::string& clip, double progress) : visual_(package::document("data/scene_art.json")["hero_visuals"][id]) {
    assets_.read("assets/heroes/" + id + "/manifest.json");
    const Picture still = scene_art::cutout(visual_["field_file"].text(), scene_art::ROOT, visual_["field_bounds"]);
    size_ = still.size() * (visual_["field_width"].real() / still.size().x);
    shown_ = assets_.posed_frame("field", clip, progress, still);
  }
  Vec2 muzzle() const { return position + size_ * (pair(visual_["field_muzzle_anchor"]) - pair(visual_["field_seat_anchor"])); }

 protected:
  void draw(Canvas& canvas) override { canvas.picture(shown_, {-size_ * pair(visual_["field_seat_anchor"]), size_}); }

 private:
  Value visual_;
  HeroAssets assets_;
  Picture shown_;
  Vec2 size_;
};

// ---- numbers ----

enum class Hit { PLAIN, CRITICAL, HEADSHOT, BOTH, MAGIC, TOTAL };
struct Number { Vec2 at; std::string text; Hit kind = Hit::PLAIN; double age = 0.4; };

// Digits are cream; the ones that matter are golden, larger and lie on a burst.
class Numbers : public Item {
 public:
  explicit Numbers(std::vector<Number> all) : all_(std::move(all)) {}

 protected:
  void draw(Canvas& canvas) override {
    for (const Number& one : all_) if (one.kind != Hit::PLAIN && one.kind != Hit::TOTAL) burst(canvas, one);
    for (const Number& one : all_) write(canvas, one);
  }

 private:
  static int size(Hit kind) { return kind == Hit::PLAIN ? 22 : kind == Hit::TOTAL ? 40 : 30; }
  static double pop(double age) { return age < 0.16 ? 1.2 - 0.65 * std::pow(1 - age / 0.16, 3) : std::max(1.0, 1.2 - 0.2 * (age - 0.16) / 0.12); }

  void burst(Canvas& canvas, const Number& one) {
    const char* file = one.kind == Hit::BOTH ? "both" : one.kind == Hit::HEADSHOT ? "headshot" : one.kind == Hit::MAGIC ? "magic" : "crit";
    const Picture picture = pictures::load(std::string("assets/fx/hit/dmgbg_") + file + ".png");
    const float w = text_width(exact(one.text), ui_fonts::loud(), size(one.kind)), grow = float(pop(one.age));
    const Vec2 extent = Vec2(w * 1.2 + 30, (w * 1.2 + 30) * 0.62) * grow;
    canvas.sprite(picture, Transform::of(one.at + Vec2(0, -10), 0.06, extent / picture.size()), WHITE.alpha(0.85 * fade(one)));
  }
  static double fade(const Number& one) { return maths::clamp((0.95 - one.age) / 0.35, 0.0, 1.0); }

  void write(Canvas& canvas, const Number& one) {
    const int high = size(one.kind);
    const bool golden = one.kind != Hit::PLAIN;
    const double seen = one.kind == Hit::TOTAL ? 1 : fade(one);
    for (bool rim : {true, false}) {  // all rims lie beneath all faces, so that no digit bites into its neighbour
      float x = -text_width(exact(one.text), ui_fonts::loud(), high) / 2;
      for (size_t i = 0; i < one.text.size(); i++) {
        const std::string sign(1, one.text[i]);
        const float w = text_width(exact(sign), ui_fonts::loud(), high);
        const double own = one.age - 0.022 * double(i);
        if (own > 0) {
          const float hop = float(-13 * std::sin(maths::PI * std::min(1.0, own / 0.32)));
          canvas.push(Transform::of(one.at + Vec2(x + w / 2, hop), 0, Vec2(1, 1) * pop(own)));
          if (rim) digit_rim(canvas, sign, high, w, golden, seen);
          else digit_face(canvas, sign, high, w, golden, seen);
          canvas.pop();
        }
        x += w;
      }
    }
  }
  void digit_rim(Canvas& canvas, const std::string& sign, int high, float w, bool golden, double seen) {
    const Color plum = rgb(0x3a1236);
    TextLook look;
    look.ink = look.outline = plum.alpha(seen);
    look.outline_width = golden ? 3.5f : 2.5f;
    look.shadow = plum.alpha(0.45 * seen);
    look.shadow_offset = {1, 3};
    canvas.text(sign, ui_fonts::loud(), high, {-w / 2, 0}, look);
  }
  void digit_face(Canvas& canvas, const std::string& sign, int high, float w, bool golden, double seen) {
    TextLook look;
    look.ink = rgb(0xfff8e6, seen);
    if (golden) look.shades = Shades{rgb(0xfff0a0, seen), rgb(0xffd04f, seen), rgb(0xff9a1a, seen)};
    canvas.text(sign, ui_fonts::loud(), high, {-w / 2, 0}, look);
  }

  std::vector<Number> all_;
};

// ---- what flies and bursts ----

inline void flash(Canvas& canvas, Vec2 muzzle, double angle, double size = 1) {
  canvas.glow(muzzle, float(46 * size), rgb(0xffd27a, 0.55), rgb(0xffb04a, 0));
  canvas.push(Transform::of(muzzle, angle, Vec2(1, 1) * size));
  canvas.picture(pictures::load("assets/vfx/v0846/muzzle_flash.png"), Rect{-4, -14, 56, 28});
  canvas.pop();
}
// A shot is a bright head with a tail that fades: its picture points to the right.
inline void shot(Canvas& canvas, Vec2 at, double angle, Color tail = rgb(0xff7a2e), Color head = rgb(0xfff6c8)) {
  canvas.push(Transform::of(at, angle));
  canvas.picture(pictures::load("assets/vfx/bullet.png"), Rect{-58, -11, 66, 22}, tail);
  canvas.picture(pictures::load("assets/vfx/bullet.png"), Rect{-30, -6, 36, 12}, head);
  canvas.pop();
}
// critical_v1, headshot_v1, combo_v1, each eight frames.
inline void spark(Canvas& canvas, Vec2 at, const char* kind, double progress, double width) {
  const FrameClip clip = FrameClip::cut(pictures::load(std::string("assets/vfx/") + kind + "_v1.png"), 4, 2);
  const Picture& frame = clip.frames[size_t(maths::clamp(int(progress * 8), 0, 7))];
  canvas.sprite(frame, Transform::of(at, 0, Vec2(1, 1) * width / frame.size().x));
}

// ---- the field ----

struct Field {
  Item& world;
  Value map;
  Item *behind, *monsters, *near, *above;  // effects on the ground; figures; those who stand before the nest; shots, sparks, numbers
  Hero* hero;

  Field(Item& page, const std::string& id, const std::string& who, const std::string& clip, double progress)
      : world(page.add<Item>()), map(package::document("data/published_maps/" + id + ".json")["profile"]) {
    world.z = -100;  // beneath the HUD, whatever its own parts say
    const Picture ground = pictures::load(map["background_file"].text());
    world.add<Drawing>([ground](Canvas& canvas) { canvas.picture(ground, {0, 0, 1280, 720}); });
    behind = &world.add<Item>();
    hero = &world.add<Hero>(who, clip, progress);
    hero->position = pair(map["hero_socket"]);
    hero->z = int(map["hero_z_index"].whole());
    std::vector<Vec2> outline;
    for (const Value& point : map["parapet_outline"].items()) outline.push_back(pair(point));
    Own<Item> wall = scene_art::foreground(ground, outline, pair(map["canvas_size"]));
    wall->z = int(map["parapet_z_index"].whole());
    world.adopt(std::move(wall));
    monsters = &world.add<Item>();
    near = &world.add<Item>();
    near->z = 25;  // the nest's front (20) hides the hero, not who strikes at it from this side
    monsters->sort_children = near->sort_children = true;
    above = &world.add<Item>();
    above->z = 30;
  }
  void stand(Stand one) {
    if (one.at.x <= 0) one.at.x = wall(one.at.y), one.at_wall = true;
    constexpr float NEST_FOOT = 440;
    (one.at.y > NEST_FOOT ? near : monsters)->add<Monster>(one);
  }
  // Where monsters stop and strike.
  float wall(float y) const {
    const Value line = package::document("data/combat.json")["melee_stop_line"]["points"];
    const Vec2 socket = pair(map["hero_socket"]);
    float x = line[0][0].real();
    for (size_t i = 1; i < line.size(); i++) {
      const Vec2 from = pair(line[i - 1]), to = pair(line[i]);
      if (y - socket.y > from.y) x = maths::mix(from.x, to.x, std::min(1.0f, (y - socket.y - from.y) / (to.y - from.y)));
    }
    return socket.x + x;
  }
};

}  // namespace battle_moment
