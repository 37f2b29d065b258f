#include "game/fight/hostile_shots.h"
#include "base/maths.h"
#include "engine/canvas/canvas.h"
#include "game/fight/battle.h"
#include "game/fight/bunker.h"
#include "game/fight/fight.h"
#include "game/fight/marks.h"
#include "game/hub/game.h"
#include "game/look/light.h"

namespace hostile_shots {
namespace {

constexpr float ARRIVED = 2;    // pixels
const ShotStyle PLAIN{.speed = 380, .alpha = 1};  // of a shooter without a style

void leave(HostileShot& shot, const Enemy& shooter) {
  shot.at = aim(shooter, true);
  shot.damage = shooter.attack;
  shot.magical = shooter.magical;
}

// Still being drawn back.
bool waits(Game& game, HostileShot& shot, double seconds) {
  if (shot.wait <= 0) return false;
  shot.wait -= seconds;
  const Enemy* shooter = shot.shooter.get();
  if (!shooter) game.fight.hostile_shots.remove(shot);
  else if (shot.wait <= 0) leave(shot, *shooter);
  return true;
}

bool arrives(HostileShot& shot, double seconds) {
  shot.age += seconds;
  const Vec2 way = shot.to - shot.at;
  const float step = float(shot.style->speed * seconds);
  shot.at = way.length() <= step ? shot.to : shot.at + way.unit() * step;
  return shot.at.distance(shot.to) < ARRIVED;
}

// The shots of one cast look alike: their picture is looked up when another one comes, not for each of them in every frame.
const Picture& picture_of(const ShotStyle& style) {
  static std::string path;
  static Picture picture;
  if (path != style.sprite || (!picture && !path.empty())) picture = pictures::load(path = style.sprite);
  return picture;
}

// Its right-hand side leads, and it may spin.
void draw_sprite(Canvas& canvas, const HostileShot& shot, Vec2 way, const Picture& picture) {
  const float scale = shot.style->width / std::max(1.0f, picture.size().x);
  canvas.sprite(picture, Transform::of(shot.at, way.angle() + shot.style->spin * shot.age, Vec2(scale, scale)), WHITE.alpha(shot.style->alpha));
}

void draw_head(Canvas& canvas, const HostileShot& shot, Color color) {
  const int head = shot.style->head;
  if (head == 0 || head == 1 || head == 4) {
    const Vec2 kite[] = {{-12, 0}, {2, -7}, {11, 0}, {2, 7}};
    return canvas.polygon(kite, color);
  }
  canvas.disc({}, 9, color.darker(0.25));
  canvas.disc({}, 7.5f, color);
  canvas.disc({2, -2.5}, 2.6f, WHITE.alpha(0.75 * color.a));
  for (int i = 0; i < 6 && head == 3; i++) canvas.line({}, Vec2::at_angle(i * maths::TURN / 6 + shot.age, 16), 1, WHITE.alpha(color.a));
}

}  // namespace

void launch(Game& game, Enemy& shooter) {
  HostileShot& shot = game.fight.hostile_shots.add();
  shot.shooter = shooter;
  shot.breed = shooter.breed;
  shot.to = game.fight.ground.hit_point;
  shot.style = shooter.shot ? shooter.shot : &PLAIN;
  shot.wait = shot.style->release;
  leave(shot, shooter);
}

void advance(Game& game, double seconds) {
  for (HostileShot& shot : game.fight.hostile_shots) {
    if (waits(game, shot, seconds) || !arrives(shot, seconds)) continue;
    marks::ripple(game);
    game.fight.hostile_shots.remove(shot);
    bunker::strike(game, shot.damage, shot.magical, shot.breed->id);
    if (!battle::on(game)) return;
  }
}

void draw(Canvas& canvas, const HostileShot& shot) {
  const ShotStyle& style = *shot.style;
  if (shot.wait > 0 || style.hidden) return;
  const Vec2 way = (shot.to - shot.at).unit();
  if (const Picture& picture = picture_of(style)) return draw_sprite(canvas, shot, way, picture);
  const Color color = style.color.alpha(style.alpha);
  canvas.push(Transform::of(shot.at, 0, Vec2(1, 1) * (style.width / ShotStyle::WIDTH)));
  for (int i = 3; i > 0; i--) soft_dot(canvas, way * float(-9 * i), Vec2(1, 1) * float(15 - 3 * i), color.faded(0.34));
  soft_dot(canvas, {}, {24, 24}, color.faded(0.5));
  draw_head(canvas, shot, color);
  canvas.pop();
}

}  // namespace hostile_shots
