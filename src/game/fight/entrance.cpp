#include "game/fight/entrance.h"
#include "base/maths.h"
#include "engine/canvas/canvas.h"
#include "game/fight/fight.h"
#include "game/fight/sparks.h"
#include "game/hub/game.h"
#include "game/look/enemy_frames.h"
#include "game/look/light.h"
#include "game/look/ui_fonts.h"
#include "game/rules/expedition_rules.h"

namespace {

// ---- in seconds, since its face is in the picture ----
constexpr double STRIDES = 0.8, LOUDEST = 0.3;      // then it makes its gesture; the loudest moment of that
constexpr double STEPS_BACK = 0.3;                   // after which the light returns
constexpr double NAMED = 4.2, NAME_COMES = 0.35, NAME_GOES = 0.5;

constexpr double APPEARS = 0.7;                      // who comes through a gate is there by then
constexpr double AHEAD = 56, SETTLES_IN = 6;         // pixels a second: that it strides faster; that it gives way where it has stopped
constexpr double WAITS = 0.55;                       // the share of its pace that it stays behind afterwards
constexpr double TOO_QUICK = 100;                    // who runs as fast cannot stop: pixels a second
constexpr float HEADROOM = 46, BELOW_BUTTONS = 288;  // pixels
constexpr float HOLDS = 460;                         // pixels around it, where everybody stands still
constexpr double NEAR_NAME = 14;                     // pixels: with its middle there a number would cross it
constexpr float ABOVE = 11;                          // pixels: from a number's place, its foot, to its middle
constexpr double LONGEST = 0.1;                      // seconds, of a frame
constexpr Color PLUM = rgb(0x2b1238), CREAM = rgb(0xfff8e6);

double pace(const Enemy& enemy) { return enemy.walks() && enemy.halt_left <= 0 ? enemy.speed * (1 - (enemy.slow_left > 0 ? enemy.slow : 0)) : 0; }

bool in_sight(const Game& game, const Enemy& enemy, float edge) {
  if (enemy.world_boss) return true;                 // it comes out of a gate of its own, in the middle of the field
  return game.run.elapsed - enemy.spawned_at > APPEARS && enemy.action_left <= 0 && enemy.in_picture(edge);
}

// ---- its name ----

Text name_of_boss(const Game& game) { return english(expedition_rules::boss(game.kind.stage_id)["full_name"].text()); }
int size_of_name(bool small) { return small ? 34 : 24; }
const Font& letters() { return locale::thai() ? ui_fonts::display() : ui_fonts::loud(); }  // the latter knows no Thai
void write(Canvas& canvas, const Text& name, int size, Vec2 at, double there) {
  TextLook look;
  look.ink = CREAM.alpha(there);
  look.outline = PLUM.alpha(there);
  look.outline_width = 3;
  look.shadow = PLUM.alpha(0.45 * there);
  look.shadow_offset = {1, 3};
  canvas.text(name.shown(), letters(), size, at, look);
}

// ---- on its way ----

Entrance begin(Game& game, Enemy& boss) {
  boss.met = true;
  Entrance come;
  come.boss = boss;
  come.age = 0;
  if (boss.world_boss) return come;                  // it has spoken already, and its gate is gesture enough
  show::sound(game, *boss.breed, Move::SPAWN);
  come.gesture = enemy_frames::length(enemy_frames::frames(boss.breed->sheet), entrance::GESTURE);
  come.light = Color::from_text(expedition_rules::boss(game.kind.stage_id)["color"].text(), CREAM);
  come.name = name_of_boss(game);
  return come;
}

// Where it is seen: ahead of where it is, at rest, and then a little slower than it walks.
void carry(Enemy& boss, const Entrance& come, double seconds) {
  float& ahead = boss.aside.x;
  if (come.is_of(boss) && come.gesture > 0 && boss.walks()) {
    if (come.age < STRIDES) ahead -= float(AHEAD * seconds);
    else if (come.on()) ahead += float(pace(boss) * seconds);
    if (come.on()) return;
  }
  ahead = float(maths::toward(ahead, 0, (boss.walks() ? WAITS * pace(boss) : SETTLES_IN) * seconds));
}

}  // namespace

bool Entrance::on() const { return boss && age < STRIDES + gesture + STEPS_BACK; }
bool Entrance::is_of(const Enemy& enemy) const { return boss.get() == &enemy; }
double Entrance::gesture_age(const Enemy& enemy) const {
  const double since = age - STRIDES;
  return is_of(enemy) && since < gesture && enemy.clip == Move::WALK ? since : -1;
}
bool Entrance::stops(const Enemy& enemy) const {
  const bool now = on() && age > 0.5 * STRIDES && age < STRIDES + gesture;
  return now && !enemy.boss && enemy.clip == Move::WALK && enemy.speed < TOO_QUICK && std::abs(enemy.at.x - boss->at.x) < HOLDS;
}
double Entrance::hush(Vec2 at) const {
  const Vec2 off = at - Vec2(0, ABOVE) - words.middle();
  const double beside = std::max(std::abs(off.x) - words.width / 2, std::abs(off.y) - words.height / 2);
  const double read = 1 - named() * (1 - maths::smoothstep(NEAR_NAME, 2 * NEAR_NAME, beside));
  if (!on()) return read;
  const Vec2 far = (at - face) / boss->breed->size;
  return std::min(read, maths::smoothstep(0.45, 0.75, far.length()));
}
double Entrance::named() const { return boss ? maths::clamp(std::min(age / NAME_COMES, (NAMED - age) / NAME_GOES), 0.0, 1.0) : 0; }
float Entrance::headroom() const {
  constexpr double RISES = 0.25;
  return float(HEADROOM * maths::smoothstep(0, RISES, std::min(age - STRIDES, STRIDES + gesture - age)));
}

namespace entrance {

// Those behind it may stay, and those who are so small that they hide but its feet.
Vec2 way_out(const Entrance& latest, const Enemy& enemy) {
  if (!latest.boss || enemy.boss) return {};
  const Vec2 at = enemy.seen_at(), size = enemy.breed->size * enemy.scale, foot = latest.boss->seen_at(), whole = latest.boss->breed->size;
  if (at.y < foot.y || at.y - size.y > foot.y - 0.1f * whole.y) return {};
  const float middle = (foot.x + latest.face.x) / 2, hides = 0.44f * whole.x + 0.4f * size.x - std::abs(at.x - middle);
  return hides > 0 ? Vec2(at.x < middle ? -hides : hides, 0.3f * hides) : Vec2();
}

// It stands before a light of its own colour.
void draw_light(Canvas& canvas, const Entrance& latest, double dusk) {
  const Enemy* boss = latest.boss.get();
  if (!boss || dusk <= 0) return;
  const Vec2 size = boss->breed->size, middle = boss->seen_at() - Vec2(0, 0.5f * size.y);
  soft_dot(canvas, middle, Vec2(1.05, 1.05) * size.y, latest.light.alpha(0.5 * dusk));
  soft_dot(canvas, middle, Vec2(0.7, 0.7) * size.y, CREAM.alpha(0.4 * dusk));
}

void place_name(Entrance& latest, Rect bar, float edge, bool small) {
  if (latest.named() <= 0) return;
  const int size = size_of_name(small);
  const float wide = text_width(latest.name, letters(), size);
  const Enemy& boss = *latest.boss.get();
  const Vec2 above{std::min(bar.middle().x - wide / 2, edge - wide - 14), bar.y - 9};
  const Vec2 beside{boss.seen_at().x - 0.5f * boss.breed->size.x - wide, std::max(BELOW_BUTTONS, boss.seen_at().y - 0.9f * boss.breed->size.y)};
  const Vec2 at = small ? beside : above;
  latest.words = {at.x, at.y - float(size), wide, float(size)};
}

void draw_name(Canvas& canvas, const Entrance& latest) {
  const double there = latest.named();
  if (there > 0) write(canvas, latest.name, int(latest.words.height), {latest.words.x, latest.words.bottom()}, there);
}

void draw_letters(Canvas& canvas, const Game& game) {
  for (int i = 0; i < 4; i++) write(canvas, name_of_boss(game), size_of_name(game.hud.room.small), {float(i) / 4, 0}, 0);  // they are sharp to a quarter of a pixel
}

void watch(Game& game, Entrance& latest, float edge) {
  const double time = maths::clamp(game.run.elapsed - std::exchange(latest.watched, game.run.elapsed), 0.0, LONGEST);
  latest.age += time;
  for (Enemy& enemy : game.fight.enemies) {
    if (!enemy.boss || game.run.endless) continue;   // there they come every few seconds, and nobody holds their breath so often
    if (!enemy.met && !latest.on() && in_sight(game, enemy, edge)) {
      latest = begin(game, enemy);
      latest.watched = game.run.elapsed;
    }
    carry(enemy, latest, time);
  }
  if (!latest.on()) return;
  const Enemy& boss = *latest.boss.get();
  latest.face = boss.seen_at() + boss.head;
  if (latest.shaken || latest.age < (latest.gesture > 0 ? STRIDES + LOUDEST : 0)) return;
  latest.shaken = true;
  show::shake(game, 0.35, 4);                        // any longer, and the edges of a bright picture would flash
  sparks::dust(game, boss.seen_at(), boss.breed->size.x);
  show::gleam(game, boss.seen_at(), latest.light.alpha(0.6), 1.5 * boss.breed->size.y, 0.9);
}

}  // namespace entrance
