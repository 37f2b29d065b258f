#include "game/fight/hero_on_wall.h"
#include "engine/canvas/canvas.h"
#include "game/fight/fight.h"
#include "game/hub/active_hero.h"
#include "game/hub/game.h"
#include "game/look/hero_assets.h"
#include "game/look/scene_art.h"

namespace {
constexpr double BLINK_EVERY = 4.8, BLINK = 0.16;
constexpr double BOB = 0.55, BOB_SPEED = 2.5, RECOIL = 1.2;
Vec2 pair(const Value& list) { return {list[0].real(), list[1].real()}; }
}  // namespace

HeroOnWall::HeroOnWall(Game& game) : game_(game) {
  name = "HeroOnWall";
  dress();
}

void HeroOnWall::dress() {
  hero_ = game_.hero_definition["id"].text();
  active_hero::ensure_pictures(game_);
  const Value& visual = game_.art_data["hero_visuals"][game_.hero_definition["assets"]["field_visual_id"].text()];
  still_ = shown_ = scene_art::cutout(visual["field_file"].text(), scene_art::ROOT, visual["field_bounds"]);
  size_ = still_.size() * (visual["field_width"].real() * game_.map_profile["hero_scale"].real(1) / still_.size().x);
  seat_ = size_ * pair(visual["field_seat_anchor"]);
}

Picture HeroOnWall::frame() const {
  const HeroAssets& assets = *game_.hero_assets;
  const Pose& pose = game_.fight.hero.pose;
  const Weapon& weapon = game_.fight.weapon;
  const double now = game_.run.elapsed, cast = now - pose.cast_at, fired = now - pose.fired_at;
  if (pose.clip && cast < pose.cast_seconds) return assets.fitted_frame("field", pose.clip, cast / pose.cast_seconds, still_);
  if (fired < pose.fire_seconds) return assets.fitted_frame("field", "fire", fired / pose.fire_seconds, still_);
  if (weapon.reload_left > 0) return assets.reload_sample(1 - weapon.reload_left / weapon.reload_seconds, still_).first;
  const double blink = std::fmod(now, BLINK_EVERY);
  return assets.frame("field", blink < BLINK ? "blink" : "idle", blink, still_);
}

void HeroOnWall::update(double) {
  visible = game_.phase != Phase::SELECT;
  if (!visible) return;  // the wall waits for somebody, whose pictures are still on their way
  if (hero_ != game_.hero_definition["id"].text()) dress();
  const Pose& pose = game_.fight.hero.pose;
  const double now = game_.run.elapsed;
  const bool recoils = now - pose.fired_at < pose.fire_seconds;
  const Vec2 recoil = pair(game_.map_profile["recoil_direction"]).unit() * (recoils ? RECOIL : 0);
  position = pair(game_.map_profile["hero_socket"]) + recoil + Vec2(0, BOB * std::sin(BOB_SPEED * now));
  const Picture next = frame();
  if (next == shown_) return;
  shown_ = next;
  redraw();
}

void HeroOnWall::draw(Canvas& canvas) { canvas.picture(shown_, {-seat_, size_}); }
