#include "game/hud/stat_glyph.h"
#include <iterator>
#include "base/maths.h"
#include "engine/canvas/canvas.h"

namespace stat_glyph {
namespace {

using Draw = void (*)(Canvas& canvas, Color ink, Color ground);  // in a square of 16
struct Glyph { std::string_view stat; Draw draw; };

constexpr float PEN = 1.7f;

void sword(Canvas& canvas, Color ink, Color) {
  canvas.line({13.5, 2.5}, {6, 10}, 2.4f, ink);
  canvas.line({3.5, 8.5}, {7.5, 12.5}, PEN, ink);
  canvas.line({5, 11}, {2.5, 13.5}, 2.2f, ink);
}
void shield(Canvas& canvas, Color ink, Color) {
  const Vec2 rim[] = {{8, 1.6}, {13.4, 3.6}, {12.8, 9.4}, {8, 14.4}, {3.2, 9.4}, {2.6, 3.6}};
  canvas.lines(rim, PEN, ink, true);
  canvas.line({8, 3}, {8, 13}, 1.2f, ink);
}
void heart(Canvas& canvas, Color ink, Color) {
  canvas.disc({5, 5.6}, 3.4f, ink);
  canvas.disc({11, 5.6}, 3.4f, ink);
  const Vec2 point[] = {{1.9, 7}, {14.1, 7}, {8, 14.2}};
  canvas.polygon(point, ink);
}
void bolt(Canvas& canvas, Color ink, Color) {
  const Vec2 shape[] = {{9.6, 1}, {3.4, 9}, {7.4, 9}, {6.2, 15}, {12.8, 6.6}, {8.6, 6.6}};
  canvas.polygon(shape, ink);
}
void drop(Canvas& canvas, Color ink, Color) {
  canvas.disc({8, 10}, 4.6f, ink);
  const Vec2 point[] = {{8, 1}, {12, 7.8}, {4, 7.8}};
  canvas.polygon(point, ink);
}
void flame(Canvas& canvas, Color ink, Color ground) {
  drop(canvas, ink, ground);
  canvas.disc({8, 11}, 2, ground);
}
void target(Canvas& canvas, Color ink, Color) {
  canvas.ring({8, 8}, 4.6f, 1.5f, ink);
  canvas.disc({8, 8}, 1.5f, ink);
  for (int i = 0; i < 4; i++) canvas.line(Vec2(8, 8) + Vec2::at_angle(i * maths::TURN / 4, 5), Vec2(8, 8) + Vec2::at_angle(i * maths::TURN / 4, 7.4), 1.5f, ink);
}
void skull(Canvas& canvas, Color ink, Color ground) {
  canvas.disc({8, 6.8}, 5.2f, ink);
  canvas.rect({5.4, 10, 5.2, 4}, ink);
  canvas.disc({6, 7.2}, 1.4f, ground);
  canvas.disc({10, 7.2}, 1.4f, ground);
}
void dumbbell(Canvas& canvas, Color ink, Color) {
  canvas.line({4, 8}, {12, 8}, PEN, ink);
  for (float x : {2.4f, 4.8f, 11.2f, 13.6f}) canvas.line({x, x < 3 || x > 13 ? 6 : 4.2}, {x, x < 3 || x > 13 ? 10 : 11.8}, PEN, ink);
}
void leaf(Canvas& canvas, Color ink, Color ground) {
  canvas.push(Transform::of({8, 8}, -maths::TURN / 8));
  Vec2 shape[24];
  for (int i = 0; i < 24; i++) shape[i] = Vec2::at_angle(i * maths::TURN / 24) * Vec2(6.6, 3.8);
  canvas.polygon(shape, ink);
  canvas.line({-7.6, 0}, {4, 0}, 1.1f, ground);
  canvas.pop();
}
void book(Canvas& canvas, Color ink, Color) {
  const Vec2 left[] = {{8, 4}, {2, 2.8}, {2, 12}, {8, 13.4}}, right[] = {{8, 4}, {14, 2.8}, {14, 12}, {8, 13.4}};
  canvas.lines(left, PEN, ink, true);
  canvas.lines(right, PEN, ink, true);
}
void info(Canvas& canvas, Color ink, Color) {
  canvas.ring({8, 8}, 6.4f, 1.5f, ink);
  canvas.disc({8, 4.9}, 1.1f, ink);
  canvas.line({8, 7.6}, {8, 11.4}, 1.8f, ink);
}
void ward(Canvas& canvas, Color ink, Color ground) {
  const Vec2 body[] = {{8, 1.2}, {13.8, 3.4}, {13.2, 9.6}, {8, 14.8}, {2.8, 9.6}, {2.2, 3.4}}, star[] = {{8, 3.6}, {9.2, 6.8}, {12, 8}, {9.2, 9.2}, {8, 12.4}, {6.8, 9.2}, {4, 8}, {6.8, 6.8}};
  canvas.polygon(body, ink);
  canvas.polygon(star, ground);
}
void pierce(Canvas& canvas, Color ink, Color) {
  const Vec2 head[] = {{10.4, 4}, {15, 8}, {10.4, 12}};
  canvas.line({1.4, 8}, {11, 8}, 2, ink);
  canvas.polygon(head, ink);
  canvas.line({6, 2}, {6, 5.2}, 2, ink);
  canvas.line({6, 10.8}, {6, 14}, 2, ink);
}
void dodge(Canvas& canvas, Color ink, Color) {
  const Vec2 head[] = {{10.2, 8.4}, {15.6, 8.4}, {12.9, 13}};
  canvas.arc({7.8, 9}, 5.1f, maths::TURN / 2, maths::TURN, 2, ink);
  canvas.polygon(head, ink);
  canvas.disc({7.8, 11.4}, 1.9f, ink);
}
void coin(Canvas& canvas, Color ink, Color ground) {
  canvas.disc({8, 8}, 6.4f, ink);
  canvas.ring({8, 8}, 4.2f, 1.2f, ground);
}
void log(Canvas& canvas, Color ink, Color ground) {
  canvas.line({4.6, 10.8}, {11, 5.4}, 6.6f, ink);
  canvas.ring({11, 5.4}, 1.7f, 1.1f, ground);
}
void diamond(Canvas& canvas, Color ink, Color) {
  const Vec2 shape[] = {{8, 2.6}, {13.4, 8}, {8, 13.4}, {2.6, 8}};
  canvas.polygon(shape, ink);
}
void clock(Canvas& canvas, Color ink, Color) {
  const Vec2 hands[] = {{8, 4.4}, {8, 8}, {10.8, 9.6}};
  canvas.ring({8, 8}, 6, PEN, ink);
  canvas.lines(hands, PEN, ink);
}
void faster(Canvas& canvas, Color ink, Color) {
  for (float x : {2.6f, 7.8f}) {
    const Vec2 wedge[] = {{x, 3.4}, {x + 5, 8}, {x, 12.6}};
    canvas.lines(wedge, 2.2f, ink);
  }
}
void rounds(Canvas& canvas, Color ink, Color) {
  for (float x : {3.4f, 8.0f, 12.6f}) canvas.line({x, 4.4}, {x, 12}, 2.8f, ink);
}
void reload(Canvas& canvas, Color ink, Color) {
  const Vec2 head[] = {{9.6, 0.2}, {14, 3.6}, {9, 6}};
  canvas.arc({8, 8.6}, 5.2f, -maths::TURN * 0.17, maths::TURN * 0.6, 2, ink);
  canvas.polygon(head, ink);
}
void range(Canvas& canvas, Color ink, Color) {
  const Vec2 left[] = {{4.8, 4.6}, {1.6, 8}, {4.8, 11.4}}, right[] = {{11.2, 4.6}, {14.4, 8}, {11.2, 11.4}};
  canvas.line({2, 8}, {14, 8}, PEN, ink);
  canvas.lines(left, PEN, ink);
  canvas.lines(right, PEN, ink);
}
void spark(Canvas& canvas, Color ink, Color) {
  const Vec2 shape[] = {{8, 0.8}, {10, 6}, {15.2, 8}, {10, 10}, {8, 15.2}, {6, 10}, {0.8, 8}, {6, 6}};
  canvas.polygon(shape, ink);
}
void crown(Canvas& canvas, Color ink, Color) {
  const Vec2 shape[] = {{2, 13}, {1.4, 4.2}, {5.2, 8}, {8, 2.4}, {10.8, 8}, {14.6, 4.2}, {14, 13}};
  canvas.polygon(shape, ink);
}
void fan(Canvas& canvas, Color ink, Color) {
  for (float y : {3.0f, 8.0f, 13.0f}) canvas.line({2.6, 8}, {13.4, y}, 2, ink);
}
void bounce(Canvas& canvas, Color ink, Color) {
  const Vec2 way[] = {{1.8, 3.4}, {5.8, 12}, {9.4, 5}, {12.4, 10}};
  canvas.lines(way, 2, ink);
  canvas.disc({13, 11}, 2.2f, ink);
}
void cross(Canvas& canvas, Color ink, Color) {
  canvas.line({8, 2.4}, {8, 13.6}, 3.2f, ink);
  canvas.line({2.4, 8}, {13.6, 8}, 3.2f, ink);
}

struct Tone { std::string_view stat; Color color; };
constexpr Tone TONES[] = {{"atk", rgb(0xe8835f)}, {"def", rgb(0x6f92b8)}, {"max_hp", rgb(0xe8678c)}, {"str", rgb(0xde6b6b)}, {"dex", rgb(0x4cae76)}, {"int", rgb(0x8e72d6)},
                          {"crit", rgb(0xe2a03a)}, {"crit_damage", rgb(0xe0702f)}, {"headshot", rgb(0xd9564f)}, {"headshot_damage", rgb(0x8a6f9c)}};
constexpr Color OTHERS = rgb(0x3d9fb0);

constexpr Glyph GLYPHS[] = {
  {"max_hp", heart},          {"str", dumbbell},           {"dex", leaf},                {"int", book},             {"info", info},
  {"atk", sword},             {"damage_increase", sword},  {"physical_damage", sword},   {"boss_damage", crown},
  {"skill_damage", spark},    {"magical_damage", spark},   {"cooldown_reduce", clock},
  {"def", shield},            {"damage_reduce", shield},   {"mdef", ward},               {"evasion", dodge},
  {"ignore_def", pierce},     {"ignore_mdef", pierce},
  {"crit", bolt},             {"crit_damage", flame},      {"headshot", target},         {"headshot_damage", skull},
  {"attack_speed", faster},   {"projectile_speed", faster}, {"attack_range", range},     {"magazine_size", rounds}, {"reload_seconds", reload}, {"reload_speed", reload},
  {"multishot", fan},         {"multishot_damage", fan},   {"ricochet", bounce},         {"ricochet_damage", bounce},
  {"hp_regen", cross},        {"regen_flat", cross},       {"regen_percent", cross},     {"regen_max_hp", cross},   {"hp_now", drop},
  {"silver_income", coin},    {"silver_rate", coin},       {"blood_income", drop},       {"blood_rate", drop},      {"wood_income", log},      {"xp_income", book},
};

Draw glyph_of(std::string_view stat) {
  for (const Glyph& one : GLYPHS) if (one.stat == stat) return one.draw;
  return diamond;
}

void put(Canvas& canvas, Draw shape, Rect at, Color ink, Color ground) {
  canvas.push(Transform::of(at.place(), 0, at.size() / 16));
  shape(canvas, ink, ground);
  canvas.pop();
}

}  // namespace

void draw(Canvas& canvas, std::string_view stat, Rect at, Color ink, Color ground) { put(canvas, glyph_of(stat), at, ink, ground); }

void badge(Canvas& canvas, std::string_view stat, Vec2 middle, float radius) {
  Color tone = OTHERS;
  for (const Tone& one : TONES) if (one.stat == stat) tone = one.color;
  const float side = radius * 1.15f;
  canvas.disc(middle, radius + 1, tone.darker(0.3));
  canvas.disc(middle, radius, WHITE);
  canvas.disc(middle, radius - 1.5f, tone);
  put(canvas, glyph_of(stat), Rect(middle - Vec2(side, side) / 2, {side, side}), WHITE, tone);
}

}  // namespace stat_glyph
