#include "game/fight/battlefield.h"
#include "base/maths.h"
#include "engine/canvas/canvas.h"
#include "game/fight/enemy_frames.h"
#include "game/fight/battle.h"
#include "game/fight/fight.h"
#include "game/fight/hero_on_wall.h"
#include "game/fight/hit_numbers.h"
#include "game/hub/game.h"
#include "game/look/scene_art.h"

namespace {

constexpr float NEST_FOOT = 440;                     // who stands lower stands before the nest
constexpr int HERO = 10, NEST = 20, NEAR = 25, AIR = 30, NUMBERS = 31;
constexpr float FADE = 0.3f, SHAKEN = 8;

Vec2 pair(const Value& list) { return {list[0].real(), list[1].real()}; }

void draw_health(Canvas& canvas, const Enemy& enemy) {
  if (enemy.raid_boss || (!enemy.boss && enemy.hp >= enemy.max_hp && enemy.shield <= 0)) return;
  const float width = 0.78f * enemy.breed->size.x, high = enemy.boss ? 8 : 5;
  const double total = std::max(enemy.max_hp, enemy.hp + enemy.shield);
  const Rect bar{enemy.at.x - width / 2, enemy.at.y - enemy.breed->bar_height - 12 - high, width, high};
  BoxStyle back = BoxStyle::flat(rgb(0x2b1238, 0.86), high / 2 + 2);
  if (enemy.boss) {
    back.border = rgb(0xffe3a0);
    back.border_width = 1.5f;
  }
  canvas.box(back, bar.grown(enemy.boss ? 3 : 1.5));
  const float health = float(width * enemy.hp / total), shield = float(width * enemy.shield / total);
  BoxStyle fill = BoxStyle::flat(enemy.boss ? rgb(0xff5a4e) : rgb(0x6fdc7a), high / 2);
  fill.sheen = 0.45f;
  canvas.box(fill, {bar.x, bar.y, health, high});
  if (shield > 0) canvas.box(BoxStyle::flat(rgb(0xf4f7ff), high / 2), {bar.x + health, bar.y, shield, high});
}

Color tint_of(const Enemy& enemy) {
  if (enemy.flash > 0) return enemy.boss ? Color(1.14, 1.08, 1.04) : Color(1.35, 1.25, 1.2);
  return enemy.poisons > 0 ? Color(0.52, 1.0, 0.55) : enemy.tint;
}

}  // namespace

Battlefield::Battlefield(Game& game) : game_(game) {
  name = "Battlefield";
  build_ground();
  plane(0, &Battlefield::draw_ground);
  plane(1, &Battlefield::draw_figures);
  add<HeroOnWall>(game).z = HERO;
  plane(NEAR, &Battlefield::draw_near_figures);
  plane(AIR, &Battlefield::draw_air);
  plane(NUMBERS, &Battlefield::draw_numbers);
}

void Battlefield::enter() { game_.fight.spectacle = &spectacle_; }
void Battlefield::leave() { game_.fight.spectacle = nullptr; }

void Battlefield::build_ground() {
  const Value& map = game_.map_profile;
  const Picture ground = pictures::load(map["background_file"].text());
  add<Drawing>([ground](Canvas& canvas) {
    canvas.picture(ground, Rect{0, 0, 1280, 720}.grown(SHAKEN));  // no bare edge while it shakes
    canvas.picture(ground, {0, 0, 1280, 720});
  });
  std::vector<Vec2> outline;
  for (const Value& point : map["parapet_outline"].items()) outline.push_back(pair(point));
  Own<Item> nest = scene_art::foreground(ground, outline, pair(map["canvas_size"]));
  nest->z = NEST;
  adopt(std::move(nest));
}

Item& Battlefield::plane(int z, void (Battlefield::*draw)(Canvas&)) {
  Item& item = add<Drawing>([this, draw](Canvas& canvas) { (this->*draw)(canvas); });
  item.z = z;
  planes_.push_back(&item);
  return item;
}

void Battlefield::update(double seconds) {
  if (!battle::on(game_)) spectacle_.advance(seconds);  // after the end, the last ones still fall
  figures_.clear();
  for (const Enemy& enemy : game_.fight.enemies) figures_.push_back({enemy.at, enemy.breed, &enemy, nullptr});
  for (const Fallen& fallen : spectacle_.fallen) figures_.push_back({fallen.at, fallen.breed, nullptr, &fallen});
  std::sort(figures_.begin(), figures_.end(), [](const Figure& a, const Figure& b) { return a.at.y < b.at.y; });
  for (Item* plane : planes_) plane->redraw();

  double& left = spectacle_.shake_left;
  left = std::max(0.0, left - seconds);
  position = left > 0 ? Vec2(std::sin(left * 135), std::cos(left * 103)) * (spectacle_.shake_pixels * left / spectacle_.shake_seconds) : Vec2();
}

const Battlefield::Look& Battlefield::look_of(const Breed& breed) {
  for (const Look& look : looks_) if (look.breed == &breed) return look;
  Look look{&breed, enemy_frames::frames(breed.sheet), {}, {}, {}, 1, {}};
  for (size_t i = 0; i < MOVES.size(); i++) {
    look.clips[i] = look.frames->clip(MOVES[i]);
    look.shadows[i] = look.frames->clip(std::string(MOVES[i]) + " shadow");
  }
  const Value entry = enemy_frames::info(breed.sheet), shadow = entry["shadow"];
  const Vec2 canvas = pair(entry["canvas"]), ground = pair(shadow["canvas"]);
  look.scale = breed.size.y / float(entry["body"][1].real());
  look.corner = Vec2(-canvas.x / 2, entry["foot"].real() - canvas.y) * look.scale;
  const float grain = look.scale * float(shadow["grain"].real());  // shadows are soft, and kept small
  look.shadow = {Vec2(-ground.x / 2, shadow["foot"].real() - ground.y) * grain, ground * grain};
  return looks_.emplace_back(look);
}

void Battlefield::draw_ground(Canvas& canvas) {
  for (const Figure& figure : figures_) draw_shadow(canvas, figure);
  draw_kinds(canvas, Depth::GROUND);
}

void Battlefield::draw_figures(Canvas& canvas) {
  for (const Figure& figure : figures_) if (figure.at.y <= NEST_FOOT) draw_figure(canvas, figure);
}
void Battlefield::draw_near_figures(Canvas& canvas) {
  for (const Figure& figure : figures_) if (figure.at.y > NEST_FOOT) draw_figure(canvas, figure);
}

// What of it is still there: those who have fallen fade.
double Battlefield::Figure::seen() const {
  return fallen ? 1 - maths::clamp((fallen->age - breed->length(fallen->clip)) / FADE, 0.0, 1.0) : 1;
}

const Picture* Battlefield::Figure::frame(const FrameClip* const* clips) const {
  const size_t move = size_t(enemy ? enemy->clip : fallen->clip);
  const FrameClip* clip = clips[move] ? clips[move] : clips[0];
  return clip ? &clip->at(enemy ? enemy->clip_age : fallen->age) : nullptr;
}

void Battlefield::draw_shadow(Canvas& canvas, const Figure& figure) {
  const Look& look = look_of(*figure.breed);
  const float size = figure.enemy ? figure.enemy->scale : 1;
  const Picture* frame = figure.frame(look.shadows);
  if (frame) canvas.picture(*frame, {figure.at + look.shadow.place() * size, look.shadow.size() * size}, WHITE.alpha(figure.seen()));
}

void Battlefield::draw_figure(Canvas& canvas, const Figure& figure) {
  const Look& look = look_of(*figure.breed);
  const Picture* found = figure.frame(look.clips);
  if (!found) return;
  const Picture& frame = *found;
  if (figure.fallen) return canvas.picture(frame, {figure.at + look.corner, frame.size() * look.scale}, WHITE.alpha(figure.seen()));
  const Enemy& enemy = *figure.enemy;
  const Vec2 middle{0, -figure.breed->size.y / 2};
  canvas.push(Transform::of(figure.at + middle - Vec2(0, enemy.lift), enemy.lean, Vec2(1, 1) * enemy.scale));
  canvas.picture(frame, {look.corner - middle, frame.size() * look.scale}, tint_of(enemy));
  canvas.pop();
  draw_health(canvas, enemy);
}

void Battlefield::draw_air(Canvas& canvas) {
  for (const Bullet& bullet : game_.fight.bullets) bullet.look->draw(canvas, bullet);
  for (const HostileShot& shot : game_.fight.hostile_shots) hostile_shots::draw(canvas, shot);
  draw_kinds(canvas, Depth::AIR);
}

void Battlefield::draw_numbers(Canvas& canvas) {
  draw_kinds(canvas, Depth::TOP);
  hit_numbers::draw(canvas, spectacle_.numbers);
}

void Battlefield::draw_kinds(Canvas& canvas, Depth depth) {
  for (const Deployed& one : game_.fight.deployed) if (one.kind->draw && one.kind->depth == depth && one.wait <= 0) one.kind->draw(canvas, one);
  for (const Sight& sight : spectacle_.sights) if (sight.kind->depth == depth && sight.age >= 0) sight.kind->draw(canvas, sight);
}
