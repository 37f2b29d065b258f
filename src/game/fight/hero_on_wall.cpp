#include "game/fight/hero_on_wall.h"
#include "base/format.h"
#include "base/maths.h"
#include "base/text.h"
#include "base/written.h"
#include "engine/canvas/animation.h"
#include "engine/canvas/canvas.h"
#include "game/fight/active_hero.h"
#include "game/fight/battle.h"
#include "game/fight/bullet_looks.h"
#include "game/fight/bunker.h"
#include "game/fight/fight.h"
#include "game/fight/gains/run_gains.h"
#include "game/fight/maps/runtime_layout.h"
#include "game/fight/spectacle.h"
#include "game/fight/triumph.h"
#include "game/hub/game.h"
#include "game/look/light.h"
#include "game/look/scene_art.h"
#include "game/rules/hero_manifest.h"

namespace {

constexpr double BLINK_EVERY = 4.8, BLINK = 0.16, EYES_SHUT = 0.07;  // of a blink
constexpr double SINKS_IN = 0.7;                // seconds
constexpr double BOB = 0.55, BOB_SPEED = 2.5, RECOIL = 1.2;
constexpr Vec2 FLINCHES{7, -3};                 // pixels, when a heavy blow falls
constexpr double HOLDS_FIRE = 0.4;             // a beam is held so long after its last shot
constexpr double RAGE_FADE = 0.4;
constexpr Vec2 RETICLE{0.344, 0.295};          // of the picture; it floats above this point

constexpr std::string_view HEALING = "heal_aura";
constexpr const char* POTION = "assets/heroes/emily/v7/heal_aura_%02d.png";
constexpr int POTION_FRAMES = 18;
constexpr double POTION_SPEED = 12, POTION_FADE = 0.25;
constexpr float POTION_SCALE = 0.351f;
constexpr Rect POTION_AT{-180.5, -212.6, 560, 486};  // around the hero's belt

constexpr const char* PLAYS[] = {"laser_ins1", "laser_ins2", "laser_ins3"};  // in turn
constexpr double PLAYS_AFTER = 3.5;            // seconds, more or less

Picture still_of(const Value& look) { return scene_art::cutout(look["field_file"].text(), scene_art::ROOT, look["field_bounds"]); }

Vec2 size_of(const Game& game, const Value& look, const Picture& still) {
  return still.size() * (look["field_width"].real() * game.map_profile["hero_scale"].real(1) / std::max(1.0f, still.size().x));
}

float side_of_shield(const Value& clip, Vec2 hero) { return hero.y * float(clip["overlay_size"].real(1.35)); }

// What lies over the figure has a width of its own; 0: it is as large as they are.
float own_width(const std::string& name, const Value& clip, Vec2 size) {
  if (name == "mood") return size.x * float(clip["overlay_size"].real());
  return name == "shield" ? side_of_shield(clip, size) : 0;
}

// Frames of the clip "mood".
enum Faces { WORRIED, WORRIED_BLINK, CLENCHED, CLENCHED_BLINK, RELIEVED, STRUCK, FACES };

Faces in_mood(Mood mood, bool blinks) {
  if (mood == Mood::STRUCK) return STRUCK;
  if (mood == Mood::RELIEVED) return RELIEVED;
  if (mood == Mood::CLENCHED) return blinks ? CLENCHED_BLINK : CLENCHED;
  return blinks ? WORRIED_BLINK : WORRIED;
}

}  // namespace

HeroOnWall::HeroOnWall(Game& game) : game_(game), heals_by_(run_shop::find("green_potion")) {
  name = "HeroOnWall";
  auto part = [this](void (HeroOnWall::*draw)(Canvas&) const) { return &add<Drawing>([this, draw](Canvas& canvas) { (this->*draw)(canvas); }); };
  behind_ = part(&HeroOnWall::draw_behind);
  glow_ = part(&HeroOnWall::draw_glow);
  glow_->material = Material::of("silhouette", "vec4 ink", "return vec4(ink.rgb, color.a);");
  art_ = part(&HeroOnWall::draw_art);
  before_ = part(&HeroOnWall::draw_before);
}

void HeroOnWall::dress() {
  hero_ = game_.hero_definition["id"].text();
  map_ = game_.map_profile;
  active_hero::ensure_pictures(game_);
  const Value visual = active_hero::field_look(game_);
  still_ = still_of(visual);
  shown_ = {still_, {}, 0};
  game_.scene.hero_texture = still_;
  size_ = size_of(game_, visual, still_);
  seat_ = size_ * written::point(visual["field_seat_anchor"]);
  visible_ = written::area(game_.map_profile["hero_visible_rect"]);
  open_full_reach(visual);
  const Value &rage = game_.hero_assets->manifest["field"]["berserk"], &glow = rage["glow"], &tint = rage["tint"];
  raging_ = Color(tint[0].real(1), tint[1].real(0.62), tint[2].real(0.56));
  glow_->material.set("ink", Color(glow[0].real(1), glow[1].real(0.1), glow[2].real(0.03)));
  auras_ = {};
  for (Item* part : {glow_, behind_, art_, before_}) part->redraw();
}

std::vector<HeroOnWall::Look> HeroOnWall::looks(const Game& game) {
  const Value visual = active_hero::field_look(game);
  const Picture still = still_of(visual);
  const HeroOnWall* standing = game.find<HeroOnWall>("HeroOnWall");
  const float scale = standing ? standing->global().scale().x / game.global().scale().x : 1;
  const Vec2 size = size_of(game, visual, still) * scale;
  std::vector<Look> all = {{still, size}};
  for (const std::string& name : hero_manifest::clips("field")) {
    const Value& clip = game.hero_assets->clip("field", name);
    for (const Picture& frame : game.hero_assets->textures("field", name)) {
      const float wide = own_width(name, clip, size);
      all.push_back({frame, wide > 0 ? frame.size() * (wide / std::max(1.0f, frame.size().x)) : size});
    }
  }
  return all;
}

void HeroOnWall::open_full_reach(const Value& look) {
  reach_ = {};
  if (!look["field_full_reach"].flag()) return;
  const Rect art{-seat_, size_};
  const float top = std::min(visible_.y, art.y), right = std::max(visible_.right(), art.right()), bottom = visible_.bottom();
  visible_ = {visible_.x, top, right - visible_.x, bottom - top};
  const float left = art.x + art.width * float(look["field_reach_strip_x"].real(1));
  reach_ = {left, bottom, std::max(0.0f, art.right() - left), std::max(0.0f, art.bottom() - bottom)};
}

bool HeroOnWall::has(const char* clip) const { return !game_.hero_assets->textures("field", clip).empty(); }

// ---- what they do ----

const char* HeroOnWall::play_with_beam() {
  const char* there[std::size(PLAYS)];
  int count = 0;
  for (const char* clip : PLAYS) if (has(clip)) there[count++] = clip;
  return count ? there[plays_++ % count] : nullptr;
}

// Those whose weapon is a beam raise it, hold it while they fire, and lower it again.
const char* HeroOnWall::next_with_beam(bool fires, double played) {
  const std::string_view does = beam_ ? beam_ : "";
  if (does.empty()) return fires ? "laser_raise" : nullptr;
  if (does == "laser_hold") {
    if (!fires) return "laser_lower";
    const char* play = played >= plays_at_ ? play_with_beam() : nullptr;
    return play ? play : beam_;
  }
  const double length = double(game_.hero_assets->textures("field", does).size()) / std::max(1.0, game_.hero_assets->clip("field", does)["fps"].real(12));
  if (does == "laser_lower" && fires) return "laser_raise";
  if (played < length) return beam_;
  if (does == "laser_lower") return nullptr;
  return fires || does == "laser_raise" ? "laser_hold" : "laser_lower";
}

const char* HeroOnWall::beam_clip(double now) {
  if (!has("laser_hold")) return nullptr;
  if (beam_since_ > now) beam_ = nullptr;      // that was in the run before
  const char* next = next_with_beam(now - game_.fight.hero.pose.shot_at < HOLDS_FIRE, now - beam_since_);
  if (next != beam_) {
    beam_since_ = now;
    plays_at_ = PLAYS_AFTER - 0.5 + maths::sine_hash(now);
  }
  return beam_ = next;
}

HeroAssets::Blend HeroOnWall::firing(double now) {
  const HeroAssets& assets = *game_.hero_assets;
  const Pose& pose = game_.fight.hero.pose;
  const std::vector<FireMotion>& fires = game_.fight.hero.fires;
  const char* clip = fires[size_t(pose.shots) % fires.size()].clip;
  if (assets.clip("field", clip)["loop"].flag()) return {assets.frame("field", clip, now, still_), {}, 0};
  return {assets.fitted_frame("field", clip, (now - pose.fired_at) / std::max(0.001, pose.fire_seconds), still_), {}, 0};
}

HeroAssets::Blend HeroOnWall::pose() {
  const HeroAssets& assets = *game_.hero_assets;
  const Pose& pose = game_.fight.hero.pose;
  const Weapon& weapon = game_.fight.weapon;
  const double now = game_.run.elapsed, cast = now - pose.cast_at, fired = now - pose.fired_at;
  if (beaten_ > 0) return {has("beaten") ? assets.frame("field", "beaten", 0, still_) : assets.frame("field", "blink", EYES_SHUT, still_), {}, 0};
  const auto glad = triumph::leap(won_).pose;
  if (glad != triumph::Leap::NOT_YET && has("cheer")) return {assets.fitted_frame("field", "cheer", glad == triumph::Leap::CHEERS, still_), {}, 0};
  if (is_over(game_.phase)) return {assets.frame("field", "idle", 0, still_), {}, 0};
  if (pose.clip && cast < pose.cast_seconds) {
    const double progress = cast / std::max(0.001, pose.cast_seconds);
    if (text::begins(pose.clip, "buff")) return {assets.posed_frame("field", pose.clip, progress, still_), {}, 0};
    return {assets.fitted_frame("field", pose.clip, progress, still_), {}, 0};
  }
  // As long as golden rounds are loaded, not only while one leaves the barrel.
  if (weapon.spread > 0 && weapon.reload_left <= 0 && has("fire_gold")) return {assets.frame("field", "fire_gold", now, still_), {}, 0};
  const Deployed* raging = nullptr;
  for (const Deployed& one : game_.fight.deployed) if (one.kind->pose && has(one.kind->pose)) raging = &one;
  if (raging) return {assets.frame("field", raging->kind->pose, now, still_), {}, 0};
  if (const char* beam = beam_clip(now)) return {assets.frame("field", beam, now - beam_since_, still_), {}, 0};
  if (fired < pose.fire_seconds) return firing(now);
  if (weapon.reload_left > 0) return assets.reload_sample(1 - weapon.reload_left / std::max(0.001, weapon.reload_seconds), still_);
  const double blink = std::fmod(now, BLINK_EVERY);
  return {assets.frame("field", blink < BLINK ? "blink" : "idle", blink, still_), {}, 0};
}

void HeroOnWall::feel() {
  const Spectacle* seen = game_.fight.spectacle;
  const Mood mood = seen && battle::on(game_) ? seen->plight.mood() : Mood::CALM;
  const std::vector<Picture>& faces = game_.hero_assets->textures("field", "mood");
  if (mood == Mood::CALM || faces.size() != FACES) {
    mood_ = {};
    return;
  }
  const std::vector<Picture>& idle = game_.hero_assets->textures("field", "idle");
  face_ = game_.hero_assets->face_in(shown_.first == still_ && !idle.empty() ? idle[0] : shown_.first);
  mood_ = faces[in_mood(mood, face_ && face_->shut)];
}

// ---- what surrounds them ----

void HeroOnWall::set(Around where, const char* clip, double fade_seconds, double seconds) {
  Aura& aura = auras_[where];
  const float step = float(seconds / fade_seconds);
  if (clip && !has(clip)) clip = nullptr;
  if (clip) aura.clip = clip;
  aura.seen = clip ? std::min(1.0f, aura.seen + step) : std::max(0.0f, aura.seen - step);
  if (aura.seen <= 0) aura.clip = nullptr;
  aura.frame = aura.clip ? game_.hero_assets->frame("field", aura.clip, game_.run.elapsed, {}) : Picture();
}

void HeroOnWall::surround(double seconds) {
  if (!show::skill_effects() || is_over(game_.phase)) {
    auras_ = {};
    rage_ = heals_ = 0;
    guarded_ = false;
    return;
  }
  const Weapon& weapon = game_.fight.weapon;
  const Fighter& hero = game_.fight.hero;
  const double left = game_.stats[Stat::MAX_HP] > 0 ? game_.run.hp / game_.stats[Stat::MAX_HP] : 1;
  const bool rages = hero.passives.rages_below > 0 && left < hero.passives.rages_below;
  rage_ = float(maths::toward(rage_, rages, seconds / RAGE_FADE));

  const char *before = nullptr, *behind = nullptr, *shield = nullptr;
  if (weapon.sure_headshots > 0 || (weapon.spread > 0 && !has("fire_gold"))) before = "aura";
  if (weapon.buffed > 0) behind = "overdrive_aura";
  if (rages) before = "berserk_aura";
  for (const Deployed& one : game_.fight.deployed) {
    if (one.kind->guards) shield = "shield";
    if (!one.kind->aura) continue;
    if (one.kind->aura_behind) behind = one.kind->aura;
    else if (!before || before != HEALING) before = one.kind->aura;  // nothing covers that one
  }
  guarded_ = shield;
  set(BEHIND, behind, 0.25, seconds);
  set(BEFORE, before, 0.3, seconds);
  set(SHIELD, shield, 0.3, seconds);
  heal(seconds);
}

// Its light is read while the potion is still in the bag. A hero who heals by a skill is in a like one already.
void HeroOnWall::heal(double seconds) {
  const RunItems& items = game_.gains.items;
  if (!heals_by_ || items.works.empty()) return;
  const bool works = run_items::works(game_, *heals_by_) > 0;
  const bool carried = std::any_of(items.bag.begin(), items.bag.end(), [this](const RunItems::Place& place) { return place.item == heals_by_; });
  if (potion_.empty() && (works || carried)) {
    for (int i = 0; i < POTION_FRAMES; i++) {
      const std::string file = format::fill(POTION, i);
      if (pictures::has(file)) potion_.push_back(pictures::request(file));
    }
  }
  const bool lit = auras_[BEFORE].clip && auras_[BEFORE].clip == HEALING;
  heals_ = float(maths::toward(heals_, works && !lit, seconds / POTION_FADE));
}

// ---- each frame ----

void HeroOnWall::update(double seconds) {
  visible = game_.phase != Phase::SELECT;
  if (!visible) return;  // the wall waits for somebody, whose pictures are still on their way
  if (hero_ != game_.hero_definition["id"].text() || !map_.same_as(game_.map_profile)) dress();
  const Pose& pose = game_.fight.hero.pose;
  const double now = game_.run.elapsed;
  const bool recoils = now - pose.fired_at < pose.fire_seconds;
  shift = written::point(game_.map_profile["recoil_direction"]).unit() * (recoils ? RECOIL : 0) + Vec2(0, BOB * std::sin(BOB_SPEED * now));

  won_ = game_.fight.spectacle ? game_.fight.spectacle->since_won : -1;
  shift.y -= triumph::leap(won_).high;
  if (game_.fight.spectacle && battle::on(game_)) shift -= FLINCHES * game_.fight.spectacle->plight.flinch();
  beaten_ = bunker::fallen(game_) ? std::min(1.0, beaten_ + seconds / SINKS_IN) : 0;
  if (beaten_ > 0) shift = Vec2(0, SINKS * maths::smoothstep(0, 1, beaten_));

  auto shines = [this] { return auras_[BEHIND].clip || auras_[BEFORE].clip || auras_[SHIELD].clip || rage_ > 0 || heals_ > 0 || guarded_ || game_.fight.weapon.free_fire_left > 0; };
  const bool was_lit = shines();
  surround(seconds);
  const bool lit = was_lit || shines();
  const HeroAssets::Blend next = this->pose();
  const bool moved = next.first != shown_.first || next.second != shown_.second || next.weight != shown_.weight;
  shown_ = next;
  const Picture felt = mood_;
  feel();
  if (moved) runtime_layout::fit_mask(*art_, next.first);
  if (moved || lit || mood_ != felt) for (Item* part : {glow_, behind_, art_}) part->redraw();
  const bool aims = !is_over(game_.phase) && game_.fight.weapon.tracers > 0 && show::skill_effects(), aimed = std::exchange(aims_, aims);
  if (lit || aims || aimed) before_->redraw();
}

void HeroOnWall::draw_art(Canvas& canvas) const {
  if (!clips) return draw_figure(canvas);
  for (const Rect& part : {visible_, reach_}) {
    canvas.push_clip(part);
    draw_figure(canvas);
    canvas.pop_clip();
  }
}

// The first frame stays solid while the second comes, and goes when that one is: nobody looks through the hero.
void HeroOnWall::draw_figure(Canvas& canvas) const {
  const Color tint = WHITE.mix(raging_, rage_);
  const Rect at{-seat_, size_};
  canvas.picture(shown_.first, at, tint.alpha(std::min(1.0, 2 - 2 * shown_.weight)));
  if (shown_.second) canvas.picture(shown_.second, at, tint.alpha(std::min(1.0, 2 * shown_.weight)));
  if (mood_ && face_) draw_mood(canvas);
}

// The head turns as a whole, so one face fits all poses.
void HeroOnWall::draw_mood(Canvas& canvas) const {
  const double wide = size_.x * game_.hero_assets->clip("field", "mood")["overlay_size"].real();
  const double scale = wide / std::max(1.0f, mood_.size().x);
  canvas.sprite(mood_, Transform::of(size_ * face_->at - seat_, face_->turn, Vec2(scale, scale)), WHITE.mix(raging_, rage_));
}

// Copies of the figure in one colour, pushed out to all sides.
void HeroOnWall::draw_glow(Canvas& canvas) const {
  if (rage_ <= 0) return;
  const Value& look = game_.hero_assets->manifest["field"]["berserk"];
  const Value rings = look.has("glow_px") ? look["glow_px"] : list_of(2.5, 5.0);
  int ring = 0;
  for (const Value& far : rings.items()) {
    const double seen = look["glow"][3].real(0.55) * rage_ / ++ring;
    for (int i = 0; i < 8; i++) canvas.picture(shown_.first, {Vec2::at_angle(i * maths::TURN / 8, far.real()) - seat_, size_}, WHITE.alpha(seen));
  }
}

void HeroOnWall::draw_behind(Canvas& canvas) const {
  const Aura& aura = auras_[BEHIND];
  if (aura.frame) canvas.picture(aura.frame, {-seat_, size_}, WHITE.alpha(aura.seen * game_.hero_assets->clip("field", aura.clip)["opacity"].real(1)), Canvas::CONTAIN);
}

void HeroOnWall::draw_potion(Canvas& canvas) const {
  if (heals_ <= 0 || potion_.empty()) return;
  const Later<Picture>& frame = potion_[size_t(game_.run.elapsed * POTION_SPEED) % potion_.size()];
  const float scale = POTION_SCALE * float(game_.map_profile["hero_scale"].real(1));
  if (frame.ready()) canvas.picture(frame.value(), {POTION_AT.place() * scale, POTION_AT.size() * scale}, WHITE.alpha(heals_));
}

// Around heroes who have no pictures of their own for it.
void HeroOnWall::draw_bare_lights(Canvas& canvas) const {
  if (guarded_ && !has("shield")) canvas.arc({}, 120, 0.9 * maths::PI, 2.1 * maths::PI, 4, rgb(0x59e6ff, 0.8));
  const double left = game_.fight.weapon.free_fire_left, now = game_.run.elapsed, seen = std::min(1.0, left * 3);
  if (left <= 0 || has("aura") || has("rage") || !show::skill_effects()) return;
  static const Picture ring = pictures::load("assets/vfx/heroes734/flow.png");
  const Vec2 size = Vec2(176, 176 * 0.6) * (1 + 0.05 * std::sin(7 * now));
  canvas.picture(ring, {Vec2(0, -20) - size / 2, size}, WHITE.alpha(0.7 * seen));
  for (int i = 0; i < 7; i++) canvas.disc(Vec2::at_angle(3 * now + i * maths::TURN / 7, 82) * Vec2(1, 0.6) - Vec2(0, 20), 2.5f, WHITE.alpha(0.8 * seen));
}

void HeroOnWall::draw_before(Canvas& canvas) const {
  draw_potion(canvas);
  draw_bare_lights(canvas);
  auto opacity = [this](const Aura& aura) { return aura.seen * game_.hero_assets->clip("field", aura.clip)["opacity"].real(1); };
  const Aura &aura = auras_[BEFORE], &shield = auras_[SHIELD];
  if (aura.frame) canvas.picture(aura.frame, {-seat_, size_}, WHITE.alpha(opacity(aura)), Canvas::CONTAIN);
  if (shield.frame) {
    const Value& clip = game_.hero_assets->clip("field", shield.clip);
    const Vec2 middle = size_ * Vec2(clip["overlay_center"][0].real(0.33), clip["overlay_center"][1].real(0.45)) - seat_;
    const float side = side_of_shield(clip, size_);
    canvas.picture(shield.frame, {middle - Vec2(side, side) / 2, Vec2(side, side)}, WHITE.alpha(opacity(shield)));
  }
  if (!aims_) return;
  const Picture& frame = bullet_looks::RETICLE.at(game_.run.elapsed);
  const Vec2 size = frame ? frame.size() * (78 / frame.size().x) : Vec2();
  canvas.picture(frame, {size_ * RETICLE - seat_ - Vec2(0, 40) - size / 2, size});
}
