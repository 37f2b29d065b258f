#include "game/lobby/camp_life.h"
#include <algorithm>
#include <array>
#include "base/journal.h"
#include "base/maths.h"
#include "engine/canvas/canvas.h"
#include "game/look/day_cycle.h"
#include "game/look/light.h"
#include "game/look/mirrored_sides.h"
#include "game/rules/game_clock.h"

namespace {

constexpr Vec2 CAMP{1280, 720}, PAINTED{1672, 941};    // the clearing is drawn for this many pixels, and so are its lights

struct Hour { std::string_view phase; double glow; int flies; double leaves; int motes; double mist, sway; };
constexpr Hour HOURS[] = {
    {"predawn", 0.9, 18, 0, 0, 0.55, 0.6}, {"morning", 0.3, 0, 1.2, 22, 0.8, 1}, {"noon", 0.15, 0, 1.6, 28, 0, 1}, {"afternoon", 0.2, 0, 1.6, 28, 0, 1},
    {"evening", 0.5, 6, 1.2, 22, 0, 0.9},  {"dusk", 0.85, 26, 0.5, 0, 0.2, 0.7}, {"night", 1, 46, 0, 0, 0.15, 0.5}};

const Hour& hour_of(std::string_view phase) {
  for (const Hour& hour : HOURS) if (hour.phase == phase) return hour;
  return HOURS[2];
}

struct Light { float x, y, radius; };
constexpr Light LANTERNS[] = {{748, 207, 46}, {566, 322, 44}, {1092, 376, 42}, {1330, 294, 48}, {82, 598, 50}, {326, 634, 50}, {1228, 606, 46}, {1338, 628, 48}, {1588, 718, 48}};
constexpr Light WINDOWS[] = {{656, 206, 40}, {812, 232, 58}}, HEADLIGHTS[] = {{336, 384, 22}, {420, 366, 22}};
constexpr double HEADLIGHTS_FROM = 0.8;
constexpr Color WARM{1, 0.72, 0.32}, HEART{1, 0.86, 0.55}, BEAM{1, 0.9, 0.6};

constexpr Rect FLY_ZONES[] = {{0, 0.3, 0.22, 0.45}, {0.7, 0.42, 0.3, 0.4}, {0.28, 0.66, 0.42, 0.3}, {0.44, 0.38, 0.2, 0.12}, {0.03, 0.02, 0.26, 0.2}, {0.62, 0.02, 0.35, 0.18}};
constexpr Rect CROWNS[] = {{0, 0, 0.26, 0.18}, {0.8, 0, 0.2, 0.16}, {0.58, 0, 0.22, 0.1}, {0.13, 0, 0.18, 0.08}};
constexpr Rect MOTE_ZONE{0.15, 0.25, 0.8, 0.6};
constexpr Vec2 FIRE{812, 400}, CHIMNEY{497, 60};         // in the camp
constexpr Color GREEN[] = {rgb(0x6f9a3a), rgb(0x8db84a), rgb(0xc8a13e)}, AMBER[] = {rgb(0xb7792f), rgb(0xc99a3a), rgb(0x8a6a2a)};
constexpr int BANKS = 7;

Vec2 place_of(const Light& light) { return Vec2(light.x, light.y) / PAINTED * CAMP; }

void glow(Canvas& canvas, const Light& light, Vec2 at, double size, Color color) {
  const float radius = light.radius * CAMP.x / PAINTED.x * float(size);
  soft_dot(canvas, at, {radius, radius}, color);
}
void glow(Canvas& canvas, const Light& light, double size, Color color) { glow(canvas, light, place_of(light), size, color); }

// The foliage at the picture's edges moves, and the fire licks upward from its stones. The rest stands still, and is not drawn again:
// these parts lie over it. Shares of the picture.
constexpr Rect FOLIAGE[] = {{0, 0, 0.31, 0.24}, {0.57, 0, 0.43, 0.21}, {0, 0.84, 0.34, 0.16}, {0.88, 0.51, 0.12, 0.49}}, FLAMES{0.612, 0.43, 0.045, 0.135};

Material moving() {
  return Material::of("camp_moves", "float strength = 1.0; float now = 0.0; vec4 part", R"(
    uv = part.xy + uv * part.zw;
    vec4 boxes[5] = vec4[5](vec4(-0.1, -0.1, 0.27, 0.20), vec4(0.80, -0.1, 1.1, 0.17), vec4(0.60, -0.1, 0.80, 0.09), vec4(-0.1, 0.88, 0.30, 1.1), vec4(0.92, 0.55, 1.1, 1.1));
    float m = 0.0;
    for (int i = 0; i < 5; i++) {
      float soft = i == 2 ? 0.02 : 0.03;
      vec2 low = smoothstep(boxes[i].xy - soft, boxes[i].xy + soft, uv), high = 1.0 - smoothstep(boxes[i].zw - soft, boxes[i].zw + soft, uv);
      m = max(m, low.x * low.y * high.x * high.y);
    }
    vec2 at = uv;
    at.x += (0.6 * sin(1.3 * now + 18.0 * uv.y + 6.0 * uv.x) + 0.4 * sin(2.1 * now + 25.0 * uv.x)) * 0.0011 * strength * m;
    at.y += sin(1.7 * now + 20.0 * at.x) * 0.0006 * strength * m;
    vec2 flame = (vec2(0.6344, 0.5555) - uv) * vec2(1280.0, 720.0) / 46.0;
    float burns = smoothstep(0.1, 0.6, flame.y) * (1.0 - smoothstep(1.2, 1.7, flame.y)) * (1.0 - smoothstep(0.34, 0.48, abs(flame.x)));
    at.x += (sin(7.9 * now + 5.0 * flame.y) + 0.6 * sin(12.7 * now + 9.0 * flame.y)) * 0.0016 * flame.y * burns;
    at.y += (sin(6.1 * now) + sin(9.7 * now + 9.0 * flame.x)) * 0.0032 * flame.y * burns;
    return vec4(picture((at - part.xy) / part.zw, 0.0).rgb, color.a);)");
}

}  // namespace

CampLife::CampLife(PictureArea& clearing, const MirroredSides& sides) : clearing_(clearing), sides_(sides) {
  name = "BaseAmbience";
  size = CAMP;
  constexpr int SLOWLY = 5;
  for (size_t i = 0; i < std::size(FOLIAGE); i++) sway(FOLIAGE[i], Beat(SLOWLY, double(i) / std::size(FOLIAGE)), true);
  sway(FLAMES, Beat(), false);
  layer(&CampLife::draw_mist, Blend::NORMAL, 3);
  layer(&CampLife::draw_smoke, Blend::NORMAL, 15);
  layer(&CampLife::draw_lights, Blend::ADD, 10);
  layer(&CampLife::draw_leaves, Blend::NORMAL, 30);
  layer(&CampLife::draw_flies, Blend::ADD, 15);
  layer(&CampLife::draw_sparks, Blend::ADD, 30);
}

void CampLife::layer(void (CampLife::*draw)(Canvas&) const, Blend blend, int per_second) {
  Drawing& drawing = add<Drawing>([this, draw](Canvas& canvas) { (this->*draw)(canvas); });
  drawing.blend = blend;
  pieces_.push_back({Beat(per_second), per_second < 30, &drawing, nullptr, {}});
}

void CampLife::sway(Rect part, Beat beat, bool large) {
  PictureArea& area = add<PictureArea>(Picture(), Canvas::STRETCH);
  area.pointer = Pointer::IGNORE;
  area.material = moving();
  pieces_.push_back({beat, large, nullptr, &area, part});
}

// The same pixels in the same places: the clearing covers the camp, which may have other proportions.
void CampLife::follow_clearing() {
  if (seen_ == *clearing_.picture) return;
  seen_ = *clearing_.picture;
  const Vec2 size = seen_.size();
  const float scale = std::max(CAMP.x / size.x, CAMP.y / size.y);
  for (const Piece& one : pieces_) {
    if (!one.area) continue;
    const Vec2 from{std::round(one.part.x * size.x), std::round(one.part.y * size.y)}, to{std::round(one.part.right() * size.x), std::round(one.part.bottom() * size.y)};
    one.area->picture = seen_.part({from, to - from});
    one.area->place({(CAMP - size * scale) / 2 + from * scale, (to - from) * scale});
    one.area->material.set("part", Rect(from / size, (to - from) / size));
  }
}

void CampLife::enter() {
  auto follow = [this] { if (by_clock_) show(day_cycle::phase_at(game_clock::now())); };
  follow();
  every(*this, 1, follow);
}

void CampLife::turn_hour() {
  by_clock_ = false;
  const auto now = std::find(day_cycle::IDS.begin(), day_cycle::IDS.end(), phase_);
  show(now + 1 < day_cycle::IDS.end() ? now[1] : day_cycle::IDS.front());
  clearing_.picture = pictures::load(day_cycle::picture_of(phase_));
  journal::say("[ambience] phase " + std::string(phase_));
}

void CampLife::show(std::string_view phase) {
  if (std::exchange(phase_, phase) == phase) return;
  const Hour& hour = hour_of(phase);
  flies_.clear();
  motes_.clear();
  mist_.clear();
  for (int i = 0; i < hour.flies; i++) flies_.push_back(firefly());
  for (int i = 0; i < hour.motes; i++) motes_.push_back(mote(true));
  for (int i = 0; i < BANKS && hour.mist > 0; i++)
    mist_.push_back({{random_.real(-200, CAMP.x), CAMP.y * random_.real(0.35, 0.95)}, {random_.real(380, 620), random_.real(70, 120)}, random_.real(6, 14)});
  for (const Piece& one : pieces_) if (one.area) one.area->material.set("strength", hour.sway);
}

void CampLife::rest(bool rests) { updating = !rests; }

// ---- each thing as it begins ----

Vec2 CampLife::somewhere(Rect zone) { return Vec2(random_.real(zone.x, zone.x + zone.width), random_.real(zone.y, zone.y + zone.height)) * CAMP; }

CampLife::Firefly CampLife::firefly() {
  const Vec2 home = somewhere(FLY_ZONES[random_.whole(0, std::size(FLY_ZONES) - 1)]);
  return {home, {random_.real(10, 28), random_.real(6, 16)}, {random_.real(-4, 4), random_.real(-3, 1)},
          random_.real(0, 10), random_.real(0, maths::TURN), random_.real(0.5, 1.1), random_.real(0.6, 1.6), float(random_.real(2, 3.4))};
}

CampLife::Mote CampLife::mote(bool spread) {
  const double life = random_.real(3, 7) * (spread ? random_.unit() : 1) + 0.5;
  return {somewhere(MOTE_ZONE), {random_.real(-3, 6), random_.real(-5, 2)}, life, float(random_.real(0.8, 1.8))};
}

CampLife::Leaf CampLife::leaf() {
  const Vec2 from = somewhere(CROWNS[random_.whole(0, std::size(CROWNS) - 1)]);
  const Color color = (phase_ == "evening" ? AMBER : GREEN)[random_.whole(0, 2)];
  return {from, 0, random_.real(5, 9), random_.real(26, 46), random_.real(6, 22), random_.real(1.2, 2.4), random_.real(0, maths::TURN), random_.real(-2.5, 2.5), float(random_.real(4.5, 7)), color};
}

// ---- each frame ----

void CampLife::update(double seconds) {
  clock_ += seconds;
  for (Firefly& fly : flies_) {
    fly.age += seconds * fly.speed;
    fly.home = fly.home + fly.drift * seconds;
    if (fly.home.x < -20 || fly.home.x > CAMP.x + 20 || fly.home.y < 0 || fly.home.y > CAMP.y) fly = firefly();
  }
  for (Mote& one : motes_) {
    one.at = one.at + one.flies * seconds;
    if ((one.left -= seconds) <= 0) one = mote(false);
  }
  const double leaves = hour_of(phase_).leaves;
  if ((next_leaf_ -= seconds) <= 0 && leaves > 0) {
    next_leaf_ = random_.real(0.4, 1.6) / leaves;
    leaves_.push_back(leaf());
  }
  for (Leaf& one : leaves_) {
    one.age += seconds;
    one.at = one.at + Vec2(one.wind + 28 * std::sin(one.age * one.sway), one.fall) * seconds;
    one.turn += one.spin * seconds;
  }
  std::erase_if(leaves_, [](const Leaf& one) { return one.age >= one.life || one.at.y > CAMP.y + 20; });
  for (Bank& bank : mist_) if ((bank.at.x += float(bank.speed * seconds)) > CAMP.x + 50) bank.at.x = -bank.size.x;
  follow_clearing();
  move_on();
}

// Where frames are slow all would be due in each of them, and the whole camp drawn again: they would stay slow. So the large ones take turns.
void CampLife::move_on() {
  constexpr int LARGE_AT_ONCE = 2;
  if (!beat_.due()) return;
  int large = 0;
  const size_t all = pieces_.size(), first = turn_;
  for (size_t i = 0; i < all; i++) {
    const size_t place = (first + i) % all;
    Piece& piece = pieces_[place];
    if ((piece.large && large == LARGE_AT_ONCE) || !piece.beat.due()) continue;
    if (piece.layer) piece.layer->redraw();
    else piece.area->material.set("now", std::fmod(clock_, 3600));
    if (!piece.large) continue;
    large++;
    turn_ = (place + 1) % all;
  }
}

void CampLife::draw_mist(Canvas& canvas) const {
  const bool dark = hour_of(phase_).glow >= HEADLIGHTS_FROM;
  const Color tint = (dark ? Color(0.85, 0.9, 1) : Color(1, 0.98, 0.92)).alpha(hour_of(phase_).mist * 0.16);
  for (const Bank& bank : mist_) soft_dot(canvas, bank.at + bank.size / 2, bank.size / 2, tint);
}

// One puff after the other, wider and thinner as the wind takes it.
void CampLife::draw_smoke(Canvas& canvas) const {
  constexpr int PUFFS = 7;
  constexpr double ONE = 11;                             // seconds
  const Color tint = hour_of(phase_).glow >= HEADLIGHTS_FROM ? Color(0.6, 0.66, 0.86) : Color(1, 0.99, 0.95);
  for (int i = 0; i < PUFFS; i++) {
    const double age = std::fmod(clock_ / ONE + double(i) / PUFFS, 1), radius = 7 + 27 * age;
    const Vec2 at = CHIMNEY - Vec2(78 * std::pow(age, 1.5) + 3 * std::sin(9 * age + i), 80 * age);
    soft_dot(canvas, at, Vec2(radius, radius), tint.alpha(0.75 * maths::smoothstep(0, 0.12, age) * (1 - age)));
  }
}

void CampLife::draw_lights(Canvas& canvas) const {
  const double strength = hour_of(phase_).glow;
  for (size_t i = 0; i < std::size(LANTERNS); i++) {
    const double flicker = 0.86 + 0.08 * std::sin(7.3 * clock_ + 1.7 * double(i)) + 0.06 * std::sin(13.1 * clock_ + 3.1 * double(i));
    sides_.wherever_seen(place_of(LANTERNS[i]), [&](Vec2 at) {
      glow(canvas, LANTERNS[i], at, 0.95 + 0.05 * flicker, WARM.alpha(0.55 * strength * flicker));
      glow(canvas, LANTERNS[i], at, 0.35, HEART.alpha(0.35 * strength * flicker));
    });
  }
  const double burns = 0.85 + 0.09 * std::sin(9.1 * clock_) + 0.06 * std::sin(15.7 * clock_);
  soft_dot(canvas, FIRE - Vec2(0, 20), Vec2(96, 70) * burns, WARM.alpha((0.03 + 0.27 * strength) * burns));
  for (const Light& window : WINDOWS) glow(canvas, window, 1, WARM.alpha(0.28 * strength * (0.95 + 0.05 * std::sin(2.1 * clock_))));
  if (strength >= HEADLIGHTS_FROM) for (const Light& light : HEADLIGHTS) glow(canvas, light, 1, BEAM.alpha(0.35 * strength));
}

void CampLife::draw_leaves(Canvas& canvas) const {
  constexpr size_t POINTS = 10;
  for (const Leaf& one : leaves_) {
    const double seen = maths::clamp((one.life - one.age) / 1.2, 0.0, 1.0) * maths::clamp(one.age / 0.4, 0.0, 1.0);
    const Vec2 along = Vec2::at_angle(one.turn), across{-along.y, along.x};
    std::array<Vec2, POINTS> edge;
    for (size_t i = 0; i < POINTS; i++) {
      const Vec2 round = Vec2::at_angle(maths::TURN * double(i) / POINTS) * one.size;
      edge[i] = one.at + along * round.x + across * (0.45f * round.y);
    }
    canvas.polygon(edge, one.color.alpha(seen));
    canvas.lines(edge, 1, Color(0.18, 0.14, 0.08).alpha(0.85 * seen), true);
  }
}

void CampLife::draw_flies(Canvas& canvas) const {
  for (const Firefly& fly : flies_) {
    const double wave = 0.5 + 0.5 * std::sin(clock_ * fly.blink * 2.4 + 3 * fly.seed), shines = wave * wave;
    const Vec2 at = fly.home + Vec2(std::sin(0.9 * fly.age + fly.seed), std::sin(1.3 * fly.age + 2 * fly.seed)) * fly.swing;
    soft_dot(canvas, at, Vec2(4, 4) * fly.size, Color(0.85, 1, 0.45).alpha(0.45 * shines));
    canvas.disc(at, 0.55f * fly.size, Color(1, 1, 0.7).alpha(0.9 * shines));
  }
  for (const Mote& one : motes_) canvas.disc(one.at, one.size, Color(1, 0.95, 0.75).alpha(0.5 * std::min(1.0, one.left)));
}

void CampLife::draw_sparks(Canvas& canvas) const {
  constexpr int SPARKS = 9;
  for (int i = 0; i < SPARKS; i++) {
    const double age = std::fmod(clock_ * (0.3 + 0.05 * (i % 4)) + 0.37 * i, 1);
    const Vec2 at = FIRE + Vec2(7 * std::sin(1.9 * i) + 15 * age * std::sin(5 * age + 2.4 * i), -26 - 84 * age);
    canvas.disc(at, float(2.1 - 1.4 * age), Color(1, 0.72, 0.28).alpha(std::sin(age * maths::PI) * (0.45 + 0.5 * hour_of(phase_).glow)));
  }
}
