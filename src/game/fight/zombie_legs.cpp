#include "game/fight/zombie_legs.h"
#include "base/maths.h"
#include "engine/canvas/canvas.h"

namespace zombie_legs {
namespace {

constexpr const char* SHEET = "assets/art_v0723/enemies/zombie_rig_v0723.png";
constexpr std::string_view KINDS[] = {"zombie_a", "zombie_b", "zombie_c"};
struct Parts { Rect body, near, far; };
constexpr Parts PARTS[] = {
    {{78, 25, 377, 419}, {582, 155, 163, 271}, {977, 149, 171, 277}},
    {{68, 471, 321, 351}, {582, 546, 168, 274}, {981, 546, 177, 274}},
    {{69, 837, 392, 394}, {583, 912, 163, 272}, {990, 904, 185, 284}},
};

constexpr float HIGH = 94;
constexpr float STEP = 20, LIFT = 7;
constexpr float THIGH = 12, SHIN = 13, BOOT = 8;
constexpr Vec2 HIPS[] = {{5, -30}, {-2, -30}};
constexpr float BODY_HIGH = 68, BODY_LEFT = 0.63f;
constexpr Vec2 BODY_AT{3, -25};

// A leg's picture is bent over a grid. Rows lie closer where it bends most: the first part is thigh, then shin, then boot.
constexpr int COLUMNS = 5, ROWS = 8;
constexpr float DOWN[ROWS] = {0, 0.15f, 0.3f, 0.46f, 0.59f, 0.72f, 0.84f, 1};
constexpr float KNEE = 0.46f, ANKLE = 0.72f, LEG_HIGH = 34;

struct Row { Vec2 middle, side; float axis; };       // axis: which share of the picture's width lies on the bone
Row row(const Leg& leg, float down, bool near) {
  const Vec2 thigh_side = (leg.knee - leg.hip).unit().side(), shin_side = (leg.ankle - leg.knee).unit().side();
  if (down <= KNEE) {
    const float t = down / KNEE;
    return {(leg.hip - Vec2(0, 5)).mix(leg.knee, t), thigh_side, maths::mix(near ? 0.62f : 0.35f, 0.55f, t)};
  }
  if (down <= ANKLE) {
    const float t = (down - KNEE) / (ANKLE - KNEE);
    return {leg.knee.mix(leg.ankle, t), shin_side.mix({1, 0}, t).unit(), maths::mix(0.55f, 0.65f, t)};
  }
  return {leg.ankle + Vec2(0, (down - ANKLE) / (1 - ANKLE) * BOOT), {1, 0}, 0.65f};
}

void draw_leg(Canvas& canvas, const Picture& picture, const Leg& leg, bool near, Color tint) {
  Vec2 points[ROWS * COLUMNS], places[ROWS * COLUMNS];
  const float width = picture.size().x * LEG_HIGH / picture.size().y;
  for (int i = 0; i < ROWS * COLUMNS; i++) {
    const float across = float(i % COLUMNS) / (COLUMNS - 1), down = DOWN[i / COLUMNS];
    const Row bone = row(leg, down, near);
    places[i] = {across, down};
    points[i] = bone.middle + bone.side * ((across - bone.axis) * width);
  }
  static const std::vector<uint16_t> corners = [] {
    std::vector<uint16_t> all;
    for (int y = 0; y + 1 < ROWS; y++) {
      for (int x = 0; x + 1 < COLUMNS; x++) {
        const int i = y * COLUMNS + x;
        for (int corner : {i, i + 1, i + COLUMNS + 1, i, i + COLUMNS + 1, i + COLUMNS}) all.push_back(uint16_t(corner));
      }
    }
    return all;
  }();
  canvas.triangles(points, places, corners, picture, tint);
}

}  // namespace

int kind_of(std::string_view sheet) {
  std::string_view name = sheet.substr(sheet.rfind('/') + 1);
  name = name.substr(0, name.rfind('.'));
  if (name.ends_with("_v0723")) name.remove_suffix(6);
  if (!name.starts_with("zombie_")) return NONE;
  for (int i = 0; i < int(std::size(KINDS)); i++) if (name == KINDS[i]) return i;
  return 0;
}

float scale(float zombie_height) { return zombie_height / HIGH; }

Vec2 knee(Vec2 hip, Vec2 ankle) {
  const float far = maths::clamp(hip.distance(ankle), 0.01f, THIGH + SHIN - 0.001f);
  const Vec2 down = hip == ankle ? Vec2(0, 1) : (ankle - hip).unit();
  const float along = (THIGH * THIGH - SHIN * SHIN + far * far) / (2 * far);
  const float out = std::sqrt(std::max(0.0f, THIGH * THIGH - along * along));
  return hip + down * along + Vec2(-down.y, down.x) * out;
}

Legs after(double way) {
  Legs legs;
  for (size_t i = 0; i < legs.size(); i++) {
    const double cycle = maths::fract(way / (2 * STEP) + 0.5 * double(i));
    Vec2 sole = HIPS[i] * Vec2(1, 0);
    if (cycle < 0.5) {           // it stands, and the body goes on
      sole.x += float(2 * STEP * cycle - STEP / 2);
    } else {                     // it swings forward, slowly at both ends
      const double swing = 2 * cycle - 1, turn = maths::TURN * swing;
      sole.x += float(STEP / 2 - STEP * (swing - std::sin(turn) / maths::TURN));
      sole.y = float(-LIFT * std::pow(std::sin(turn / 2), 2));
    }
    const Vec2 ankle = sole - Vec2(0, BOOT);
    legs[i] = {HIPS[i], knee(HIPS[i], ankle), ankle, sole};
  }
  return legs;
}

void draw(Canvas& canvas, int kind, const Legs& legs, float scale, Color tint) {
  static const Picture sheet = pictures::load(SHEET);
  const Parts& parts = PARTS[maths::clamp(kind, 0, 2)];
  canvas.push(Transform::of({}, 0, Vec2(1, 1) * scale));
  draw_leg(canvas, sheet.part(parts.far), legs[1], false, tint);
  draw_leg(canvas, sheet.part(parts.near), legs[0], true, tint);
  const Vec2 body = parts.body.size() * (BODY_HIGH / parts.body.height);
  canvas.picture(sheet.part(parts.body), {BODY_AT - Vec2(BODY_LEFT * body.x, body.y), body}, tint);
  canvas.pop();
}

}  // namespace zombie_legs
